using System.Numerics;
using Gridwise.Games.Letters;

namespace Gridwise.Games.OneClue;

/// <summary>Lays out the picture and the grid: on the desk of the game, or on a tile of the daily page.</summary>
public sealed class OneClueLayout : Component
{
    /// <summary>The largest cells that a grid needs.</summary>
    public const float LargestCell = 118;

    private const float Left = 105, Top = 226, Width = 1326, Height = 1294, PictureHeight = 440, Gap = 28, Frame = 12;

    /// <summary>A grid with more rows takes room from the picture, and a smaller one leaves it more.</summary>
    private const int ManyRows = 8;

    private const float LowPicture = 300, Mat = 16;

    /// <summary>The picture's share of a tile's height, where the grid stands below it, and of its width beside it.</summary>
    private const float SmallShare = 0.32f, TallShare = 1 / TileRoom.Tall, BigShare = 0.42f, WideShare = 0.46f, TileGap = 50;

    // Set by the scene.
    public CrosswordBoard Board { get; set; } = null!;

    /// <summary>The paper below the picture, on the desk of the game.</summary>
    public Node? Paper { get; set; }

    /// <summary>The mat behind the picture, which fills its place.</summary>
    public Panel Ground { get; set; } = null!;

    public RawImage imageView { get; set; } = null!;

    public void ShowOnDesk(PuzzleData_OneClue model)
    {
        var cell = Math.Min(LargestCell, (Width - Frame) / model.Width);
        var height = model.Height > ManyRows ? LowPicture : Math.Max(PictureHeight, Height - Gap - Frame - model.Height * cell);
        Paper!.Rect.Place(Left, Top, Width, height);
        PlacePicture(model, Mat, Mat, Width - 2 * Mat, height - 2 * Mat);
        Board.Rect.Place(Left, Top + height + Gap, Width, Height - Gap - height);
    }

    public void ShowOnTile(PuzzleData_OneClue model, Puzzle_Panel.GridSize size)
    {
        var area = size switch
        {
            Puzzle_Panel.GridSize.Width2Height1 => new Vector2(Width * TileRoom.Wide, Width),
            Puzzle_Panel.GridSize.Width1Height2 => new Vector2(Width, Width * TileRoom.Tall),
            _ => new Vector2(Width),
        };
        Node.Rect.Size = area;
        if (size == Puzzle_Panel.GridSize.Width2Height1)
        {
            var width = area.X * WideShare;
            PlacePicture(model, 0, 0, width, area.Y);
            Board.Rect.Place(width + TileGap, 0, area.X - width - TileGap, area.Y);
            return;
        }
        var height = area.Y * size switch { Puzzle_Panel.GridSize.Width1Height2 => TallShare, Puzzle_Panel.GridSize.Width2Height2 => BigShare, _ => SmallShare };
        PlacePicture(model, 0, 0, area.X, height);
        Board.Rect.Place(0, height + TileGap, area.X, area.Y - height - TileGap);
    }

    private void PlacePicture(PuzzleData_OneClue model, float left, float top, float width, float height)
    {
        Ground.Rect.Place(left, top, width, height);
        var side = Math.Min(width, height);
        imageView.Rect.Place((width - side) / 2, (height - side) / 2, side, side);
        imageView.Texture = model.Image;
        imageView.Node.Active = model.Image is not null;
    }
}
