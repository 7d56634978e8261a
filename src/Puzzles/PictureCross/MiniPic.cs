using Gridwise.Rules.PictureCross;

namespace Gridwise.Puzzles.PictureCross;

/// <summary>A small picture of the board with one pixel per cell. It shows the player's marks, or the finished picture.</summary>
public sealed class MiniPic : Component
{
    private static readonly Color Paper = Theme.PaperShade;

    private PuzzleData_PictureCross? puzzleData;
    private Texture? miniTexture;
    private Color[] texels = [];

    /// <summary>The image that shows the picture.</summary>
    public required RawImage Image { get; init; }

    public void Configure(PuzzleData_PictureCross model)
    {
        puzzleData = model;
        if (miniTexture is null || miniTexture.Width != model.Width || miniTexture.Height != model.Height)
        {
            Image.Texture = null;
            miniTexture?.Dispose();
            miniTexture = new Texture(model.Width, model.Height) { Pixelated = true };
            texels = new Color[model.Width * model.Height];
        }
        Image.Texture = miniTexture;
        Image.Enabled = false;
    }

    /// <summary>Hides the picture until the next refresh.</summary>
    public void Blank() => Image.Enabled = false;

    /// <summary>Draws the picture again: with showMono, only the cells that the player has filled; otherwise, each marked cell in its final colour.</summary>
    public void Refresh(bool showMono)
    {
        if (puzzleData is not { } model || miniTexture is null)
            return;
        for (var row = 0; row < model.Height; row++)
        {
            for (var column = 0; column < model.Width; column++)
            {
                var state = model.RetrievePlayerPixel(row, column);
                texels[row * model.Width + column] =
                    state == pixelstate.blank || showMono && state == pixelstate.crossed ? Paper
                    : !showMono ? model.GetPixelColor(row, column)
                    : model.ColorPuzzle ? model.RetrievePlayerFillColor(row, column, out _)
                    : GameSaveManager.InkColor;
            }
        }
        miniTexture.SetPixels(texels);
        Image.Enabled = true;
    }

    protected override void OnDestroyed() => miniTexture?.Dispose();
}
