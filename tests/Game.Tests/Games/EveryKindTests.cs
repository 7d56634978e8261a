using Gridwise.AppFrame;
using Gridwise.Content;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.Player.Words;
using Gridwise.Press.Composer;
using Gridwise.Press.Kinds;
using Gridwise.Puzzles.Framework;
using Gridwise.Puzzles.Futoshiki;
using Gridwise.Rules;
using Gridwise.Scenes;
using Gridwise.Ui.Popups;
using SkiaSharp;

namespace Gridwise.Game.Tests.Games;

/// <summary>Tests that every kind of puzzle has to pass, from printing to playing. New kinds are included automatically.</summary>
public sealed class EveryKindTests
{
    public static TheoryData<PuzzleType, int, int, PuzzleDifficulty> Boards =>
        [
            .. from kind in PrintedKinds.InPrint
            from size in kind.Sizes.Union(kind.FirstSizes)
            from difficulty in new[] { PuzzleDifficulty.Easy, PuzzleDifficulty.Medium, PuzzleDifficulty.Hard }
            select (kind.Type, size.Class, size.Side, difficulty),
        ];

    [Theory, MemberData(nameof(Boards))]
    public void A_printed_puzzle_can_be_begun_put_away_and_solved(PuzzleType type, int sizeClass, int side, PuzzleDifficulty difficulty)
    {
        var printed = PrintedKinds.All.First(kind => kind.Type == type).Print(new(sizeClass, side), PrintContext.ForOne(side + (int)difficulty));
        var model = Open(null, 0);
        Assert.True(model.SetDifficultyLevel(difficulty));
        model.PerformDifficultyReveal();
        Assert.True(model.Blank);
        Assert.False(model.Completed);
        model.GetProgressForAnalytics(out var filled, out var errors);
        // Analytics also counts the pencil marks of an easy Futoshiki, but only digits give something away.
        if (model is PuzzleData_Futoshiki futoshiki)
            filled = 100f * Enumerable.Range(0, side * side).Count(cell => futoshiki.Shown(cell) > 0) / (side * side);
        Assert.True(filled < 75 && errors == 0, $"{filled} % are given away, {errors} % of it wrong");

        model.LeaveLastMove();
        Assert.False(model.Completed);
        var restored = Open(model.GetSave(), model.CompletedIncludingDifficulty);
        Assert.Equal(model.GetSave(), restored.GetSave());
        Assert.Equal((difficulty, false, false), (restored.Difficulty, restored.Completed, restored.Blank));

        restored.ForceCompleted();
        Assert.Equal((int)difficulty, restored.CompletedIncludingDifficulty);
        Assert.True(Open(null, restored.CompletedIncludingDifficulty).Completed);
        restored.Restart();
        Assert.False(restored.Completed);

        // After a damaged save, the puzzle starts again with the letters or cells given at its difficulty. A damaged row means that there is no puzzle.
        var fresh = Open(null, -(int)difficulty).GetSave();
        foreach (var save in new byte[][] { [], [3], [.. fresh ?? [], 0, 7] })
        {
            var mended = Open(save, -(int)difficulty);
            Assert.False(mended.Completed);
            Assert.Equal(fresh, mended.GetSave());
        }
        var broken = printed.Columns.Select(column =>
            KeyValuePair.Create<string, object?>(
                column.Key,
                column.Value switch
                {
                    byte[] bytes => bytes[..(bytes.Length / 2)],
                    string text => text[..(text.Length / 2)],
                    long number => printed.Columns.All(static column => column.Value is long) ? 0 : number,
                    var other => other,
                }
            )
        );
        Assert.Null(PuzzleKinds.Find(type)!.Read(type, 5, new ContentRow([.. broken]), null, 0));

        PuzzleData Open(byte[]? save, int completion) => PuzzleKinds.Find(type)!.Read(type, 5, new ContentRow(printed.Columns), save, completion)!;
    }

    public static TheoryData<PuzzleType> InPrint => [.. Kinds.All.Where(static kind => kind.InPrint).Select(static kind => kind.Type)];

