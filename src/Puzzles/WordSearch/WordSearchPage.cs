using System.Numerics;

namespace Gridwise.Puzzles.WordSearch;

/// <summary>Arranges the letters and the list of words, either in the game or for a miniature on a page tile.</summary>
public sealed class WordSearchPage : Component
{
    private const float Top = 226;
    private const float Height = 1634;
    private const float Width = 1326;
    private const float Gap = 24;
    private const float Padding = 24;
    private const float ListSize = 40;
    private const int Columns = 4;

    /// <summary>The maximum number of words in a single column on a tall tile.</summary>
    private const int MostInOneColumn = 10;

    /// <summary>The fraction of a large tile that the letters take, and the font sizes of the lists for different tiles.</summary>
    private const float BigShare = 0.78f;
    private const float Beside = 106;
    private const float Alone = 124;
    private const float Foot = 44;
    private const float TileGap = 70;
    private const float Margin = 30;

    private int count;

    public required LetterBoard Board { get; init; }

    public required WordList List { get; init; }

    /// <summary>The theme above the letters, for tiles without a list.</summary>
    public Text? Title { get; init; }

    /// <summary>The backgrounds of the letters and of the list, in the game.</summary>
    public (Node Letters, Node List) Papers { get; init; }

    /// <summary>Arranges the game on the page. A long list leaves less space for the letters.</summary>
    public void ShowOnDesk(PuzzleData_Wordsearch model, IEnumerable<Clueword> words)
    {
        var listHeight = WordList.Split(model.Words.Count, Columns)[0] * ListSize * WordList.Row + 2 * Padding;
        var side = Math.Min(Width, Height - Gap - listHeight);
        var top = Top + (Height - side - Gap - listHeight) / 2;
        Papers.Letters.Rect.Place((World.Width - side) / 2, top, side, side);
        Board.Rect.Size = new(side);
        Papers.List.Rect.Place((World.Width - Width) / 2, top + side + Gap, Width, listHeight);
        List.Size = ListSize;
        count = model.Words.Count;
        LayListOnPage();
        List.Show("", words, Columns);
    }

    public void LayListOnPage()
    {
        List.IsInColumn = false;
        List.Rect.Fill(2 * Padding, Padding, 2 * Padding, Padding);
    }

    /// <summary>Arranges the list in the column of the wide sheet, and returns the height of its paper.</summary>
    public float LayListInColumn(float height)
    {
        List.IsInColumn = true;
        List.Rect.Fill(ClueList.Side, ClueList.Above, ClueList.Side, ClueList.Above);
        return ClueList.HeightInColumn(count, height);
    }

    /// <summary>Arranges a miniature. Larger tiles show the list beside or below the letters.</summary>
    public void ShowOnTile(PuzzleData_Wordsearch model, IEnumerable<Clueword> words, TileRecord.GridSize size)
    {
        List.Node.Active = size != TileRecord.GridSize.Width1Height1;
        var (area, left, top) = size switch
        {
            TileRecord.GridSize.Width2Height1 => (new Vector2(Width * TileRoom.Wide, Width), Width + TileGap, Margin),
            TileRecord.GridSize.Width1Height2 => (new(Width, Width * TileRoom.Tall), Margin, Width + TileGap),
            TileRecord.GridSize.Width2Height2 => (new(Width / BigShare), Margin, Width + TileGap / 2),
            _ => (new(Width), 0, 0),
        };
        var isBig = size == TileRecord.GridSize.Width2Height2;
        var head = isBig || !List.Node.Active ? GameDesk.TileTitleHeight : 0;
        Node.Rect.Size = area;
        Title!.Value = head > 0 ? model.Title : "";
        Title.Rect.Place(0, 0, area.X, head);
        Board.Rect.Place(isBig ? (area.X - Width) / 2 : 0, head, Width, Width - head);
        List.Rect.Place(left, top, area.X - left - Margin, area.Y - top);
        var inOneColumn = size == TileRecord.GridSize.Width1Height2 && model.Words.Count <= MostInOneColumn;
        List.Size =
            isBig ? Foot
            : inOneColumn ? Alone
            : Beside;
        List.Show(
            isBig ? "" : model.Title,
            words,
            isBig ? Columns
                : inOneColumn ? 1
                : 2
        );
    }
}
