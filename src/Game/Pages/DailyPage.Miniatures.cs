namespace Gridwise.Pages;

/// <summary>When the tiles have their miniatures drawn: a few a frame while a page opens or comes in, later one by one while the player's hands rest.</summary>
public sealed partial class DailyPage
{
    private const float QuietBefore = 0.4f, QuietBetween = 0.3f;

    private float untilNext;

    private static RenderPuzzlesToTextures? RenderToTextures => RenderPuzzlesToTextures.Instance;

    /// <summary>Asks for all miniatures that are due; false when there was none.</summary>
    public bool BuildTextures()
    {
        var any = false;
        foreach (var tile in PuzzleTiles)
            if (tile.UpdateTexture) any |= tile.renderDynamicTexture();
        return any;
    }

    /// <summary>Makes way for the miniatures of a page that comes in; true when some were waiting here.</summary>
    public bool CancelDynamicViewRendering()
    {
        var waiting = RenderToTextures?.AnyPending() == true;
        RenderToTextures?.CancelQueue();
        return waiting;
    }

    public void ResumeRenderingTextures()
    {
        foreach (var tile in PuzzleTiles) tile.ResumeRenderDynamicTexture();
    }

    protected override void OnFrame()
    {
        if (screenCanvas is { Enabled: false }) return;
        untilNext -= Clock.FrameTime;
        if (untilNext > 0 || GameState.idleDuration <= QuietBefore || Layers.AwaitAnswer) return;
        foreach (var tile in activePanels)
        {
            if (!tile.UpdateTexture) continue;
            tile.renderDynamicTexture();
            untilNext = QuietBetween;
            return;
        }
    }
}
