using System.Numerics;

namespace Gridwise.Puzzles.WordSearch;

/// <summary>Lays the letters and their list out: on the desk of the game, or on a tile of the daily page.</summary>
public sealed class WordSearchPage : Component
{
    private const float Top = 226, Height = 1634, Width = 1326, Gap = 24, Padding = 24, ListSize = 40;
    private const int Columns = 4;

    /// <summary>As many words stand below each other on a tall tile, in letters that fill it.</summary>
    private const int MostInOneColumn = 10;

    /// <summary>The share of a large tile that the letters take, and the letters of the lists as large as the tiles need them.</summary>
    private const float BigShare = 0.78f, Beside = 106, Alone = 124, Foot = 44, TileGap = 70, Margin = 30;

    private int count;

    public required LetterBoard Board { get; init; }

    public required WordList List { get; init; }

    /// <summary>Stands above the letters on a tile, where no list tells what the words have in common.</summary>
    public Text? Title { get; init; }

    /// <summary>The papers they lie on, on the desk of the game.</summary>
    public (Node Letters, Node List) Papers { get; init; }

    /// <summary>A long list takes room from the letters.</summary>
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

    /// <summary>Lays the list out in the column of the wide sheet, and tells how high its paper is.</summary>
    public float LayListInColumn(float height)
    {
        List.IsInColumn = true;
        List.Rect.Fill(ClueList.Side, ClueList.Above, ClueList.Side, ClueList.Above);
        return ClueList.HeightInColumn(count, height);
    }

    /// <summary>On larger tiles the list stands beside the letters or below them, until all is found.</summary>
    public void ShowOnTile(PuzzleData_Wordsearch model, IEnumerable<Clueword> words, TileRecord.GridSize size)
    {
        if (model.Completed && size == TileRecord.GridSize.Width2Height2) size = TileRecord.GridSize.Width1Height1;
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
        List.Size = isBig ? Foot : inOneColumn ? Alone : Beside;
        List.Show(isBig ? "" : model.Title, words, isBig ? Columns : inOneColumn ? 1 : 2);
    }
}
