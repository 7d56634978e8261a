using System.Collections;
using System.Numerics;

namespace Gridwise.Engagement;

/// <summary>A ring that shows the progress to the next prize, with an arc for each suggestion to complete.</summary>
public sealed class CircularProgress : Component
{
    private const float ShakeTime = 0.5f;
    private const float ArcTime = 0.04f;

    private int? shown;

    // Set by the scene.
    public required Ring Fill { get; init; }
    public required Text Words { get; init; }

    /// <summary>The colour of the arcs that aren't completed yet.</summary>
    public Color Track { get; set; } = Theme.Track;

    /// <summary>Shakes the ring when the progress changes.</summary>
    public required cwAutoShake autoShake { get; init; }

    public void Show(int done)
    {
        if (shown is not null && shown != done)
            autoShake.Shake(ShakeTime);
        shown = done;
        LightArcs(done);
        Words.Value = StringTable.Get("suggestion_ring", done, Tasks.totalTasksToGetAPrize);
    }

    /// <summary>Lights the first arcs, and leaves the text below the ring as it is.</summary>
    public void LightArcs(int count) =>
        Fill.SetSegments([.. Enumerable.Range(0, Tasks.totalTasksToGetAPrize).Select(place => new RingSegment(place < count ? Theme.Done : Track))]);

    /// <summary>Puts out the arcs of the full ring one after the other, from the last to the first.</summary>
    /// <param name="wentOut">Gets the place of each arc relative to the ring's centre, with y downwards.</param>
    public IEnumerator PutOut(Action<Vector2> wentOut)
    {
        const int all = Tasks.totalTasksToGetAPrize;
        var radius = (Fill.Rect.Width - Fill.Thickness) / 2;
        var lit = all;
        autoShake.Shake(all * ArcTime);
        return Animations.Steps(all * ArcTime, share =>
        {
            for (; lit > all - (int)(all * share); lit--)
            {
                var (sin, cos) = MathF.SinCos((lit - 0.5f) / all * MathF.Tau);
                wentOut(radius * new Vector2(sin, -cos));
            }
            LightArcs(lit);
        });
    }
}
