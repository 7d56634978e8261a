using System.Numerics;
using Gridwise.Engine;
using Gridwise.Press.Kinds;
using Gridwise.Puzzles.PictureCross;
using Gridwise.Rules;
using Gridwise.Rules.PictureCross;

namespace Gridwise.Game.Tests.Games;

/// <summary>Solves printed boards by drawing strokes.</summary>
public sealed class PrintedPictureCrossTests
{
    public static TheoryData<string, PuzzleDifficulty> Boards
    {
        get
        {
            var boards = new TheoryData<string, PuzzleDifficulty>();
            foreach (var size in Sizes)
            foreach (var difficulty in (ReadOnlySpan<PuzzleDifficulty>)[PuzzleDifficulty.Easy, PuzzleDifficulty.Medium, PuzzleDifficulty.Hard])
                boards.Add(size.ToString(), difficulty);
            return boards;
        }
    }

    private static IReadOnlyList<PrintedSize> Sizes => PrintedKinds.Find("picturecross")!.Sizes;

    [Theory, MemberData(nameof(Boards))]
    public void A_printed_board_is_played_saved_and_solved(string size, PuzzleDifficulty difficulty)
    {
        var printed = PrintedKinds.Find("picturecross")!.Print(Sizes.First(known => known.ToString() == size), PrintContext.ForOne(7));
        var model = Open(printed, null, 0);
        model.SetDifficultyLevel(difficulty);
        Assert.Equal(difficulty != PuzzleDifficulty.Hard, model.DifficultyRevealAvailable);

        using (var first = Sit(model))
        {
            first.Screen.Game.DoDifficultyReveal();
            Draw(first, 0, model.Height / 2);
            Assert.False(model.Completed);
        }

        var restored = Open(printed, model.GetSave(), model.CompletedIncludingDifficulty);
        Assert.Equal(model.GetSave(), restored.GetSave());
        using (var second = Sit(restored))
        {
            Draw(second, model.Height / 2, model.Height);
            Assert.True(second.Screen.Game.announcedCompleted);
            second.Player.StepSeconds(3);
        }
        Assert.Equal((int)difficulty, restored.CompletedIncludingDifficulty);
        Assert.Equal(restored.GetSave(), Open(printed, null, restored.CompletedIncludingDifficulty).GetSave());
    }

    [Fact]
    public void A_damaged_save_and_one_from_before_the_reveal_leave_the_puzzle_playable()
    {
        var printed = PrintedKinds.Find("picturecross")!.Print(Sizes[0], PrintContext.ForOne(7));
        var fresh = Open(printed, null, 0);
        fresh.SetDifficultyLevel(PuzzleDifficulty.Easy);
        var before = fresh.GetSave();
        fresh.PerformDifficultyReveal();
        foreach (var save in new[] { before, before[..3], [], null })
            Assert.Equal(fresh.GetSave(), Open(printed, save, -(int)PuzzleDifficulty.Easy).GetSave());
    }

    private static PuzzleData_PictureCross Open(PrintedPuzzle printed, byte[]? save, int completion)
    {
        var columns = printed.Columns.ToDictionary(static column => column.Key, static column => column.Value);
        var model = new PuzzleData_PictureCross { ID = 5 };
        Assert.True(
            model.Create(
                (string)columns["Title"]!,
                (int)(long)columns["Width"]!,
                (int)(long)columns["Height"]!,
                (byte[])columns["Pixels"]!,
                (long)columns["ColorPuzzle"]! != 0,
                save,
                (byte[]?)columns["Color"],
                completion
            )
        );
        return model;
    }

    private static GameTable<PuzzleData_PictureCross> Sit(PuzzleData_PictureCross model) => new(PictureCrossScene.Build, PuzzleType.PictureCross, model);

    /// <summary>Draws the missing runs in some rows.</summary>
    private static void Draw(GameTable<PuzzleData_PictureCross> table, int firstRow, int endRow)
    {
        var model = table.Model;
        var game = (PictureCrossGame)table.Screen.Game;
        for (var row = firstRow; row < endRow; row++)
        {
            for (var column = 0; column < model.Width && !model.Completed; column++)
            {
                if (!Open(column))
                    continue;
                var (from, color) = (column, Color(column));
                while (column + 1 < model.Width && Open(column + 1) && Color(column + 1) == color)
                    column++;
                if (model.ColorPuzzle)
                    table.Player.Press($"Colour {color - 1}");
                table.Player.DragWith(PointerButton.Left, 2, Middle(game.Grid, from, row), Middle(game.Grid, column, row));
            }

            bool Open(int column) => model.IsFilled(row, column) && model.RetrievePlayerPixel(row, column) == pixelstate.blank;

            int Color(int column)
            {
                model.RetrieveSolutionColor(row, column, out var index);
                return index;
            }
        }
    }

    private static Vector2 Middle(PictureGrid grid, int column, int row) =>
        grid.Rect.ToCanvas(new Vector2(grid.Rect.LocalMin.X + (column + 0.5f) * grid.CellSize, grid.Rect.LocalMax.Y - (row + 0.5f) * grid.CellSize));
}
