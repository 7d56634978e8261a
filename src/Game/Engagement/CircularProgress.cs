namespace Gridwise.Engagement;

/// <summary>A ring that shows the progress to the next prize, with an arc for each suggestion to complete.</summary>
public sealed class CircularProgress : Component
{
    private const float ShakeTime = 0.5f;

    private int? shown;

    // Set by the scene.
    public Ring Fill { get; set; } = null!;
    public Text Words { get; set; } = null!;

    /// <summary>The colour of the arcs that aren't completed yet.</summary>
    public Color Track { get; set; } = Theme.Track;

    /// <summary>Shakes the ring when the progress changes.</summary>
    public cwAutoShake autoShake { get; set; } = null!;

    public void Show(int done)
    {
        if (shown is not null && shown != done)
            autoShake.Shake(ShakeTime);
        shown = done;
        Fill.SetSegments([.. Enumerable.Range(0, Tasks.totalTasksToGetAPrize).Select(place => new RingSegment(place < done ? Theme.Done : Track))]);
        Words.Value = StringTable.Get("suggestion_ring", done, Tasks.totalTasksToGetAPrize);
    }
}
