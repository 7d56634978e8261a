using System.Collections;
using System.Numerics;
using Gridwise.Puzzles.Letters;

namespace Gridwise.Puzzles.OneClue;

/// <summary>Arranges the picture and the grid, either in the game or for a miniature on a page tile.</summary>
public sealed class OneClueLayout : Component
{
    /// <summary>The maximum cell size on the page and on the wide sheet.</summary>
    public const float LargestCell = 118;
    public const float LargestWideCell = 130;

    private const float Left = 105;
    private const float Top = 226;
    private const float Width = 1326;
    private const float Height = 1294;
    private const float PictureHeight = 440;
    private const float Gap = 28;
    private const float Frame = 12;

    /// <summary>If a grid has more rows than this, the picture is smaller.</summary>
    private const int ManyRows = 8;

    private const float LowPicture = 300;

    /// <summary>The picture's fraction of a tile: of the height if the grid is below it, and of the width if the grid is beside it.</summary>
    private const float SmallShare = 0.32f;
    private const float TallShare = 1 / TileRoom.Tall;
    private const float BigShare = 0.42f;
    private const float WideShare = 0.46f;
    private const float TileGap = 50;

    public required CrosswordBoard Board { get; init; }

    public required FramedPicture Picture { get; init; }

    public void ShowOnDesk(PuzzleData_OneClue model)
    {
        var cell = Math.Min(LargestCell, (Width - Frame) / model.Width);
        var height = model.Height > ManyRows ? LowPicture : Math.Max(PictureHeight, Height - Gap - Frame - model.Height * cell);
        Picture.Show(model.Image, Left, Top, Width, height);
        Board.Rect.Place(Left, Top + height + Gap, Width, Height - Gap - height);
    }

    /// <summary>Animates the picture to its place when the game opens.</summary>
    public IEnumerator SlideIn()
    {
        const float aside = 36;
        const float time = 0.5f;
        // On the wide sheet, the picture is only placed during this frame.
        yield return Wait.EndOfFrame;
        Sfx.Play("LittleScroll");
        var rect = Picture.Rect;
        // Turning the window moves its place meanwhile, so only its distance from there is animated.
        yield return Animations.Steps(time, share => rect.Shift = new Vector2(aside, -rect.AnchoredPosition.Y) * (1 - Curve.Ease(share)));
    }

    public void ShowOnTile(PuzzleData_OneClue model, TileRecord.GridSize size)
    {
        var area = size switch
        {
            TileRecord.GridSize.Width2Height1 => new Vector2(Width * TileRoom.Wide, Width),
            TileRecord.GridSize.Width1Height2 => new Vector2(Width, Width * TileRoom.Tall),
            _ => new Vector2(Width),
        };
        Node.Rect.Size = area;
        if (size == TileRecord.GridSize.Width2Height1)
        {
            var width = area.X * WideShare;
            Picture.Show(model.Image, 0, 0, width, area.Y);
            Board.Rect.Place(width + TileGap, 0, area.X - width - TileGap, area.Y);
            return;
        }
        var height =
            area.Y
            * size switch
            {
                TileRecord.GridSize.Width1Height2 => TallShare,
                TileRecord.GridSize.Width2Height2 => BigShare,
                _ => SmallShare,
            };
        Picture.Show(model.Image, 0, 0, area.X, height);
        Board.Rect.Place(0, height + TileGap, area.X, area.Y - height - TileGap);
    }
}
