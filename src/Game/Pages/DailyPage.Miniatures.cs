namespace Gridwise.Pages;

/// <summary>Schedules drawing the tiles' miniatures: several per frame while a page opens or turns, later one at a time while the player is idle.</summary>
public sealed partial class DailyPage
{
    private const float QuietBefore = 0.4f;
    private const float QuietBetween = 0.3f;

    private float untilNext;

    private static RenderPuzzlesToTextures? RenderToTextures => RenderPuzzlesToTextures.Instance;

    /// <summary>Requests all miniatures that are out of date. False if there are none.</summary>
    public bool BuildTextures()
    {
        var any = false;
        foreach (var tile in PuzzleTiles)
            if (tile.UpdateTexture)
                any |= tile.renderDynamicTexture();
        return any;
    }

    /// <summary>Cancels the queue, so that the next page's miniatures come first. True if any were waiting.</summary>
    public bool CancelDynamicViewRendering()
    {
        var waiting = RenderToTextures?.AnyPending() == true;
        RenderToTextures?.CancelQueue();
        return waiting;
    }

    public void ResumeRenderingTextures()
    {
        foreach (var tile in PuzzleTiles)
            tile.ResumeRenderDynamicTexture();
    }

    protected override void OnFrame()
    {
        if (screenCanvas is { Enabled: false })
            return;
        untilNext -= Clock.FrameTime;
        if (untilNext > 0 || GameState.idleDuration <= QuietBefore || Layers.AwaitAnswer)
            return;
        foreach (var tile in activePanels)
        {
            if (!tile.UpdateTexture)
                continue;
            tile.renderDynamicTexture();
            untilNext = QuietBetween;
            return;
        }
    }
}
