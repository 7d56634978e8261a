using System.Numerics;
using Gridwise.Puzzles.Letters;

namespace Gridwise.Puzzles.Crossword;

/// <summary>Arranges the miniature for a page tile: only the grid, or also its clues beside or below it.</summary>
public sealed class CrosswordTile : Component
{
    private const float Gap = 80;

    /// <summary>The font sizes of the clues for different tiles.</summary>
    private const float Beside = 100;
    private const float Below = 96;
    private const float Around = 56;

    /// <summary>The fraction of a large tile that the grid takes.</summary>
    private const float GridShare = 0.66f;

    public required CrosswordBoard Board { get; init; }

    public required CluePanel acrossClues { get; init; }

    public required CluePanel downClues { get; init; }

    private float Side => Board.Rect.Width;

    private Vector2 SizeFor(TileRecord.GridSize size) =>
        size switch
        {
            TileRecord.GridSize.Width2Height1 => new(Side * TileRoom.Wide, Side),
            TileRecord.GridSize.Width1Height2 => new(Side, Side * TileRoom.Tall),
            TileRecord.GridSize.Width2Height2 => new(Side / GridShare),
            _ => new(Side),
        };

    public void Show(PuzzleData_Crossword model, TileRecord.GridSize size)
    {
        // Without clues if the puzzle is solved, so that the grid fills the tile.
        if (model.Completed)
            size = TileRecord.GridSize.Width1Height1;
        var (area, isSmall) = (SizeFor(size), model.Width < 11);
        Node.Rect.Size = area;
        acrossClues.Clear();
        downClues.Clear();
        // Small lists only have room for unsolved clues; those of a large tile also include solved ones at the end.
        var openOnly = size != TileRecord.GridSize.Width2Height2;
        var (across, down) = (Lines(model, model.acrossClues, true, openOnly), Lines(model, model.downClues, false, openOnly));
        var (acrossTitle, downTitle) = (StringTable.Get("Crossword_across"), StringTable.Get("Crossword_down"));
        switch (size)
        {
            case TileRecord.GridSize.Width2Height1:
                PlaceBoth(Side + Gap, 0, Beside);
                break;
            case TileRecord.GridSize.Width1Height2 when isSmall:
                Place(acrossClues, 0, Side + Gap, area.X, area.Y - Side - Gap, Below);
                (acrossTitle, downTitle) = (StringTable.Get("Crossword_clues"), across.Length > 0 ? "" : StringTable.Get("Crossword_clues"));
                acrossClues.AddClues(acrossTitle, across);
                acrossClues.AddClues(downTitle, down);
                return;
            case TileRecord.GridSize.Width1Height2:
                PlaceBoth(0, Side + Gap, Below);
                break;
            case TileRecord.GridSize.Width2Height2:
                Place(acrossClues, Side + Gap, 0, area.X - Side - Gap, area.Y, Around);
                Place(downClues, 0, Side + Gap / 2, Side, area.Y - Side - Gap / 2, Around);
                break;
            default:
                return;
        }
        acrossClues.AddClues(acrossTitle, across);
        downClues.AddClues(downTitle, down);

        // Both lists have the same height, unless one of them is empty.
        void PlaceBoth(float left, float top, float letters)
        {
            var height = area.Y - top;
            var half = (height - Gap / 2) / 2;
            Place(acrossClues, left, top, area.X - left, down.Length > 0 ? half : height, letters);
            Place(downClues, left, across.Length > 0 ? area.Y - half : top, area.X - left, across.Length > 0 ? half : height, letters);
        }
    }

    private static void Place(CluePanel panel, float left, float top, float width, float height, float letters)
    {
        panel.Rect.Place(left, top, width, height);
        panel.Size = letters;
    }

    private static CrosswordClue[] Lines(PuzzleData_Crossword model, IEnumerable<PuzzleData_Crossword.Clue> clues, bool across, bool openOnly) =>
        [
            .. clues
                .Select(clue => new CrosswordClue(
                    $"{Numbers.Text(clue.number)}.",
                    $"{clue.text}\u00a0{clue.letters}",
                    model.WordOf(clue, across) is { } word && model.IsWordCorrect(word)
                ))
                .Where(clue => !openOnly || !clue.IsSolved)
                .OrderBy(static clue => clue.IsSolved),
        ];
}
