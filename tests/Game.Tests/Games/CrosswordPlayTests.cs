using Gridwise.Engine;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.Puzzles.Crossword;
using Gridwise.Puzzles.Letters;
using Gridwise.Rules;
using Gridwise.Rules.Crossword;
using Gridwise.Rules.Words;
using Gridwise.Scenes;
using Gridwise.Ui;

namespace Gridwise.Game.Tests.Games;

public sealed class CrosswordPlayTests : IDisposable
{
    private const int Width = 5;

    // Across: START and APPLE. Down: SPA, ALP and TOE.
    private const string Letters = "STARTP#L#OAPPLE";

    private readonly GameTable<PuzzleData_Crossword> table = new(
        static node =>
        {
            AllScenes.Register();
            World.Current.LoadScene("Puzzle Data");
            PuzzleDataManager.instance!.LoadData();
            return CrosswordScene.Build(node);
        },
        PuzzleType.Crossword,
        Puzzle()
    );

    private static IEnumerable<string> WordsPaid => Transactions.local_transaction_list.Where(static line => line.StartsWith("rR", StringComparison.Ordinal));

    public void Dispose() => table.Dispose();

    /// <summary>Undo takes back the player's own letters only. It never leads to a whole word, as that would have to be paid again.</summary>
    [Theory]
    [InlineData("ST", -1, false, "STa__", "S_a__ __a__ -")]
    [InlineData("STA", -1, true, "STA__", "ST___ S____ _____ -")]
    [InlineData("STA", 4, false, "STAr_", "ST_r_ S__r_ ___r_ -")]
    public void Undo_goes_on_after_help(string typed, int alsoTyped, bool removesWrong, string helped, string undone)
    {
        var game = (CrosswordGame)table.Screen.Game;
        table.Player.Press(Key.Tab);
        table.Player.Type(typed);
        if (alsoTyped >= 0)
        {
            table.Model.Entry!.GoTo(alsoTyped);
            table.Player.Type("T");
            table.Player.Press(Key.Backspace);
            table.Model.Entry!.GoTo(typed.Length);
        }
        if (removesWrong)
            game.Clicked_RemoveWrongLetters();
        else
            game.Clicked_RevealLetter();
        Assert.Equal(helped, Shown());
        Assert.Equal(undone, string.Join(' ', table.UndoAll(Shown)));

        // Letters that are certain are small.
        string Shown() =>
            table.Model.Entry is { } entry
                ? string.Concat(
                    Enumerable
                        .Range(0, entry.Length)
                        .Select(place =>
                            entry.IsDone(place) ? char.ToLowerInvariant(table.Model.GetSolutionLetter(entry.Word.Cells[place]))
                            : entry[place] == 0 ? '_'
                            : entry[place]
                        )
                )
                : "-";
    }

    [Fact]
    public void The_keyboard_alone_solves_it_and_every_word_is_paid_once()
    {
        var coins = GameSaveManager.Coins;
        table.Player.Press(Key.Tab);
        table.Player.Type("START");
        Assert.Equal([0, 1, 2, 3, 4], Done());
        table.Player.Press(Key.Tab);
        // Type an extra letter, and remove it.
        table.Player.Type("ALP");
        table.Player.Press(Key.Backspace);
        table.Player.Press(Key.Backspace);
        table.Player.Type("PPLE");
        Assert.Equal(2, WordsPaid.Count());
        // Continue in the middle word down, which has one open cell, and then in the last word.
        table.Player.Press(Key.Tab);
        table.Player.Type("P");
        table.Player.Press(Key.Tab);
        table.Player.Type("L");
        Assert.False(table.Screen.Game.announcedCompleted);
        table.Player.Press(Key.Tab);
        table.Player.Type("O");
        Assert.True(table.Screen.Game.announcedCompleted);
        Assert.Equal(5, WordsPaid.Count());
        Assert.Equal(coins + 10, GameSaveManager.Coins);
    }

