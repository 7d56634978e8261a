using System.Numerics;

namespace Gridwise.Pages;

/// <summary>The tile's miniature. It is drawn by the game's own view, into a texture from a shared pool.</summary>
public sealed partial class Puzzle_Panel
{
    private Texture? renderTexture;
    private bool drawn;
    private bool due;
    private (float PixelsPerUnit, int Ink) drawnFor;

    /// <summary>Whether the miniature has to be drawn again: after a change, or when the window has grown or the player has chosen another ink.</summary>
    public bool UpdateTexture
    {
        get => due || drawn && drawnFor != Look;
        set => due = value;
    }

    /// <summary>The share of the texture that the miniature covers, from the top left corner.</summary>
    public Vector2 ImageArea { get; set; } = Vector2.One;

    private static (float, int) Look => (World.PixelsPerUnit * RenderPuzzlesToTextures.Enlarged, GameSaveManager.InkColor_Index);

    private static bool ShowsMiniatures => Settings.Game_ShowMiniPuzzles.Value;

    private static RenderPuzzlesToTextures? Renderer => RenderPuzzlesToTextures.Instance;

    /// <summary>The same part of the texture in texture coordinates: from the lower left corner, y upwards.</summary>
    private Vector4 Uv => new(0, 1 - ImageArea.Y, ImageArea.X, ImageArea.Y);

    /// <summary>Takes a texture from the pool, and requests the miniature.</summary>
    public void setupDynamicView()
    {
        releaseRenderTexture();
        if (!HasPuzzle || !ShowsMiniatures || Miniature.ResolutionFor(PuzzleType, Size) is not { } resolution)
            return;
        renderTexture = Renderer?.AllocateTexture(resolution, this);
        UpdateTexture = renderTexture is not null;
    }

    /// <summary>Requests a new miniature after the tile's size has changed. The texture can be kept if it is large enough.</summary>
    private void KeepMiniature(bool onSamePaper)
    {
        if (onSamePaper && drawn && renderTexture is not null)
        {
            Face.ShowMiniature(renderTexture, Uv, false);
            UpdateTexture = true;
        }
        else
            setupDynamicView();
    }

    /// <summary>Requests a miniature of the puzzle's current state.</summary>
    public bool renderDynamicTexture()
    {
        UpdateTexture = false;
        return renderTexture is not null && Renderer?.UpdatePuzzleTexture(renderTexture) == true;
    }

    /// <summary>Requests the miniature again if a page turn has cancelled it.</summary>
    public void ResumeRenderDynamicTexture()
    {
        if (!drawn)
            renderDynamicTexture();
    }

    public void releaseRenderTexture()
    {
        Face.HideMiniature();
        drawn = false;
        if (renderTexture is null)
            return;
        Renderer?.ReleaseTexture(renderTexture);
        renderTexture = null;
    }

    /// <summary>Called when the miniature was drawn.</summary>
    public void DynamicImageUpdated()
    {
        if (renderTexture is null)
            return;
        Face.ShowMiniature(renderTexture, Uv, !drawn && DailyPageScreen.instance?.IsPageSwiping() != true);
        (drawn, drawnFor) = (true, Look);
    }

    /// <summary>Called if there is nothing to draw. The tile keeps showing the kind's icon.</summary>
    public void DynamicImageFailed()
    {
        Face.HideMiniature();
        (drawn, drawnFor) = (true, Look);
    }

    /// <summary>The miniature for a popup: drawn again, in a higher resolution than the tile needs.</summary>
    public bool GetDynamicTexture(out Texture? texture, out Vector4 uv)
    {
        texture = renderTexture is not null && Renderer?.DrawFinely(renderTexture) == true ? renderTexture : null;
        uv = Uv;
        if (texture is null)
            return false;
        Face.ShowMiniature(texture, uv, false);
        UpdateTexture = drawn = true;
        // On a long tile, leave out the clues below the board.
        var height = Math.Min(uv.W, uv.Z);
        uv = uv with { Y = 1 - height, W = height };
        return true;
    }
}
