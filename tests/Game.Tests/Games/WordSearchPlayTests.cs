using Gridwise.Engine;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.Puzzles.WordSearch;
using Gridwise.Rules;
using Gridwise.Scenes;
using Gridwise.Ui;

namespace Gridwise.Game.Tests.Games;

public sealed class WordSearchPlayTests : IDisposable
{
    private const int Side = 5;

    // CAT runs down, DOG diagonally up, and HEN backwards.
    private const string Letters = "CXXXXAGXXXTXOXXXXXDXNEHXX";

    private readonly GameTable<PuzzleData_Wordsearch> table = new(
        static node =>
        {
            AllScenes.Register();
            World.Current.LoadScene("Puzzle Data");
            PuzzleDataManager.instance!.LoadData();
            return WordSearchScene.Build(node);
        },
        PuzzleType.Wordsearch,
        Puzzle(-(int)PuzzleDifficulty.Hard)!
    );

    private WordSearchGame Game => (WordSearchGame)table.Screen.Game;

    public void Dispose() => table.Dispose();

    [Fact]
    public void Words_are_found_by_a_drag_by_two_clicks_and_by_keys_and_pay_once()
    {
        var coins = GameSaveManager.Coins;
        // The drag ignores a previous click. It goes past the end of the word and back: the word is found on the way, and the rest of the drag changes nothing.
        table.Press(3);
        table.Player.Drag(table.Middle(0), table.Middle(20), table.Middle(24));
        Assert.Equal(["CAT"], Found);
        Assert.Null(Game.Board.Chosen);

        // Select the word from its last letter, with two clicks as fast as a double click.
        table.Press(6);
        table.Press(18, clickCount: 2);
        Assert.Equal(["CAT", "DOG"], Found);
        table.Press(1);
        table.Press(3);
        Assert.Null(Game.Board.Chosen);

        // From a button, the first arrow key returns to the last position, on the D.
        foreach (var key in (ReadOnlySpan<Key>)[Key.Tab, Key.Down, Key.Down, Key.Left, Key.Space, Key.Left])
            table.Player.Press(key);
        Assert.False(Game.announcedCompleted);
        table.Player.Press(Key.Left);
        Assert.True(Game.announcedCompleted);
        Assert.Equal(coins + 6, GameSaveManager.Coins);
    }

    [Fact]
    public void Keys_confirm_a_word_with_Space_and_go_on_from_there()
    {
        foreach (var key in (ReadOnlySpan<Key>)[Key.Down, Key.Space, Key.Down, Key.Down])
            table.Player.Press(key);
        Assert.Equal(["CAT"], Found);
        table.Player.Press(Key.Space);
        Assert.Null(Game.Board.Chosen);
        // A word that help finds doesn't move the cursor.
        Game.Clicked_RevealRandomWord();
        table.Player.Press(Key.Space);
        Assert.Equal(2 * Side, Game.Board.Chosen?.Start);
        Layers.Top!.GoBack();
        Assert.Null(Game.Board.Chosen);
    }

    [Fact]
    public void Keys_let_go_of_a_first_letter_that_was_clicked_or_go_on_from_there()
    {
        table.Press(3);
        table.Player.Press(Key.Backspace);
        Assert.Null(Game.Board.Chosen);
        table.Press(22);
        table.Player.Press(Key.Left);
        Assert.Equal((22, 21), (Game.Board.Chosen!.Start, Game.Board.Chosen.End));
        table.Player.Press(Key.Left);
        Assert.Equal(["HEN"], Found);
    }

    [Fact]
    public void What_a_helper_shows_is_visible_on_an_enlarged_board()
    {
        Enlarge();
        Game.Clicked_RevealEndLetter();
        Look(Enumerable.Range(0, Letters.Length).Where(table.Model.IsEndShown));
        Enlarge();
        Game.Clicked_RevealRandomWord();
        Look(table.Model.Words[0].Cells);

        // The lower right corner, where no word ends.
        void Enlarge() => Game.Zoom!.ZoomAt(table.Middle(Letters.Length - 1), 2);

        void Look(IEnumerable<int> cells)
        {
            table.Player.StepSeconds(1);
            Assert.All(cells, cell => Assert.True(Game.Zoom!.Rect.Contains(table.Middle(cell))));
        }
    }