    [Fact]
    public void Whoever_just_types_solves_it_and_writes_a_wrong_word_anew()
    {
        table.Player.Type("STRATSTART");
        Assert.Equal([0, 1, 2, 3, 4], Done());
        // A click counts for a letter that is typed before the mouse button is up.
        table.Player.World.Input.PointerPressed(table.Middle(10));
        table.Player.Type("A");
        table.Player.World.Input.PointerReleased(table.Middle(10));
        table.Player.Step();
        Assert.Equal('A', table.Model.Entry![0]);
        table.Player.Press(Key.Backspace);
        // No word contains Z. It is rejected, and the next letter isn't affected.
        table.Player.Type("APPZLE");
        // In the words down, only the middle letters are open.
        table.Player.Type("SPAALPTOE");
        Assert.True(table.Screen.Game.announcedCompleted);
    }

    /// <summary>The player clicks a letter of a wrong word, and types the word again, or only the rest from there.</summary>
    [Theory]
    [InlineData("STRAT", 0, "START")]
    [InlineData("STRAT", 3, "START")]
    [InlineData("STRAT", 2, "ART")]
    // He only corrects the two letters that he has swapped.
    [InlineData("SATRT", 1, "TA")]
    // He has swapped two letters twice.
    [InlineData("TSATR", 0, "START")]
    [InlineData("STR", 0, "START")]
    // There is no X. It is rejected.
    [InlineData("STRAT", 3, "XSTART")]
    public void A_wrong_word_is_typed_again_after_a_click_on_one_of_its_letters(string typed, int clicked, string again)
    {
        table.Player.Type(typed);
        table.Press(clicked);
        table.Player.Type(again);
        Assert.Equal([0, 1, 2, 3, 4], Done());
    }

    /// <summary>Until the player sees that both are right, he may also type the other one, with or without a click.</summary>
    [Theory]
    [InlineData("PAPLE", "0A")]
    [InlineData("PAPLE", "0AP")]
    [InlineData("PAPLE", "0A 1P")]
    // The last click turns to the word down.
    [InlineData("PAPLE", "1P 0A")]
    // Here, it takes back a letter that has just become right.
    [InlineData("PAPEL", "0A 1P 3L")]
    public void Two_swapped_letters_are_right_as_soon_as_one_is_corrected(string typed, string corrections)
    {
        table.Press(10);
        table.Player.Type(typed);
        foreach (var correction in corrections.Split(' '))
        {
            table.Press(10 + correction[0] - '0');
            table.Player.Type(correction[1..]);
        }
        table.Player.StepSeconds(0.03);
        Assert.Equal([10, 11, 12, 13, 14], Done());
        Assert.Equal(0, table.Player.Find<CrosswordBoard>().Rect.Shift.X);
        Assert.True(table.Model.Entry is not { Last: >= 0 });
    }

    [Theory]
    [InlineData(false, true)]
    // Whoever types whole words could also mean the A of the last one, but only until he has seen that it is full.
    [InlineData(true, false)]
    public void After_a_corrected_word_the_next_one_may_begin_with_a_letter_that_was_swapped(bool typesWholeWords, bool clicks)
    {
        table.Player.Press(Key.Tab);
        if (typesWholeWords)
            ((CrosswordGame)table.Screen.Game).Clicked_RevealLetter();
        table.Player.Type("SATRT");
        table.Press(1);
        table.Player.Type("T");
        table.Player.StepSeconds(1.1f);
        if (clicks)
            table.Press(10);
        table.Player.Type("APPLE");
        Assert.Equal(10, Done().Length);
    }

    [Fact]
    public void The_clues_can_be_read_and_pressed_without_losing_the_word_under_way()
    {
        // In a wide window, the clues are always visible.
        table.Player.Resize(576, 768);
        var clues = table.Player.Find<ClueSheet>();
        table.Player.Type("STA");
        Assert.False(clues.Node.Active);
        table.Player.Press(table.Player.Find<ClueCard>());
        Assert.True(clues.Node.Active);
        table.Player.Type("RT");
        Assert.Equal([0, 1, 2, 3, 4], Done());
        // The clues are visible after a word is finished. That of a solved word can be shown, too.
        table.Player.Press(clues.Down.Content!.Children[1]);
        Assert.Equal(("2 Down", false), (Title, clues.Node.Active));
        ((CrosswordGame)table.Screen.Game).Clicked_AcrossClue(1);
        Assert.Equal("1 Across", Title);
        table.Player.Type("APPLE");
        Assert.Equal(10, Done().Length);
    }