    [Theory, MemberData(nameof(InPrint))]
    public void A_kind_has_its_sign_its_help_its_prices_and_its_shelf(PuzzleType type)
    {
        using var player = Open(type, Print(type), out _);
        var (shared, content) = (Kinds.CountsAs(type), PuzzleDataManager.instance!);
        Assert.Equal(Kinds.Of(type).Name, PuzzleDataManager.GetPuzzleName(type));
        Assert.True(player.World.Pictures.Contains(PuzzleDataManager.GetPuzzleIcon(type)));
        Assert.NotNull(HelpPages.Read(shared.ToString()));
        Assert.All(player.FindAll<HelpButton>().Select(static helper => helper.CostKey).Append("CoinRewardPuzzleCompleted"), price =>
            Assert.True(content.GetConfigInt(shared, price) > 0, price)
        );
        var shelf = Shelf.All.First(shelf => shelf.Type == shared);
        Assert.Equal(shared, PuzzleDataManager.GetPuzzleType(shelf.Code, out _));
    }

    /// <summary>There is no sound for each step, and a board without input must not keep the computer busy.</summary>
    [Theory, MemberData(nameof(InPrint))]
    public void The_arrow_keys_are_silent_and_the_board_comes_to_rest(PuzzleType type)
    {
        using var player = Open(type, Print(type), out _);
        player.StepSeconds(2);
        var heard = new List<string>();
        using var recording = new Recording(player.World, static _ => { }, (file, _) => heard.Add(file));
        foreach (var key in new[] { Key.Left, Key.Up, Key.Right, Key.Right, Key.Down, Key.Down, Key.Left })
        {
            player.Press(key);
            player.StepSeconds(0.2);
        }
        Assert.Empty(heard);
        player.StepSeconds(10);
        var changes = player.World.Changes;
        player.StepSeconds(5);
        Assert.Equal(changes, player.World.Changes);
    }

    /// <summary>Miniatures are drawn right after their puzzle was laid out.</summary>
    [Theory, MemberData(nameof(InPrint))]
    public void A_miniature_stands_at_once(PuzzleType type)
    {
        var model = Print(type);
        model.LeaveLastMove();
        PuzzleRenderer view = null!;
        using var player = new Driver(world => view = PuzzleKinds.Find(type)!.MakeMiniature(world.Show(Node.Filling("Miniatures"))));
        view.puzzleType = type;
        ((dynamic)view).PlayGame(model.ID, (dynamic)model);
        var first = Miniature(view);
        Assert.True(first.Distinct().Count() > 2);
        player.StepSeconds(3);
        Assert.Equal(first, Miniature(view));
    }

    /// <summary>For a solved puzzle, the save only has the difficulty. That determines which cells were given.</summary>
    [Theory, MemberData(nameof(InPrint))]
    public void A_solved_puzzle_keeps_in_print_what_an_easy_start_gave(PuzzleType type)
    {
        var solved = Print(type);
        solved.SetDifficultyLevel(PuzzleDifficulty.Easy);
        solved.PerformDifficultyReveal();
        solved.ForceCompleted();
        PuzzleRenderer view = null!;
        using var player = new Driver(world => view = PuzzleKinds.Find(type)!.MakeMiniature(world.Show(Node.Filling("Miniatures"))));
        view.puzzleType = type;
        Assert.Equal(Draw(solved), Draw(Read(type, null, (int)PuzzleDifficulty.Easy)));

        Color[] Draw(PuzzleData model)
        {
            ((dynamic)view).PlayGame(model.ID, (dynamic)model);
            return Miniature(view);
        }
    }

    private static Color[] Miniature(PuzzleRenderer view)
    {
        using var tile = new Texture(200, 200);
        tile.Draw(view.Node, 200 / Math.Max(view.Rect.Size.X, view.Rect.Size.Y));
        return tile.GetPixels();
    }

