using System.Numerics;
using Gridwise.Engine;
using Gridwise.Player.Wallet;
using Gridwise.Puzzles.QuoteSlide;
using Gridwise.Puzzles.Slides;
using Gridwise.Puzzles.WordSlide;
using Gridwise.Rules;
using Gridwise.Rules.Slides;

namespace Gridwise.Game.Tests.Games;

public sealed class SlidePlayTests : IDisposable
{
    // Above TEA and TWO are the letters T E A and T W O, from the lowest one up. Cells 0 to 6 contain TEA FOR, 9 to 12 TWO!
    private static readonly string Saying = QuoteSlideContent.Write("On tea", ["TEA*FOR", "TWO!***"]);

    private readonly GameTable<PuzzleData_QuoteSlide> quote = new(QuoteSlideScene.Build, PuzzleType.QuoteSlide, Quote(PuzzleDifficulty.Hard));

    public void Dispose() => quote.Dispose();

    [Fact]
    public void A_letter_is_drawn_into_a_square_of_its_column_and_glides_home_from_anywhere_else()
    {
        var (board, model) = (quote.Player.Find<SlideBoard>(), quote.Model);
        var letter = model.FindSolution(1);
        Drag(board.HomeOf(letter), board.MiddleOf(2));
        // The letter stays in its column, even if the pointer leaves it.
        Assert.Equal(1, model.CellOf(letter));
        Drag(board.MiddleOf(1), board.HomeOf(letter));
        Assert.Equal(-1, model.CellOf(letter));
        quote.Player.StepSeconds(0.5);
        Assert.Equal(board.HomeOf(letter), board.Letter(letter).Middle);
        // Undo twice: first the removal, then the placement.
        Assert.True(model.Undo());
        Assert.Equal(1, model.CellOf(letter));
        Assert.True(model.Undo());
        Assert.True(model.Blank);
        quote.Screen.Game.RedoUndoDone();

        // An occupied cell takes no other letter.
        Drag(board.HomeOf(letter), board.MiddleOf(8));
        var other = model.FindWaiting(8, static _ => true);
        Drag(board.HomeOf(other), board.MiddleOf(8));
        Assert.Equal((8, -1), (model.CellOf(letter), model.CellOf(other)));

        // Pressing a square and letting go on another one is no click.
        Drag(board.MiddleOf(0), board.MiddleOf(4));
        Assert.DoesNotContain(Enumerable.Range(0, board.Count), cell => board.Square(cell).Selected);

        void Drag(Vector2 from, Vector2 to)
        {
            quote.Player.Drag(board.Rect.FromDrawing(from), board.Rect.FromDrawing(to));
            quote.Player.StepSeconds(0.4);
        }
    }

    [Fact]
    public void The_first_arrow_after_a_click_leads_on()
    {
        quote.Press(0);
        quote.Player.Press(Key.Right);
        quote.Player.Type("e");
        Assert.Equal([1], Filled(quote.Model));
    }