    [Fact]
    public void A_word_typed_in_full_passes_the_letters_that_stand_in_it()
    {
        var game = (CrosswordGame)table.Screen.Game;
        table.Player.Press(Key.Tab);
        game.Clicked_RevealLetter();
        game.Clicked_RevealLetter();
        // The first T is already there, the other isn't. Rejected and removed letters don't change that.
        table.Player.Type("QAT");
        table.Player.Press(Key.Backspace);
        table.Player.Press(Key.Backspace);
        table.Player.Type("START");
        Assert.Equal([0, 1, 2, 3, 4], Done());
    }

    [Theory]
    // The last letter is given.
    [InlineData("STRAT", 4, "STRA")]
    // A letter is doubled, so there is no room for the last one.
    [InlineData("STTART", 2, "STTR")]
    public void A_wrong_word_stays_if_its_last_letters_are_typed_too(string typed, int given, string written)
    {
        table.Model.Reveal(given);
        table.Player.Type(typed);
        Assert.Equal(written, string.Concat(Enumerable.Range(0, 5).Select(place => table.Model.Entry![place]).Where(char.IsAsciiLetter)));
        table.Player.Type("START");
        Assert.Equal([0, 1, 2, 3, 4], Done());
    }

    [Fact]
    public void An_answer_of_two_words_is_typed_with_its_space()
    {
        var model = Puzzle(lengths: "2,3");
        table.Screen.Game.PlayGame(5, model);
        table.Player.Type("ST");
        table.Player.Press(Key.Space);
        table.Player.Type("ART");
        Assert.True(model.IsWordCorrect(model.Words[0]));
    }

    [Fact]
    public void One_undo_brings_back_the_letters_that_a_held_arrow_key_has_left()
    {
        table.Player.Type("ST");
        table.Player.World.Input.KeyPressed(Key.Down);
        table.Player.Step();
        for (var step = 0; step < 20; step++)
        {
            table.Player.World.Input.KeyPressed(Key.Down, repeat: true);
            table.Player.Step();
        }
        table.Player.World.Input.KeyReleased(Key.Down);
        Assert.NotEqual('T', table.Model.Entry![1]);
        Assert.True(table.Model.Undo());
        Assert.Equal(['S', 'T'], Enumerable.Range(0, 2).Select(place => table.Model.Entry![place]));
    }

    [Fact]
    public void Backspace_after_a_refused_letter_takes_back_no_other()
    {
        table.Player.Type("STX");
        table.Player.Press(Key.Backspace);
        table.Player.Type("ART");
        Assert.Equal([0, 1, 2, 3, 4], Done());
    }

    [Fact]
    public void After_a_pause_Backspace_takes_back_only_what_is_there()
    {
        table.Player.Type("SXA");
        table.Player.StepSeconds(3);
        table.Player.Press(Key.Backspace);
        table.Player.Press(Key.Backspace);
        Assert.Equal("\0\0", $"{table.Model.Entry![0]}{table.Model.Entry[1]}");
    }