    [Fact]
    public void Neither_a_restart_nor_closing_pays_a_word_again_or_loses_an_end_that_was_bought()
    {
        var coins = GameSaveManager.Coins;
        FindCat(table.Model, coins + 2);
        Game.Clicked_Restart();
        FindCat(table.Model, coins + 2);
        Game.Clicked_Restart();
        Game.Clicked_RevealEndLetter();
        var bought = Ends(table.Model);
        Assert.Single(bought);
        coins = GameSaveManager.Coins;

        var records = new CloudPuzzleTable(PuzzleType.Wordsearch);
        records.Store(5, false, -(int)PuzzleDifficulty.Hard, 60, table.Model.GetSave(), table.Model.GetNotes());
        var reopened = Puzzle(-(int)PuzzleDifficulty.Hard)!;
        Assert.True(records.Decode(5, out _, out _, out _, out var save));
        reopened.restoreSave(save);
        reopened.TakeNotes(records.GetNotes(5));
        Game.PlayGame(5, reopened);
        Assert.Equal(bought, Ends(reopened));
        FindCat(reopened, coins);

        void FindCat(PuzzleData_Wordsearch model, int after)
        {
            table.Player.Drag(table.Middle(0), table.Middle(10));
            Assert.True(model.Words[0].Found);
            Assert.Equal(after, GameSaveManager.Coins);
        }

        static int[] Ends(PuzzleData_Wordsearch model) => [.. Enumerable.Range(0, Letters.Length).Where(model.IsEndShown)];
    }

    [Theory]
    // If two cells are equally near, the horizontal one is selected.
    [InlineData(2, 2, 4, 3, 4, 2)]
    [InlineData(2, 2, 6, 5, 5, 5)]
    [InlineData(3, 3, 1, 2, 2, 2)]
    [InlineData(0, 5, 3, 1, 3, 2)]
    [InlineData(4, 4, 4, 0, 4, 0)]
    // Outside the board, the direction of the pointer counts.
    [InlineData(3, 3, 11, 5, 7, 3)]
    [InlineData(3, 3, 3, -4, 3, 0)]
    public void A_line_snaps_to_the_nearest_of_eight_ways(int x, int y, int wantedX, int wantedY, int endX, int endY) =>
        Assert.Equal(endY * 8 + endX, WordSearchGame.LimitRequestedTouch(y * 8 + x, (wantedX, wantedY), 8, 8));

    [Fact]
    public void Easier_starts_help_and_saves_are_known_bytes()
    {
        var model = table.Model;
        model.FoundWord(model.Words[1]);
        Assert.Equal([0b0100_0000], model.GetSave());
        model.HiddenUnusedLetters = true;
        Assert.Equal([0b0101_0000], model.GetSave());

        model.SetDifficultyLevel(PuzzleDifficulty.Medium);
        Assert.False(model.IsStartMarked(0));
        model.PerformDifficultyReveal();
        Assert.True(model.IsStartMarked(0) && model.IsStartMarked(18) && !model.IsStartMarked(6));

        model.SetDifficultyLevel(PuzzleDifficulty.Easy);
        Assert.Equal([0], model.GetSave());
        model.PerformDifficultyReveal();
        Assert.True(model.HiddenUnusedLetters);
        Assert.Single(Found);
        Assert.Equal(2, Marks(model));

        // A board begun before the easy level marked first letters stays without marks. One begun since then keeps them.
        var reopened = Puzzle(-(int)PuzzleDifficulty.Easy, model.GetSave())!;
        Assert.Equal(0, Marks(reopened));
        reopened.TakeNotes(model.GetNotes());
        Assert.Equal(2, Marks(reopened));

        static int Marks(PuzzleData_Wordsearch model) => Enumerable.Range(0, Letters.Length).Count(model.IsStartMarked);
    }

    private string[] Found => [.. table.Model.Words.Where(static word => word.Found).Select(static word => word.Word)];

    private static PuzzleData_Wordsearch? Puzzle(int completion, byte[]? save = null)
    {
        var model = new PuzzleData_Wordsearch { ID = 5 };
        return model.Create("Farm", Side, Side, Letters, "CAT,DOG,HEN", [0, 0, 4, 3, 3, 7, 2, 4, 6], false, save, completion) ? model : null;
    }
}
