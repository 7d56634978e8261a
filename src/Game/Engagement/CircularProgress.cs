using System.Globalization;

namespace Gridwise.Engagement;

/// <summary>The way to the next prize: a present in a ring with an arc for each suggestion to follow.</summary>
public sealed class CircularProgress : Component
{
    // Set by the scene.
    public Ring Fill { get; set; } = null!;
    public Text Words { get; set; } = null!;

    public void Show(int done)
    {
        for (var i = 0; i < Fill.Segments.Count; i++) Fill.SetSegment(i, Fill.Segments[i] with { Color = i < done ? Theme.Done : Theme.OnColour.Fade(0.35f) });
        Words.Value = string.Create(CultureInfo.InvariantCulture, $"{done} of {Tasks.totalTasksToGetAPrize} tasks");
    }
}