    /// <summary>After a word is complete, its remaining letters are ignored if the player types them, too.
    /// That must not take letters from the next word.</summary>
    [Fact]
    public void Fast_typists_find_every_letter_in_its_own_word()
    {
        var player = table.Player;
        foreach (
            var next in new Action[]
            {
                () => player.Press(Key.Tab),
                () => table.Press(10),
                () => player.Press(player.FindAll<ClueLine>().First(static line => line.Number.Value == "2")),
            }
        )
        {
            // The last letter of START is given.
            Assert.Equal(10, Solved("START#####TAPER", [4], "STAR", next, "TAPER"));
        }
        // The first S is given, and the player types it anyway.
        Assert.Equal(8, Solved("PUSS####SPIT", [2], "PUSS", () => player.Press(Key.Tab), "SPIT", 4));
        // Only the A is missing. The player begins with it, and types on to the end of the word.
        Assert.Equal(10, Solved("START#####TAPER", [0, 1, 3, 4], "ART", static () => { }, "TAPER"));
        // The R is given, and the player has swapped it with the T. His last letters don't land in the next word.
        Assert.Equal(10, Solved("START#####TAPER", [0, 1, 2, 3], "STATR", static () => { }, "TAPER"));
        // The A is given, and the player has swapped it with the R. It still belongs to this word, as he types whole words.
        Assert.Equal(10, Solved("START#####TAPER", [0, 2, 4], "STRAT", static () => { }, "TAPER"));
        // Both T are given. The player has left out the first, so the next one that he types begins another word.
        Assert.Equal(10, Solved("START#####TAPER", [1, 4], "SAR", static () => { }, "TAPER"));

        int Solved(string letters, int[] given, string first, Action next, string second, int width = Width)
        {
            var model = Puzzle(letters: letters, width: width);
            Array.ForEach(given, model.Reveal);
            table.Screen.Game.PlayGame(5, model);
            player.Type(first);
            next();
            player.Type(second);
            return Enumerable.Range(0, letters.Length).Count(model.letterFound);
        }
    }

    [Fact]
    public void The_mouse_chooses_turns_writes_and_takes_back()
    {
        table.Press(0);
        Assert.Equal("1 Across", Title);
        table.Press(0);
        Assert.Equal("1 Down", Title);
        // Clicking a cell where a word down begins, inside a word across, selects the word down.
        table.Press(2);
        Assert.Equal("2 Down", Title);
        table.Player.Drag(table.Middle(2), table.Middle(3));
        Assert.Equal("1 Across", Title);

        PressLetter('T');
        // Dragging over a letter neither removes it nor selects another word, and dragging along the word changes nothing, even from a crossing.
        table.Player.Drag(table.Middle(0), table.Middle(5));
        table.Player.Drag(table.Middle(2), table.Middle(3));
        Assert.Equal('T', table.Model.Entry![0]);
        table.Press(0);
        Assert.Equal('\0', table.Model.Entry[0]);
        PressLetter('S');
        Assert.True(table.Model.Undo());
        table.Screen.Game.RedoUndoDone();
        Assert.Equal('\0', table.Model.Entry[0]);
        // Wrong letters are removed when the player leaves a word.
        PressLetter('S');
        table.Press(10);
        table.Press(0);
        Assert.Equal('\0', table.Model.Entry[0]);
        Assert.Empty(Done());
        // If a word is full and wrong, it takes no further letters.
        foreach (var letter in "STRAT")
            PressLetter(letter);
        table.Player.Press(((CrosswordGame)table.Screen.Game).Keys.Keys.First(static key => key.IsActive() && key.isInteractable));
        Assert.Equal("STRAT", string.Concat(Enumerable.Range(0, 5).Select(place => table.Model.Entry[place])));
    }

    [Fact]
    public void A_double_click_takes_back_a_letter_and_keeps_the_others()
    {
        table.Player.Type("STR");
        foreach (var click in new[] { 1, 2 })
            table.Press(2, clickCount: click);
        Assert.Equal(['S', 'T', '\0'], Enumerable.Range(0, 3).Select(place => table.Model.Entry![place]));
    }

    [Fact]
    public void A_double_click_turns_to_the_crossing_word()
    {
        table.Press(0);
        foreach (var word in new[] { "1 Down", "1 Across" })
        {
            foreach (var click in new[] { 1, 2 })
                table.Press(0, clickCount: click);
            Assert.Equal(word, Title);
        }
    }

