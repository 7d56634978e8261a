using System.Numerics;
using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Game.Tests.Pages;
using Gridwise.Pages;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.Press.Database;
using Gridwise.Press.Kinds;
using Gridwise.Puzzles.Framework;
using Gridwise.Puzzles.PictureCross;
using Gridwise.Rules;
using Gridwise.Ui;

namespace Gridwise.Game.Tests.AppFrame;

/// <summary>Simulates players who do anything at any moment, with two fingers, mouse and keys. <see cref="Act"/> lists what they can do.
/// When they have taken their hands away, the screen must react to the next touch. In the end, their puzzle must be as they left it, even after a restart.
/// Each round is a new game with another puzzle on today's page. The same round always has the same deeds.</summary>
internal sealed class RestlessHands : IDisposable
{
    public const string Word = "restless-hands";

    private const int Deeds = 60;

    /// <summary>The number of the small Sudoku on today's page. Each round puts another puzzle in its place.</summary>
    private const int Puzzle = Places.Today * 10 + 2;

    private static readonly (int Width, int Height)[] Windows = [(768, 1024), (1344, 768), (1080, 1920), (1024, 768)];
    private static readonly Key[] Keys = [Key.Left, Key.Right, Key.Up, Key.Down, Key.Space, Key.Enter, Key.Tab, Key.Backspace, Key.Delete, Key.X, Key.O];

    private readonly Magazine magazine = new();
    private readonly List<string> diary = [];
    private readonly bool prefersFingers;

    /// <summary>Where each finger touches the screen.</summary>
    private readonly Dictionary<int, Vector2> fingers = [];

    /// <summary>An earlier state of the puzzle, which another computer may bring back.</summary>
    private byte[]? earlier;

    /// <summary>Prints the round's puzzle, and opens its page, or the puzzle itself.</summary>
    private RestlessHands(int round)
    {
        var kind = PrintedKinds.InPrint[round % PrintedKinds.InPrint.Count];
        var size = kind.Sizes.MinBy(static size => size.Side);
        object?[] row = [Puzzle, .. kind.Print(size, PrintContext.ForOne(round)).Columns.Select(static column => column.Value)];
        var content = PuzzleDataManager.instance!.Database!;
        content.Run("DELETE FROM Sudoku WHERE PuzzleID=?", Puzzle);
        content.Run($"INSERT INTO {kind.Facts.Table} VALUES ({string.Join(',', row.Select(static _ => '?'))})", row);
        content.Run("UPDATE IssuePagePuzzle SET Type=?, Size=? WHERE PuzzleID=?", (int)kind.Type, size.Class, Puzzle);
        ManageIssues.instance!.TakeIn(Magazine.Month);
        Magazine.BeginEvent();
        magazine.Open(Magazine.Month, Places.Today);
        var random = new Random(round);
        prefersFingers = random.Next(2) == 0;
        if (random.Next(2) == 0)
            OpenPuzzle();
    }

    private Driver Driver => magazine.Driver;

    private static PuzzleRenderer? Game =>
        GameState.currentState == GameState.STATE.ShowingPuzzle ? ScreenTransitions.instance!.screen_ActiveGame?.puzzleRenderer : null;

    /// <summary>The open puzzle, unless it is solved.</summary>
    private static PuzzleData? Model =>
        Game is { } game && PuzzleDataManager.instance!.GetPuzzle<PuzzleData>(game.puzzleType, game.puzzleID) is { Completed: false } model ? model : null;

    private Node Board => Driver.FindAll<CellBoard>().FirstOrDefault()?.Node ?? (Game as PictureCrossGame)?.Grid.Node ?? Game!.Node;

    /// <summary>Plays this many rounds. Returns the exit code.</summary>
    public static int Run(int rounds, int first) => Trials.Run("Round", [.. Enumerable.Range(first, rounds)], Play);

    /// <summary>Plays one round. Returns what went wrong, with the fewest deeds that still lead there, or null.</summary>
    public static string? Play(int round)
    {
        // Each deed has its own random numbers, so that it stays the same if others are left out.
        var random = new Random(round);
        int[] deeds = [.. Enumerable.Range(0, Deeds).Select(_ => random.Next())];
        if (Try(round, deeds) is not { } fault)
            return null;
        // Leave out 30 deeds at once, then 15, and so on.
        for (var part = Deeds / 2; part > 0; part /= 2)
        for (var from = 0; from < deeds.Length; )
        {
            int[] fewer = [.. deeds[..from], .. deeds.Skip(from + part)];
            if (Try(round, fewer) is { } same && same.What == fault.What)
                (deeds, fault) = (fewer, same);
            else
                from += part;
        }
        return $"{fault.What}\n  {fault.How}";
    }

