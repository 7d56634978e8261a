using Gridwise.Engine;
using Gridwise.Puzzles.WordSearch;
using Gridwise.Rules;

namespace Gridwise.Game.Tests.Games;

public sealed class WordSnakePlayTests : IDisposable
{
    private const int Side = 4;

    // THYME is followed by BASIL, and that by FENNEL.
    private const string Letters = "THYMSABEILFELENN";

    private readonly GameTable<PuzzleData_Wordsearch> table = new(WordSnakeScene.Build, PuzzleType.WordSearch_Snake, Puzzle("THYME,BASIL,FENNEL", [0, 5, 10]));

    private WordSnakeGame Game => (WordSnakeGame)table.Screen.Game;

    private string[] Found => [.. table.Model.Words.Where(static word => word.Found).Select(static word => word.Word)];

    public void Dispose() => table.Dispose();

    [Fact]
    public void Words_are_traced_from_either_end_in_pieces_and_by_keys()
    {
        // Draw very fast, and from the end to the beginning.
        table.Stroke(9, 8, 4, 6);
        Assert.Equal(["BASIL"], Found);
        // Drawing over the beginning of an unfinished word again keeps the rest.
        table.Stroke(0, 1, 2);
        table.Stroke(0, 1, 2, 3);
        Assert.Equal([0, 1, 2, 3], Game.Board.Traced);
        table.Stroke(0, 1, 0);
        Assert.Equal([3, 2, 1, 0], Game.Board.Traced);
        // Going back over it from its last letter removes it.
        table.Stroke(0, 1, 2, 3);
        Assert.Empty(Game.Board.Traced);
        // Paths can't go through found words or diagonally. An unfinished word can be continued at both ends.
        table.Stroke(2, 6, 2, 1);
        Assert.Equal([2, 1], Game.Board.Traced);
        table.Stroke(2, 3, 7);
        Assert.Equal([1, 2, 3, 7], Game.Board.Traced);
        table.Stroke(1, 0);
        Assert.Equal(["THYME", "BASIL"], Found);
        // Its line continues to the next word, which was found before.
        Assert.Equal([6, null], Game.Board.Lines.Select(static line => line.Next));

        // A single letter isn't a path.
        table.Stroke(10);
        Assert.Empty(Game.Board.Traced);
        foreach (var key in (ReadOnlySpan<Key>)[Key.Down, Key.Down, Key.Down, Key.Right, Key.Right, Key.Space, Key.Right, Key.Down, Key.Left, Key.Left])
            table.Player.Press(key);
        Assert.False(Game.announcedCompleted);
        table.Player.Press(Key.Left);
        Assert.True(Game.announcedCompleted);
    }

    [Fact]
    public void The_cursor_stays_on_the_last_letter_of_a_word()
    {
        foreach (var key in (ReadOnlySpan<Key>)[Key.Down, Key.Space, Key.Right, Key.Right, Key.Right, Key.Down])
            table.Player.Press(key);
        foreach (var key in (ReadOnlySpan<Key>)[Key.Left, Key.Space, Key.Left, Key.Left, Key.Down, Key.Right])
            table.Player.Press(key);
        Assert.Equal(["THYME", "BASIL"], Found);
    }

    [Fact]
    public void Keys_take_away_a_line_that_was_drawn_or_go_on_at_its_end()
    {
        table.Stroke(0, 1, 2);
        table.Player.Press(Key.Backspace);
        Assert.Empty(Game.Board.Traced);
        table.Stroke(9, 8, 4);
        // The first arrow key only shows the cursor.
        foreach (var key in (ReadOnlySpan<Key>)[Key.Right, Key.Space, Key.Right, Key.Right])
            table.Player.Press(key);
        Assert.Equal(["BASIL"], Found);
    }

    [Fact]
    public void A_path_catches_up_with_a_pointer_that_has_cut_a_corner()
    {
        var input = table.Player.World.Input;
        input.PointerPressed(table.Middle(0));
        table.Player.Step();
        table.Player.MoveTo(table.Middle(5));
        Assert.Equal([0], Game.Board.Traced);
        table.Player.MoveTo(table.Middle(6));
        table.Player.MoveTo(table.Middle(2));
        Assert.Equal([0, 1, 2], Game.Board.Traced);
        table.Player.MoveTo(table.Middle(3));
        table.Player.MoveTo(table.Middle(7));
        Assert.Equal(["THYME"], Found);
    }

    [Fact]
    public void A_path_follows_a_hand_that_is_faster_than_the_frames()
    {
        var input = table.Player.World.Input;
        input.PointerPressed(table.Middle(9));
        foreach (var cell in (ReadOnlySpan<int>)[8, 4, 5, 6])
            input.PointerMoved(table.Middle(cell));
        input.PointerReleased(table.Middle(6));
        table.Player.Step();
        Assert.Equal(["BASIL"], Found);
    }

    [Fact]
    public void The_list_names_as_much_as_the_difficulty_gives_and_saves_are_known_bytes()
    {
        var model = table.Model;
        model.FoundWord(model.Words[1]);
        Assert.Equal([0b0110_0000, 0], model.GetSave());
        Assert.Equal("FENNEL", model.NextUnnamedWord()!.Word);
        Assert.False(model.IsCompleted());

        model.SetDifficultyLevel(PuzzleDifficulty.Easy);
        model.PerformDifficultyReveal();
        Assert.Null(model.NextUnnamedWord());
        Assert.True(model.IsStartMarked(0) && model.IsStartMarked(6) && model.IsStartMarked(10));
        Assert.Equal("THYME", model.GetUnfoundWord()!.Word);

        // An entry that only consists of hyphens is a placeholder, to keep the starts in order.
        Assert.Equal(["THYME", "FENNEL"], Puzzle("THYME,---,FENNEL", [0, 5, 10]).Words.Select(static word => word.Word));
    }

    [Fact]
    public void Words_that_overlap_are_refused() => Assert.False(TryRead("THYME,FENNEL", [0, 4], out _));

    private static PuzzleData_Wordsearch Puzzle(string words, byte[] starts)
    {
        Assert.True(TryRead(words, starts, out var model));
        return model;
    }

    private static bool TryRead(string words, byte[] starts, out PuzzleData_Wordsearch model)
    {
        model = new PuzzleData_Wordsearch { ID = 5 };
        return model.Create(
            "Herbs",
            Side,
            Side,
            Letters,
            words,
            [0, 1, 2, 3, 7, 6, 5, 4, 8, 9, 10, 11, 15, 14, 13, 12, .. starts],
            true,
            null,
            -(int)PuzzleDifficulty.Hard
        );
    }
}