    [Fact]
    public void Paid_letters_stay_and_nothing_is_paid_for_no_help()
    {
        var game = (CrosswordGame)table.Screen.Game;
        game.Clicked_RevealLetter();
        Assert.Empty(Transactions.local_transaction_list);
        table.Player.Press(Key.Tab);
        // The only S is in the wrong place, and is moved from there.
        table.Player.Press(Key.Right);
        table.Player.Type("S");
        table.Player.Press(Key.Left);
        game.Clicked_RevealLetter();
        game.Clicked_RemoveWrongLetters();
        game.Clicked_RemoveWrongLetters();
        Assert.Equal(
            [Transactions.Helper.SolveCell, Transactions.Helper.RemoveLeters],
            Transactions.local_transaction_list.Select(static line => (Transactions.Helper)(line[4] - '0'))
        );
        Assert.Equal(
            "ARTT",
            string.Concat(game.Keys.Keys.Where(static key => key.IsActive() && key.isInteractable).Select(static key => key.SelectedLetter).Order())
        );
        Assert.Equal([0], Done());
        // After Escape, Tab moves to the helpers for this word, and an arrow key returns to it.
        table.Player.Press(Key.Escape);
        table.Player.Press(Key.Tab);
        Assert.Equal(game.helpButton_RevealNextLetter!.Node, table.Player.World.Focus.Current);
        table.Player.Press(Key.Right);
        Assert.Equal(game.Node, table.Player.World.Focus.Current);
    }

    /// <summary>The explanation covers the keys.</summary>
    [Theory]
    [InlineData(Key.Backspace)]
    [InlineData(Key.Tab)]
    public void A_helpers_explanation_closes_when_the_player_goes_on_by_key(Key key)
    {
        table.Player.Type("S");
        table.Player.Press(((CrosswordGame)table.Screen.Game).helpButton_RevealNextLetter!);
        table.Player.StepSeconds(1);
        Assert.NotNull(table.Player.TryFind("Use it"));
        table.Player.Press(key);
        table.Player.StepSeconds(1);
        Assert.Null(table.Player.TryFind("Use it"));
    }

    [Fact]
    public void The_word_in_which_a_typed_letter_begins_is_lit()
    {
        foreach (var word in new[] { "START", "APPLE", "SPA", "ALP", "TOE" })
        {
            table.Player.StepSeconds(1);
            var lit = Enumerable
                .Range(0, Letters.Length)
                .Where(cell => ((CrosswordLetter)((CrosswordGame)table.Screen.Game).Board[cell]).Ground == CrosswordLetter.waitingColor)
                .ToArray();
            Assert.Equal(word, string.Concat(lit.Select(static cell => Letters[cell])));
            // After undo, the same word is next.
            table.Player.Type(word[..1]);
            table.UndoAll(static () => "");
            table.Player.Type(word);
        }
    }

    /// <summary>These clues don't fit into the column even with the smallest font.</summary>
    [Fact]
    public void Beside_a_wide_board_the_chosen_clue_is_in_sight_and_a_turn_keeps_its_word()
    {
        var (game, player, model) = ((CrosswordGame)table.Screen.Game, table.Player, Puzzle(string.Concat(Enumerable.Repeat("A long clue. ", 40))));
        player.Resize(1344, 768);
        game.PlayGame(5, model);
        foreach (var word in model.Words)
        {
            player.Press(Key.Tab);
            player.StepSeconds(1);
            var line = Assert.Single(player.FindAll<ClueLine>(), static line => line.Ground.Color == Theme.Chosen);
            Assert.True(line.Node.GetAbove<ScrollView>()!.Rect.Contains(line.Node.Centre));
            Assert.Equal(word, model.Entry!.Word);
        }
        player.Press(player.FindAll<ClueLine>().First(static line => line.Number.Value == "1"));
        player.Type("ST");
        player.Resize(576, 768);
        Assert.Equal(("1 Across", 'T'), (Title, model.Entry![1]));
        player.Type("A");
        player.Resize(1344, 768);
        player.Type("RT");
        Assert.True(model.IsWordCorrect(model.Words[0]));
    }