    [Fact]
    public void Taps_lead_along_the_word_and_a_double_tap_takes_back()
    {
        var (board, model) = (quote.Player.Find<SlideBoard>(), quote.Model);
        Press(board.MiddleOf(0));
        foreach (var cell in new[] { 0, 1, 2 })
            Press(board.HomeOf(model.FindSolution(cell)));
        Assert.Equal([0, 1, 2], Filled(model));
        // Select a letter first, and then its cell.
        Press(board.HomeOf(model.FindSolution(4)));
        Press(board.MiddleOf(4));
        Assert.Equal([0, 1, 2, 4], Filled(model));
        Press(board.MiddleOf(1));
        Assert.Equal([0, 1, 2, 4], Filled(model));
        quote.Player.Press(board.Rect.FromDrawing(board.MiddleOf(1)), clickCount: 2);
        Assert.Equal([0, 2, 4], Filled(model));

        void Press(Vector2 point)
        {
            quote.Player.Press(board.Rect.FromDrawing(point));
            quote.Player.StepSeconds(0.7);
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Double_clicks_on_a_letter_and_its_cell_place_it(bool letterFirst)
    {
        var (board, model) = (quote.Player.Find<SlideBoard>(), quote.Model);
        Vector2[] places = [board.HomeOf(model.FindSolution(4)), board.MiddleOf(4)];
        foreach (var place in letterFirst ? places : places.Reverse())
        {
            foreach (var click in new[] { 1, 2 })
                quote.Player.Press(board.Rect.FromDrawing(place), clickCount: click);
            quote.Player.StepSeconds(0.7);
        }
        Assert.Equal([4], Filled(model));
    }

    /// <summary>If the letters are small, the system counts quick clicks on several of them as a double click.</summary>
    [Fact]
    public void Quick_clicks_on_several_letters_all_count()
    {
        var (board, model) = (quote.Player.Find<SlideBoard>(), quote.Model);
        quote.Player.Press(board.Rect.FromDrawing(board.MiddleOf(0)));
        foreach (var cell in new[] { 0, 1, 2 })
            quote.Player.Press(board.Rect.FromDrawing(board.HomeOf(model.FindSolution(cell))), clickCount: cell + 1);
        Assert.Equal([0, 1, 2], Filled(model));
    }

    [Fact]
    public void Typing_solves_it_and_a_full_grid_that_is_wrong_says_so()
    {
        var game = (QuoteSlideGame)quote.Screen.Game;
        quote.Player.Press(Key.Tab);
        quote.Player.Type("twa");
        quote.Player.Press(Key.Tab);
        quote.Player.Type("for");
        quote.Player.Press(Key.Tab);
        quote.Player.Type("teo");
        quote.Player.StepSeconds(0.5);
        Assert.True(game.notTheCorrectSolution!.IsOpen);
        Assert.False(quote.Model.Completed);
        // Go back to the E, which returns to the top. Now W can take its place, and then E the cell above.
        quote.Player.Press(Key.Backspace);
        quote.Player.Press(Key.Backspace);
        Assert.False(game.notTheCorrectSolution.IsOpen);
        game.Clicked_Cell(1);
        quote.Player.Type("e");
        game.Clicked_Cell(8);
        quote.Player.Type("wo");
        Assert.True(game.announcedCompleted);
        // After restarting in the same view, the puzzle can be solved again.
        game.Clicked_Restart();
        Assert.False(game.announcedCompleted);
    }

    [Theory]
    [InlineData(PuzzleDifficulty.Hard)]
    // The last letters are given. Typing them is optional.
    [InlineData(PuzzleDifficulty.Medium)]
    public void A_saying_is_typed_in_one_go(PuzzleDifficulty difficulty)
    {
        var model = Quote(difficulty);
        quote.Screen.Game.PlayGame(5, model);
        quote.Player.Type("teafortwo");
        Assert.True(model.Completed);

        // Tab after a word has no effect if the next one is already selected.
        model = Quote(difficulty);
        quote.Screen.Game.PlayGame(5, model);
        foreach (var word in new[] { "tea", "for", "two" })
        {
            quote.Player.Type(word);
            quote.Player.Press(Key.Tab);
        }
        Assert.True(model.Completed);
    }

    /// <summary>The last letters are given. The E could be that of ME, or begin ELK.</summary>
    [Theory]
    [InlineData("smel")]
    [InlineData("someelk")]
    public void Given_letters_are_typed_or_left_out(string typed)
    {
        var model = new PuzzleData_QuoteSlide { ID = 5 };
        Assert.True(model.Create(9, 1, QuoteSlideContent.Write("Anybody", ["SO*ME*ELK"]), null, -(int)PuzzleDifficulty.Medium));
        quote.Screen.Game.PlayGame(5, model);
        quote.Player.Type(typed);
        Assert.True(model.Completed);
    }

    /// <summary>The player types the given letters, too.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_word_is_typed_in_full_after_a_correction_or_a_click(bool clicks)
    {
        var model = new PuzzleData_QuoteSlide { ID = 5 };
        Assert.True(model.Create(5, 2, QuoteSlideContent.Write("Anybody", ["NEVER", "SNAIL"]), null, -(int)PuzzleDifficulty.Easy));
        quote.Screen.Game.PlayGame(5, model);
        if (clicks)
            quote.Press(1);
        else
        {
            quote.Player.Type("e");
            quote.Player.Press(Key.Backspace);
        }
        quote.Player.Type("neversnail");
        Assert.True(model.Completed);
    }

    [Theory]
    [InlineData("IN*1969!")]
    [InlineData("(DIVINE)")]
    [InlineData("BE*\u2014*YOU")]
    [InlineData("CAF\u00c9*OL\u00c9")]
    public void Any_sign_of_a_saying_is_in_the_grid_from_the_start(string saying)
    {
        var model = new PuzzleData_QuoteSlide { ID = 5 };
        Assert.True(model.Create(saying.Length, 1, QuoteSlideContent.Write("Anybody", [saying]), null, -(int)PuzzleDifficulty.Hard));
        quote.Screen.Game.PlayGame(5, model);
        quote.Player.Type(string.Concat(saying.Where(char.IsAsciiLetter)));
        Assert.True(model.Completed);
    }

    /// <summary>A letter that corrects the end of a word also occurs in it elsewhere, where it isn't missing.</summary>
    [Theory]
    // The first letters are given. The player types them, too.
    [InlineData(PuzzleDifficulty.Easy, "seet", 3, "s", true)]
    // The last letters are given, and would be ignored if the player typed them.
    [InlineData(PuzzleDifficulty.Medium, "seeae", 6, "l", true)]
    [InlineData(PuzzleDifficulty.Medium, "seeae", 6, "l", false)]
    public void A_wrong_last_letter_is_corrected_at_once(PuzzleDifficulty difficulty, string typed, int cell, string correction, bool undoes)
    {
        var model = new PuzzleData_QuoteSlide { ID = 5 };
        Assert.True(model.Create(8, 2, QuoteSlideContent.Write("Anybody", ["SEES*ALL", "TOOT*TEE"]), null, -(int)difficulty));
        quote.Screen.Game.PlayGame(5, model);
        quote.Player.Type(typed);
        Assert.True(model.IsWrong(cell));
        if (undoes)
        {
            Assert.True(model.Undo());
            quote.Screen.Game.RedoUndoDone();
        }
        else
            quote.Player.Press(Key.Backspace);
        quote.Player.Type(correction);
        Assert.True(model.GetPlayerData(cell) >= 0 && !model.IsWrong(cell));
    }

    [Fact]
    public void Escape_lets_a_letter_in_the_hand_glide_home_and_stays()
    {
        var (board, model, player) = (quote.Player.Find<SlideBoard>(), quote.Model, quote.Player);
        var letter = model.FindSolution(1);
        player.World.Input.PointerPressed(board.Rect.FromDrawing(board.HomeOf(letter)));
        player.Step();
        player.MoveTo(board.Rect.FromDrawing(board.MiddleOf(1)));
        player.Press(Key.Escape);
        // The board handles the key itself, and keeps the focus.
        Assert.Equal(quote.Screen.Game.Node, player.World.Focus.Current);
        player.World.Input.PointerReleased(board.Rect.FromDrawing(board.MiddleOf(1)));
        player.StepSeconds(0.5);
        Assert.Equal((-1, board.HomeOf(letter)), (model.CellOf(letter), board.Letter(letter).Middle));
    }

    [Fact]
    public void Help_is_paid_for_what_it_does()
    {
        var game = (QuoteSlideGame)quote.Screen.Game;
        game.Clicked_SolveCell();
        Assert.Empty(Transactions.local_transaction_list);
        game.Clicked_Cell(1);
        quote.Player.Type("w");
        game.Clicked_Cell(0);
        game.Clicked_SolveCell();
        Assert.Equal([1], Filled(quote.Model));
        game.Clicked_Cell(1);
        quote.Player.Press(Key.Backspace);
        game.Clicked_SolveCell();
        Assert.True(quote.Model.IsFixed(1) && quote.Model.IsRight(1));
        // Undo would remove a letter that was paid for.
        Assert.False(quote.Model.CanUndo());
        Assert.Equal(
            [Transactions.Helper.CheckForErrors, Transactions.Helper.SolveCell],
            Transactions.local_transaction_list.Select(static line => (Transactions.Helper)(line[4] - '0'))
        );
    }

    [Theory]
    [InlineData(PuzzleDifficulty.Easy, new[] { 0, 4, 7 })]
    [InlineData(PuzzleDifficulty.Medium, new[] { 2, 6 })]
    [InlineData(PuzzleDifficulty.Hard, new int[0])]
    public void Words_show_their_first_or_last_letters(PuzzleDifficulty difficulty, int[] given)
    {
        var model = Quote(difficulty);
        Assert.Equal(given, Filled(model));
        Assert.True(model.Blank);
        Assert.All(given, cell => Assert.True(model.IsFixed(cell)));
        // After a damaged save, only the player's moves are lost, not the given letters.
        model.restoreSave([7]);
        Assert.Equal(given, Filled(model));
    }

    // Across: IGUANA and STRAIN. Down: GENTLE, ABOARD and AGENDA. Lower-case letters come from their row.
    private const string Crossing = "-ILUAIE-\r\ngIgUANaa\r\ne*e*b*Gb\r\nn*n*o*Eo\r\ntStRAInn\r\nd*L*r*dr\r\na*E*d*ad\r\n-SERANG-\r\n";

    /// <summary>Help can be pressed while another finger is on the letter.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(300)]
    public void A_bought_letter_stays_when_a_finger_is_lifted_from_it(float moved)
    {
        using var words = new GameTable<PuzzleData_WordSlide>(WordSlideScene.Build, PuzzleType.WordSlide, Words(PuzzleDifficulty.Hard));
        var (board, model, game, input) = (words.Player.Find<SlideBoard>(), words.Model, (WordSlideGame)words.Screen.Game, words.Player.World.Input);
        var letter = model.FindSolution(0);
        var place = board.Rect.FromDrawing(board.HomeOf(letter));
        game.Clicked_Cell(0);
        input.PointerPressed(place, id: 1);
        words.Player.Step();
        game.Clicked_SolveCell();
        input.PointerMoved(place + new Vector2(moved, 0), 1);
        words.Player.Step();
        input.PointerReleased(place + new Vector2(moved, 0), id: 1);
        words.Player.Step();
        Assert.Equal(0, model.CellOf(letter));
    }

    [Fact]
    public void Letters_come_along_rows_and_columns_and_one_tap_sends_them_back()
    {
        using var words = new GameTable<PuzzleData_WordSlide>(WordSlideScene.Build, PuzzleType.WordSlide, Words(PuzzleDifficulty.Hard));
        var (board, model, game) = (words.Player.Find<SlideBoard>(), words.Model, (WordSlideGame)words.Screen.Game);
        var (fromLeft, fromTop) = (WordSlideContent.NumberOf(WordSlideContent.Edge.Left, 0), WordSlideContent.NumberOf(WordSlideContent.Edge.Top, 0));
        Tap(board.HomeOf(fromLeft));
        Tap(board.MiddleOf(0));
        Assert.Equal(0, model.CellOf(fromLeft));
        // The cell is occupied. Tapping it returns the letter.
        Tap(board.MiddleOf(0));
        Assert.True(model.Blank);
        Tap(board.MiddleOf(0));
        Tap(board.HomeOf(fromTop));
        Assert.Equal((0, -1), (model.CellOf(fromTop), model.CellOf(fromLeft)));
        Assert.False(model.IsWrong(0));

        // Begin with the word down from the G of IGUANA, and then type word by word.
        game.Clicked_Cell(1);
        words.Player.Press(Key.Space);
        words.Player.Type("gentle");
        Assert.Equal([0, 1, 7, 13, 19, 25, 31], Filled(model));
        for (var steps = 0; steps < 40 && !game.announcedCompleted; steps++)
        {
            var cell = Enumerable.Range(0, 36).First(cell => board.Square(cell).Selected);
            if (model.GetPlayerData(cell) >= 0)
                words.Player.Press(Key.Tab);
            else
                words.Player.Type(char.ToLowerInvariant(model.Grid.Solution[cell]).ToString());
        }
        Assert.True(game.announcedCompleted);

        void Tap(Vector2 point)
        {
            words.Player.Press(board.Rect.FromDrawing(point));
            words.Player.StepSeconds(0.7);
        }
    }

    [Fact]
    public void A_word_that_was_clicked_below_its_first_letter_is_typed_on_through_a_crossing()
    {
        using var words = new GameTable<PuzzleData_WordSlide>(WordSlideScene.Build, PuzzleType.WordSlide, Words(PuzzleDifficulty.Hard));
        words.Press(7);
        words.Player.Type("entle");
        Assert.Equal([7, 13, 19, 25, 31], Filled(words.Model));
        // After a click on a letter that sends it back, the next one belongs there, and not to the first unfinished word.
        words.Press(1);
        words.Player.Type("g");
        words.Press(13);
        words.Player.Type("n");
        Assert.Equal([1, 7, 13, 19, 25, 31], Filled(words.Model));
        // The next puzzle begins across again.
        var next = Words(PuzzleDifficulty.Hard);
        words.Screen.Game.PlayGame(5, next);
        words.Press(1);
        words.Player.Type("guana");
        Assert.Equal([1, 2, 3, 4, 5], Filled(next));
    }

    [Fact]
    public void The_right_letter_from_the_wrong_line_is_an_error_of_its_own()
    {
        var model = Words(PuzzleDifficulty.Hard);
        model.SetPlayerCell(11, model.FindWaiting(11, static letter => letter.Letter == 'e'));
        Assert.Equal((true, false), (model.IsWrong(11), model.IsRight(11)));
        // Use the first A of IGUANA, which belongs to its column.
        model.SetPlayerCell(3, model.FindWaiting(3, static letter => letter.Letter == 'a'));
        Assert.Equal((true, true), (model.IsWrong(3), model.IsRight(3)));
    }

    [Fact]
    public void A_bought_letter_is_saved_as_such_and_is_a_move()
    {
        var model = Words(PuzzleDifficulty.Easy);
        Assert.Equal([0, 1, 3, 5, 18], Filled(model));
        Assert.True(model.Blank);
        model.SetPlayerCell(7, model.FindSolution(7), isLocked: true);
        Assert.Equal((false, false), (model.Blank, model.IsAnyPlaced()));
        var bytes = model.GetSave();
        Assert.Equal((72, (byte)'e', (byte)0x80), (bytes.Length, bytes[14], bytes[15]));
    }

    private static PuzzleData_WordSlide Words(PuzzleDifficulty difficulty)
    {
        var model = new PuzzleData_WordSlide { ID = 5 };
        Assert.True(model.Create(6, Crossing, null, -(int)difficulty));
        return model;
    }

    private static IEnumerable<int> Filled(SlidePuzzle model) => Enumerable.Range(0, model.Grid.Solution.Length).Where(cell => model.GetPlayerData(cell) >= 0);

    private static PuzzleData_QuoteSlide Quote(PuzzleDifficulty difficulty)
    {
        var model = new PuzzleData_QuoteSlide { ID = 5 };
        Assert.True(model.Create(7, 2, Saying, null, -(int)difficulty));
        return model;
    }
}