    /// <summary>Otherwise, the player would pay for a puzzle that can't be played.</summary>
    [Theory, MemberData(nameof(InPrint))]
    public void A_board_of_odd_shape_plays_or_is_refused(PuzzleType type)
    {
        var kind = PrintedKinds.All.First(kind => kind.Type == type);
        var printed = kind.Print(kind.Sizes[^1], PrintContext.ForOne(1)).Columns.ToDictionary();
        if (printed.GetValueOrDefault("Width") is not { } width || printed.GetValueOrDefault("Height") is not { } height)
            return;
        var cells = Convert.ToInt64(width) * Convert.ToInt64(height);
        for (var side = 1L; side <= cells; side++)
        {
            if (cells % side != 0)
                continue;
            (printed["Width"], printed["Height"]) = (side, cells / side);
            if (PuzzleKinds.Find(type)!.Read(type, 5, new ContentRow([.. printed]), null, -(int)PuzzleDifficulty.Hard) is not { } model)
                continue;
            using var player = Open(type, model, out _);
            player.StepSeconds(1);
            player.AssertNoErrors();
        }
    }

    [Theory, MemberData(nameof(InPrint))]
    public void No_step_back_takes_what_was_paid_for(PuzzleType type)
    {
        var model = Print(type);
        using var player = Open(type, model, out var screen);
        player.Press(Key.Tab);
        var helper = player
            .FindAll<HelpButton>()
            .First(static helper => helper.Kind is Transactions.Helper.SolveCell or Transactions.Helper.Help or Transactions.Helper.RevealWord);
        Buy(player, helper);
        Assert.NotEmpty(Transactions.local_transaction_list);

        var bought = model.GetSave();
        while (model.Undo())
            screen.RedoUndoDone();
        Assert.Equal(bought, model.GetSave());
        player.AssertNoErrors();
    }

    /// <summary>Plays at random, by turns on an empty board and on one that is nearly solved, then buys help and the errors, and undoes everything.</summary>
    [Theory, MemberData(nameof(InPrint))]
    public void Undo_after_help_takes_back_only_what_the_player_did(PuzzleType type)
    {
        var model = Print(type);
        var empty = model.GetSave();
        model.ForceCompleted();
        model.GetProgressForAnalytics(out var whole, out _);
        using var player = Open(type, model, out var screen);
        var game = (dynamic)screen.puzzleRenderer!;
        if (!game.CanUndo)
            return;
        var (helpMarks, stepsLeft) = (false, false);
        for (var round = 0; round < 24; round++)
        {
            var random = new Random(round);
            model = Print(type);
            if (round % 2 == 1)
                model.LeaveLastMove();
            game.PlayGame(5, (dynamic)model);
            screen.OnEntered();
            player.Press(Key.Tab);
            for (var deeds = 0; deeds < 20 && !model.CanUndo(); deeds++)
                PlayOn(player, random);
            var isHelped = false;
            // Help may solve the cell or word that is selected.
            if (random.Next(2) == 0)
                player.Press(Key.Tab);
            foreach (var helper in player.FindAll<HelpButton>().ToArray())
            {
                var before = model.GetSave();
                Buy(player, helper);
                isHelped |= !before.AsSpan().SequenceEqual(model.GetSave());
                game.HandlePopupButton_Continue(PopupController.WhichPopup.PuzzleErrors);
            }
            helpMarks |= isHelped;
            while (!model.Completed && model.Undo())
            {
                stepsLeft |= isHelped;
                screen.RedoUndoDone();
                model.GetProgressForAnalytics(out var filled, out var wrong);
                Assert.False(!model.Completed && whole > 0 && filled >= whole && wrong == 0, $"In round {round}, the full and right board isn't solved.");
            }
            model.GetProgressForAnalytics(out _, out var errors);
            Assert.True(errors == 0, $"In round {round}, an error of the player is still there.");
            Assert.False(isHelped && empty.AsSpan().SequenceEqual(model.GetSave()), $"In round {round}, the help is gone.");
        }
        // Where help only explains the next step, it changes nothing.
        Assert.True(stepsLeft || !helpMarks, "Help has emptied the steps.");
        player.AssertNoErrors();
    }