    private static (string What, string How)? Try(int round, int[] deeds)
    {
        using var player = new RestlessHands(round);
        try
        {
            foreach (var deed in deeds)
            {
                var random = new Random(deed);
                player.diary.Add($"{GameState.currentState}: {player.Act(random)}");
                player.Driver.Step(random.Next(3) == 0 ? random.Next(60) : random.Next(1, 6));
                if (random.Next(15) == 0)
                    player.Rest();
            }
            player.Rest();
            player.ComeBack();
            return null;
        }
        catch (Exception fault)
        {
            return (fault.Message.Split('\n')[0], $"{string.Join("\n  ", player.diary)}\n{fault}");
        }
    }

    public void Dispose() => magazine.Dispose();

    // What the player does

    /// <summary>Does something, and describes it.</summary>
    private string Act(Random random)
    {
        var (input, finger, place) = (Driver.World.Input, random.Next(1, 3), Somewhere(random));
        var name = Driver.World.Pointers.Hit(place)?.Path ?? "nothing";
        switch (random.Next(prefersFingers ? 20 : 40))
        {
            case < 14 when fingers.TryAdd(finger, place):
                input.PointerPressed(place, id: finger);
                return $"finger {finger} touches {name}";
            case < 9:
                // It draws to a cell nearby, or turns the page.
                var far = random.Next(2) == 0 ? 200 : 1000;
                var way = new Vector2(random.Next(-far, far), random.Next(-200, 200));
                Move(finger, fingers[finger] + way);
                return $"finger {finger} moves by {way}";
            case < 14:
                Lift(finger);
                return $"finger {finger} is lifted";
            case < 16:
                GoOn();
                return "goes on to the puzzle";
            case < 20 when Model is { } open && Layers.PlayerIsFree && !fingers.ContainsKey(finger):
                return GetHelp(open, finger, random);
            case < 24:
                var (button, clicks) = (random.Next(5) == 0 ? PointerButton.Right : PointerButton.Left, random.Next(1, 3));
                for (var click = 1; click <= clicks; click++)
                    Driver.Press(place, button, click);
                return $"{clicks} x {button} on {name}";
            case < 26:
                Driver.Drag(place, Somewhere(random));
                return $"drags from {name}";
            case < 29:
                var key = Keys[random.Next(Keys.Length)];
                Driver.Press(key);
                return $"{key}";
            case 29:
                Driver.Type("E1");
                return "types E1";
            case 30:
                Driver.Press(Key.Z, Key.Control);
                return "undo";
            case 31:
                input.Wheel(place, new Vector2(0, random.Next(-3, 4)));
                return $"wheel on {name}";
            case 32:
                var (width, height) = Windows[random.Next(Windows.Length)];
                Driver.Resize(width, height);
                return $"window {width} x {height}";
            case 33 when random.Next(3) == 0:
                fingers.Clear();
                magazine.Restart(isKilled: random.Next(2) == 0);
                return "restart";
            case 34 when Model is { ID: Puzzle } model && !input.HoldsPointer:
                PlayElsewhere(model);
                return "another computer";
            case 35 when Model is not null:
                Game!._Solve(false);
                return "solves the puzzle";
            default:
                return ImpatientPlayerTests.DoSomething(Driver, random);
        }
    }

    /// <summary>A point on the board, on a control, or anywhere.</summary>
    private Vector2 Somewhere(Random random)
    {
        if (random.Next(3) > 0 && Model is not null && Layers.PlayerIsFree)
            return Inside(Board, random);
        var controls = Driver.FindAll<Selectable>().Where(control => Driver.World.Pointers.IsReachable(control.Node)).ToList();
        return controls.Count > 0 && random.Next(2) > 0 ? controls[random.Next(controls.Count)].Node.Centre : Inside(Driver.World.Root, random);
    }

    private static Vector2 Inside(Node node, Random random) =>
        node.Rect.ToCanvas(node.Rect.LocalMin + node.Rect.Size * new Vector2(random.NextSingle(), random.NextSingle()));

    private void Move(int finger, Vector2 to)
    {
        for (var step = 1; step <= 6; step++)
        {
            Driver.World.Input.PointerMoved(Vector2.Lerp(fingers[finger], to, step / 6f), finger);
            Driver.Step();
        }
        fingers[finger] = to;
    }

    private void Lift(int finger)
    {
        fingers.Remove(finger, out var place);
        Driver.World.Input.PointerReleased(place, id: finger);
        Driver.Step();
    }

    /// <summary>Another computer sends the puzzle as it was at the last call.</summary>
    private void PlayElsewhere(PuzzleData model)
    {
        var (sent, type) = (earlier, Kinds.CountsAs(Game!.puzzleType));
        earlier = model.GetSave();
        if (sent is null)
            return;
        Driver.StepSeconds(2);
        GameSaveManager.instance!.SaveGameData(type, Puzzle, sent, -(int)model.Difficulty, model.Duration, false, true, model.GetNotes());
        GameState.instance!.RemotePuzzleSaveChanged(type, Puzzle);
        Driver.StepSeconds(2);
    }

