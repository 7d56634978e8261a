using System.Numerics;

namespace Gridwise.Pages;

/// <summary>The live miniature of a tile: borrowed paper, drawn by the game's own view.</summary>
public sealed partial class Puzzle_Panel
{
    private Texture? renderTexture;
    private bool drawn, due;
    private (float PixelsPerUnit, int Ink) drawnFor;

    /// <summary>The miniature is out of date and waits for a quiet moment: also after the window has grown or the player has taken another ink.</summary>
    public bool UpdateTexture { get => due || drawn && drawnFor != Look; set => due = value; }

    /// <summary>The share of the texture that the miniature covers, from its top left corner.</summary>
    public Vector2 ImageArea { get; set; } = Vector2.One;

    private static (float, int) Look => (World.PixelsPerUnit * RenderPuzzlesToTextures.Enlarged, GameSaveManager.InkColor_Index);

    private static bool ShowsMiniatures => Settings.Game_ShowMiniPuzzles.Value;

    private static RenderPuzzlesToTextures? Renderer => RenderPuzzlesToTextures.Instance;

    /// <summary>The part of the texture as a picture shows it: from the lower left corner, y upwards.</summary>
    private Vector4 Uv => new(0, 1 - ImageArea.Y, ImageArea.X, ImageArea.Y);

    /// <summary>Borrows a texture and asks for the miniature to be drawn.</summary>
    public void setupDynamicView()
    {
        releaseRenderTexture();
        if (!HasPuzzle || !ShowsMiniatures || Miniature.ResolutionFor(PuzzleType, Size) is not { } resolution) return;
        renderTexture = Renderer?.AllocateTexture(resolution, this);
        UpdateTexture = renderTexture is not null;
    }

    /// <summary>The tile has another form: its miniature is drawn anew, on the same paper if that will do.</summary>
    private void KeepMiniature(bool onSamePaper)
    {
        if (onSamePaper && drawn && renderTexture is not null)
        {
            Face.ShowMiniature(renderTexture, Uv, false);
            UpdateTexture = true;
        }
        else setupDynamicView();
    }

    /// <summary>Asks the renderer to draw the puzzle as it stands now.</summary>
    public bool renderDynamicTexture()
    {
        UpdateTexture = false;
        return renderTexture is not null && Renderer?.UpdatePuzzleTexture(renderTexture) == true;
    }

    /// <summary>Asks again for a miniature that a page turn has cancelled.</summary>
    public void ResumeRenderDynamicTexture()
    {
        if (!drawn) renderDynamicTexture();
    }

    public void releaseRenderTexture()
    {
        Face.HideMiniature();
        drawn = false;
        if (renderTexture is null) return;
        Renderer?.ReleaseTexture(renderTexture);
        renderTexture = null;
    }

    /// <summary>The miniature has been drawn.</summary>
    public void DynamicImageUpdated()
    {
        if (renderTexture is null) return;
        Face.ShowMiniature(renderTexture, Uv, !drawn && DailyPageScreen.instance?.IsPageSwiping() != true);
        (drawn, drawnFor) = (true, Look);
    }

    /// <summary>There is nothing to draw: the tile goes on showing its kind's sign.</summary>
    public void DynamicImageFailed()
    {
        Face.HideMiniature();
        (drawn, drawnFor) = (true, Look);
    }

    /// <summary>The miniature as popups show it: up to date, and finer than the tile needs it.</summary>
    public bool GetDynamicTexture(out Texture? texture, out Vector4 uv)
    {
        texture = renderTexture is not null && Renderer?.DrawFinely(renderTexture) == true ? renderTexture : null;
        uv = Uv;
        if (texture is null) return false;
        Face.ShowMiniature(texture, uv, false);
        UpdateTexture = drawn = true;
        // Of a long tile they show the board without the clues below it.
        var height = Math.Min(uv.W, uv.Z);
        uv = uv with { Y = 1 - height, W = height };
        return true;
    }
}