    /// <summary>What was paid for is locked, so the player couldn't mend it.</summary>
    [Theory, MemberData(nameof(InPrint))]
    public void What_was_paid_for_is_right_after_the_publisher_has_corrected_the_puzzle(PuzzleType type)
    {
        var model = Print(type);
        using var player = Open(type, model, out _);
        for (var bought = 0; bought < 4; bought++)
        {
            player.Press(Key.Tab);
            var helper = player
                .FindAll<HelpButton>()
                .First(static helper => helper.Kind is Transactions.Helper.SolveCell or Transactions.Helper.Help or Transactions.Helper.RevealWord);
            Buy(player, helper);
        }
        for (var seed = 2; seed < 6; seed++)
        {
            var corrected = Read(type, model.GetSave(), -(int)PuzzleDifficulty.Hard, seed);
            corrected.ForceCompleted();
            corrected.GetProgressForAnalytics(out _, out var errors);
            Assert.Equal(0, errors);
        }
    }

    [Theory, MemberData(nameof(InPrint))]
    public void Errors_that_were_paid_for_stay_marked_in_another_ink_and_after_a_restart_of_the_game(PuzzleType type)
    {
        // The solution of another puzzle is full of errors here.
        var other = Read(type, null, -(int)PuzzleDifficulty.Hard, 2);
        other.LeaveLastMove();
        var model = Read(type, other.GetSave(), -(int)PuzzleDifficulty.Hard);
        using var player = Open(type, model, out var screen);
        var game = (dynamic)screen.puzzleRenderer!;
        game.HandlePopupButton_Continue(PopupController.WhichPopup.PuzzleErrors);
        var marked = Marked(model);
        game.GlobalSettingsChanged(GameSaveManager.SettingsChanged.InkColor);
        Assert.Equal(marked, Marked(model));

        var reopened = Read(type, model.GetSave(), -(int)PuzzleDifficulty.Hard);
        reopened.TakeNotes(model.GetNotes());
        game.PlayGame(5, (dynamic)reopened);
        Assert.Equal(marked, Marked(reopened));

        int[] Marked(PuzzleData model)
        {
            model.ForceSave();
            screen.Tick();
            return [.. model.MarkedErrors.Order()];
        }
    }

    /// <summary>One view shows all puzzles of a kind, and a solved one has its own notice.</summary>
    [Theory, MemberData(nameof(InPrint))]
    public void A_notice_goes_with_the_board_that_it_is_about(PuzzleType type)
    {
        var next = Print(type);
        using var player = Open(type, Print(type), out var screen);
        var game = (dynamic)screen.puzzleRenderer!;
        if (game.NoErrors is not ErrorNotice notice)
            return;
        foreach (var change in new Action[] { () => game.PlayGame(5, (dynamic)next), screen.RedoUndoDone, () => game.Clicked_Restart(), Solve })
        {
            notice.Show(false);
            player.StepSeconds(0.5);
            change();
            player.StepSeconds(0.5);
            Assert.False(notice.Node.Active);
        }

        void Solve()
        {
            next.ForceCompleted();
            game.OnEntered();
        }
    }

    /// <summary>All kinds except the one that ends with a guess, and not with a full board.</summary>
    public static TheoryData<PuzzleType> Filled =>
        [.. Kinds.All.Where(static kind => kind.InPrint && kind.Type != PuzzleType.WordGuess).Select(static kind => kind.Type)];

    /// <summary>Such a save comes from another computer, or from a player who left while a helper was still at work on the last cells.</summary>
    [Theory, MemberData(nameof(Filled))]
    public void A_board_that_was_left_full_and_right_is_solved_when_it_is_opened(PuzzleType type)
    {
        var full = Print(type);
        full.ForceCompleted();
        var model = Read(type, full.GetSave(), -(int)PuzzleDifficulty.Hard);
        using var player = Open(type, model, out _);
        Assert.True(model.Completed);
    }

    /// <summary>Otherwise, a player who closes the game right after paying has neither the coins nor the help.</summary>
    [Theory, MemberData(nameof(InPrint))]
    public void What_was_paid_for_is_saved_with_the_payment(PuzzleType type)
    {
        for (var place = 0; ; place++)
        {
            var model = Print(type);
            using var player = Open(type, model, out _);
            player.Press(Key.Tab);
            if (player.FindAll<HelpButton>().ElementAtOrDefault(place) is not { } helper)
                return;
            model.SaveCompleted();
            Buy(player, helper);
            Assert.True(Transactions.local_transaction_list.Count == 0 || model.NeedsSaving, $"{helper.AnalyticsName} was paid for, and isn't saved.");
        }
    }