    [Fact]
    public void A_tall_window_has_all_clues_between_board_and_keys_and_a_turn_loses_nothing()
    {
        var player = table.Player;
        foreach (var (width, height) in new[] { (900, 1400), (1080, 1920), (1200, 1920) })
        {
            player.Resize(width, height);
            var clues = player.Find<ClueSheet>();
            player.Press(player.FindAll<ClueLine>().First(static line => line.Number.Value == "1"));
            player.Type("STA");
            Assert.Equal(5, player.FindAll<ClueLine>().Count(line => clues.Rect.Contains(line.Node.Centre)));
            Assert.Empty(player.FindAll<ClueCard>());
            Assert.True(
                Edge(player.Find<CrosswordBoard>(), 0) > Edge(clues, 1)
                    && Edge(clues, 0) > player.FindAll<CrosswordSelectionLetter>().Max(static key => Edge(key, 1))
            );
            foreach (var turned in new[] { (576, 768), (1344, 768), (width, height) })
            {
                player.Resize(turned.Item1, turned.Item2);
                Assert.Equal(("1 Across", 'A'), (Title, table.Model.Entry![2]));
            }
            // Without a word, the clues take the place of the keys.
            var foot = Edge(clues, 0);
            table.Screen.Game.PlayGame(5, table.Model);
            Assert.True(Edge(clues, 0) < foot);
        }
        player.Type("START");
        Assert.Equal([0, 1, 2, 3, 4], Done());

        static float Edge(Component part, int top) => part.Rect.ToCanvas(top == 1 ? part.Rect.LocalMax : part.Rect.LocalMin).Y;
    }

    [Theory]
    [InlineData("START#####APPLE", 5)]
    [InlineData("S#A#PT#L#PA#P#ER#E#L", 5)]
    public void A_wide_board_stands_beside_clues_of_one_direction_alone(string letters, int width)
    {
        table.Player.Resize(1344, 768);
        foreach (var length in new[] { 1, 400 })
            ((CrosswordGame)table.Screen.Game).PlayGame(5, Puzzle(string.Concat(Enumerable.Repeat("A long clue. ", length)), letters, width));
        table.Player.StepSeconds(1);
        Assert.NotEmpty(table.Player.FindAll<ClueLine>());
        table.Player.AssertNoErrors();
    }

    private string Title => Assert.Single(table.Screen.Node.GetAllBelow<ClueCard>()).ClueTitle.Value;

    private int[] Done() => [.. Enumerable.Range(0, Letters.Length).Where(table.Model.letterFound)];

    [Fact]
    public void A_clue_whose_number_cant_be_read_is_named()
    {
        Assert.True(new PuzzleData_Crossword().Create(2, 2, [1, 255, 255, 255], [(byte)'t', (byte)'o', 255, 255], " 1\r2\rToward", "", null, 0));
        var (grid, solution) = CrosswordContent.Write("TO##", [1, 0, 0, 0]);
        var unread = Assert.Throws<InvalidDataException>(() => new PuzzleData_Crossword().Create(2, 2, grid, solution, "x\r2\rToward", "", null, 0));
        Assert.Contains("Toward", unread.Message);
    }

    /// <summary>Only the letters that were revealed are missing.</summary>
    [Fact]
    public void A_save_without_its_last_part_keeps_the_words_that_were_found()
    {
        table.Model.SetFound(table.Model.Words[0]);
        Assert.True(Puzzle(save: table.Model.GetSave()[..3]) is { Blank: false } model && model.IsWordCorrect(model.Words[0]));
    }

    private void PressLetter(char letter)
    {
        var game = (CrosswordGame)table.Screen.Game;
        table.Player.Press(game.Keys[game.Keys.FindFree(letter)]);
    }

    private static PuzzleData_Crossword Puzzle(string text = "Clue", string letters = Letters, int width = Width, byte[]? save = null, string lengths = "")
    {
        var words = WordRun.Find(width, letters.Length / width, cell => letters[cell] != '#');
        var numbers = CrosswordContent.Number(words, letters.Length);
        var (grid, solution) = CrosswordContent.Write(letters, numbers);
        var clues = words.ToLookup(static word => word.Across, word => ((int)numbers[word.Start], lengths, text));
        var model = new PuzzleData_Crossword { ID = 5 };
        Assert.True(
            model.Create(
                width,
                letters.Length / width,
                grid,
                solution,
                CrosswordContent.WriteClues(clues[true]),
                CrosswordContent.WriteClues(clues[false]),
                save,
                -(int)PuzzleDifficulty.Hard
            )
        );
        return model;
    }
}