    /// <summary>Gets help while a finger draws on the board and back again. What help has placed must stay.</summary>
    private string GetHelp(PuzzleData model, int finger, Random random)
    {
        var (board, helpers) = (Board, Driver.FindAll<HelpButton>().ToList());
        if (helpers.Count == 0)
            return "finds no help";
        var (helper, from) = (helpers[random.Next(helpers.Count)], Inside(board, random));
        Driver.World.Input.PointerPressed(fingers[finger] = from, id: finger);
        Move(finger, from + board.Rect.Size * new Vector2(random.Next(-1, 2), random.Next(-1, 2)) / 6);
        var before = model.GetSave()!;
        Driver.Press(helper.Node.Centre);
        Driver.StepSeconds(0.5);
        // The first time, the game explains it.
        if (Driver.CanPress("Use it"))
            Driver.Press("Use it");
        var helped = model.GetSave()!;
        Move(finger, from);
        Lift(finger);
        var after = model.GetSave()!;
        if (before.Length == helped.Length && helped.Length == after.Length)
            for (var i = 0; i < before.Length; i++)
                Assert.True(before[i] == helped[i] || after[i] == helped[i], $"What {helper.AnalyticsName} has placed is gone");
        return $"{helper.AnalyticsName} while finger {finger} draws";
    }

    /// <summary>Presses the next button on the way to the puzzle.</summary>
    private void GoOn()
    {
        var tile = DailyPageScreen.ActivePageView?.ActivePanels.FirstOrDefault(static tile => tile.PuzzleID == Puzzle);
        // A reward may also offer to play its event, which only leads back here.
        if (Layers.AwaitAnswer && new[] { "Play for", "Hard", "Continue", "Play", "Play again" }.FirstOrDefault(Driver.CanPress) is { } answer)
            Driver.Press(answer);
        else if (GameState.currentState == GameState.STATE.ShowingHUB && Layers.PlayerIsFree)
            ScreenTransitions.instance!.ShowPage(PuzzleDataManager.instance!.GetIssueUsingDBID(Magazine.Month)!, Places.Today);
        else if (tile is not null && Driver.World.Pointers.IsReachable(tile.Node))
            Driver.Press(tile);
        else
            Driver.Press(Key.Escape);
    }

    /// <summary>Opens the puzzle, and answers whatever is in front of it.</summary>
    private void OpenPuzzle()
    {
        for (var tries = 0; Model is not { ID: Puzzle } || !Layers.PlayerIsFree; tries++)
        {
            Assert.True(tries < 15, "The puzzle can't be opened");
            GoOn();
            Driver.StepSeconds(1);
        }
        Driver.StepSeconds(2);
    }

    // What must be right

    /// <summary>Takes both hands away. Then the page or the board must react, and nothing may have been paid twice.</summary>
    private void Rest()
    {
        foreach (var finger in fingers.Keys)
            Lift(finger);
        Driver.StepSeconds(1.5);
        Driver.AssertNoErrors();
        // Only who plays a puzzle again pays again.
        var ledger = Transactions.local_transaction_list.Select(static line => new Transactions.transaction_to_process(line));
        var once = ledger.Where(static line => line.type is not (Transactions.trans_type.Replay_Puzzle or Transactions.trans_type.Used_SpeedPlay));
        Assert.Distinct(once.Select(static line => line.searchString));
        if (GameState.currentState == GameState.STATE.ShowingDailyPage && Layers.PlayerIsFree)
            foreach (var tile in Magazine.Page.ActivePanels.Where(static tile => tile.HasPuzzle))
                Assert.True(Driver.World.Pointers.IsReachable(tile.Node), "The page doesn't react");
        if (Model is not null && Layers.PlayerIsFree)
            Assert.True(BoardReacts(), "The board doesn't react");
    }

    /// <summary>Touches the board until it looks different.</summary>
    private bool BoardReacts()
    {
        var (random, before, reacts) = (new Random(1), Look(), false);
        // Most of an enlarged board is out of view.
        for (var tries = 0; tries < 300 && !reacts; tries++)
        {
            Driver.World.Input.PointerPressed(fingers[1] = Inside(Board, random), id: 1);
            Driver.StepSeconds(0.2);
            reacts = !before.SequenceEqual(Look());
            Lift(1);
        }
        return reacts;

        Color[] Look()
        {
            using var picture = new Texture(200, 200);
            picture.Draw(Board, 200 / Math.Max(Board.Rect.Width, Board.Rect.Height));
            return picture.GetPixels();
        }
    }

    /// <summary>Goes home and restarts the game. The puzzle must be as it was left.</summary>
    private void ComeBack()
    {
        OpenPuzzle();
        var left = Model!.GetSave()!;
        ImpatientPlayerTests.GoHome(Driver, "the last deed");
        magazine.Restart(isKilled: false);
        OpenPuzzle();
        Assert.True(left.SequenceEqual(Model.GetSave()!), "The puzzle isn't as it was left");
        Driver.AssertNoErrors();
    }
}