    /// <summary>Otherwise, it would replace what was played on another computer that comes online later.</summary>
    [Theory, MemberData(nameof(InPrint))]
    public void A_puzzle_that_was_only_looked_at_isnt_saved_as_begun(PuzzleType type)
    {
        var model = Print(type);
        model.SetDifficultyLevel(PuzzleDifficulty.Easy);
        model.SaveCompleted();
        using var player = Open(type, model, out var screen);
        screen.DoDifficultyReveal();
        screen.OnEntered();
        screen.Tick();
        Assert.False(model.NeedsSaving);
    }

    /// <summary>Difficulties differ in which cells are given, and in some kinds in the whole board.</summary>
    [Theory, MemberData(nameof(InPrint))]
    public void A_puzzle_that_is_begun_elsewhere_at_another_difficulty_goes_on_here(PuzzleType type)
    {
        const PuzzleDifficulty difficulty = PuzzleDifficulty.Medium;
        var begun = Print(type);
        begun.SetDifficultyLevel(difficulty);
        begun.PerformDifficultyReveal();
        begun.LeaveLastMove();
        var save = begun.GetSave();
        var reopened = Read(type, save, -(int)difficulty);
        reopened.TakeNotes(begun.GetNotes());
        var expected = Look(reopened);
        foreach (var here in new[] { PuzzleDifficulty.NotSpecified, PuzzleDifficulty.Easy })
        {
            var model = Print(type);
            if (here == PuzzleDifficulty.NotSpecified)
                model.MarkAsUncomplete();
            else
                model.SetDifficultyLevel(here);
            Assert.True(expected.SequenceEqual(Look(model, takesOver: true)), $"Where it stood at {here}, it looks otherwise.");
            Assert.Equal(save, model.GetSave());
            Assert.Equal((difficulty, false), (model.Difficulty, model.Completed));
            model.SetDifficultyLevel(PuzzleDifficulty.Easy);
            model.RemoteSaveChanged(null, (int)difficulty, true);
            Assert.Equal((int)difficulty, model.CompletedIncludingDifficulty);
        }

        byte[] Look(PuzzleData model, bool takesOver = false)
        {
            using var player = Open(type, model, out var screen);
            if (takesOver)
            {
                model.RemoteSaveChanged(save, -(int)difficulty, false);
                model.TakeNotes(begun.GetNotes());
                screen.Tick();
            }
            screen.OnEntered();
            return Picture(player);
        }
    }

    [Theory, MemberData(nameof(InPrint))]
    public void Another_ink_colors_all_that_it_would_color_from_the_start(PuzzleType type)
    {
        var model = Print(type);
        model.LeaveLastMove();
        var others = Look(3, 3).Zip(Look(1, 3)).Count(static bytes => Math.Abs(bytes.First - bytes.Second) > 40);
        Assert.True(others < 20, "Something keeps the old ink.");

        byte[] Look(int ink, int other)
        {
            using var player = Open(type, model, out var screen, ink: ink);
            screen.OnEntered();
            player.StepSeconds(1);
            // The window keeps its picture where nothing is repainted.
            var (width, height) = player.World.Window.Value;
            using var window = SKSurface.Create(new SKImageInfo(width, height));
            using var painter = new FramePainter(player.World);
            painter.Paint(window, width, height);
            GameSaveManager.InkColor_Index = other;
            ((dynamic)screen.puzzleRenderer!).GlobalSettingsChanged(GameSaveManager.SettingsChanged.InkColor);
            player.StepSeconds(1);
            painter.Paint(window, width, height);
            return window.PeekPixels().GetPixelSpan().ToArray();
        }
    }

    [Theory, MemberData(nameof(InPrint))]
    public void Turning_the_window_in_the_middle_of_a_puzzle_keeps_all_of_it(PuzzleType type)
    {
        (int, int) tall = (576, 768),
            wide = (1344, 768);
        var model = Print(type);
        using var player = Begin(model, tall);
        var (save, page) = (model.GetSave(), Picture(player));
        player.Resize(wide.Item1, wide.Item2);
        var desk = Picture(player);
        player.Resize(432, 768);
        player.Resize(tall.Item1, tall.Item2);
        Assert.True(page.SequenceEqual(Picture(player)), "The page is another one.");
        Assert.Equal(save, model.GetSave());

        using var other = Begin(Print(type), wide);
        Assert.True(desk.SequenceEqual(Picture(other)), "The wide desk looks otherwise than one that was opened there.");

        Driver Begin(PuzzleData model, (int, int) window)
        {
            model.LeaveLastMove();
            var player = Open(type, model, out _, window);
            player.Press(Key.Right);
            player.StepSeconds(3);
            player.AssertNoErrors();
            return player;
        }
    }

    [Fact]
    public void What_can_be_printed_and_played_is_in_print()
    {
        var ready = PrintedKinds.All.Select(static kind => kind.Type).Intersect(PuzzleKinds.Playable);
        Assert.Equal(ready.Order(), Kinds.All.Where(static kind => kind.InPrint).Select(static kind => kind.Type).Order());
    }

    private static PuzzleData Print(PuzzleType type) => Read(type, null, -(int)PuzzleDifficulty.Hard);

    private static PuzzleData Read(PuzzleType type, byte[]? save, int completion, int seed = 1)
    {
        var kind = PrintedKinds.All.First(kind => kind.Type == type);
        return PuzzleKinds.Find(type)!.Read(type, 5, new ContentRow(kind.Print(kind.Sizes[0], PrintContext.ForOne(seed)).Columns), save, completion)!;
    }

    /// <summary>Moves the cursor, draws and types.</summary>
    private static void PlayOn(Driver player, Random random)
    {
        for (var steps = random.Next(1, 8); steps > 0; steps--)
            player.Press(Key.Left + random.Next(4));
        player.Press(Key.Left + random.Next(4), Key.Shift);
        player.World.Input.KeyPressed(Key.Space);
        player.Step();
        player.Press(Key.Left + random.Next(4));
        player.World.Input.KeyReleased(Key.Space);
        player.Step();
        if (random.Next(3) == 0)
            player.Press(Key.Backspace);
        else
            player.Type("123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ"[random.Next(35)].ToString());
    }

    private static void Buy(Driver player, HelpButton helper)
    {
        // Some helpers solve the selected cell.
        for (var steps = 0; !helper.Button.Interactable && steps < 9; steps++)
            player.Press(Key.Right);
        if (!helper.Button.Interactable)
            return;
        player.Press(helper);
        player.StepSeconds(1);
        if (player.TryFind(StringTable.Get("Puzzle_helper.use")) is { } use)
            player.Press(use);
    }

    private static byte[] Picture(Driver player)
    {
        player.StepSeconds(1);
        var (width, height) = player.World.Window.Value;
        using var all = Snapshot.Take(player.World, width, height);
        using var data = all.Encode();
        return data.ToArray();
    }

    /// <summary>Opens a puzzle, with the content loaded.</summary>
    private static Driver Open(PuzzleType type, PuzzleData model, out PuzzleScreen screen, (int, int)? window = null, int ink = 1)
    {
        PuzzleScreen opened = null!;
        var player = new Driver(
            new DriverOptions
            {
                Window = window ?? new DriverOptions().Window,
                Start = world =>
                {
                    AllScenes.Register();
                    world.LoadScene("Puzzle Data");
                    PuzzleDataManager.instance!.LoadData();
                    GameSaveManager.InkColor_Index = ink;
                    opened = PuzzleKinds.Find(type)!.MakeScreen(world.Show(Node.Filling("Table")));
                    opened.puzzleRenderer!.puzzleType = type;
                    ((dynamic)opened.puzzleRenderer).PlayGame(model.ID, (dynamic)model);
                    opened.OnEntered();
                },
            }
        );
        screen = opened;
        return player;
    }
}
