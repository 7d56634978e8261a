using System.Numerics;
using Gridwise.Adverts;
using Gridwise.AppFrame;
using Gridwise.Content;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Events;
using Gridwise.Events.PhotoAlbum;
using Gridwise.Games.Framework;
using Gridwise.Pages;
using Gridwise.Rules;
using Gridwise.Save;
using Gridwise.Scenes;

namespace Gridwise.Year;

/// <summary>Reads the magazine for many days in the whole game. Boards solve themselves; all else is pressed as a player does.</summary>
internal sealed class Reader : IDisposable
{
    /// <summary>Long frames: nobody watches.</summary>
    private const double FrameTime = 0.1;

    /// <summary>A show brings twenty times as many coins as tokens.</summary>
    private const int CoinsForAToken = 20;

    /// <summary>What is pressed to get on, in this order.</summary>
    private static readonly string[] ways = ["Collect", "Continue", "Let's find them", "Start", "Let's go", "Stop Tutorial", "All right", "Not now", "Decline"];

    /// <summary>The same for those who like shows.</summary>
    private static readonly string[] showyWays = ["The same again", .. ways];

    private readonly Habit habit;
    private readonly Driver driver;

    public Reader(Habit habit, DateTime first)
    {
        this.habit = habit;
        Diary = new Diary(habit.SundaysOnly ? 11 * 7 : 7);
        driver = new Driver(new DriverOptions
        {
            Date = first,
            Start = static world =>
            {
                AllScenes.Register();
                world.LoadScene("Game");
            },
        });
    }

    public Diary Diary { get; }

    private static GameState.STATE Screen => GameState.currentState;

    private static PuzzleDataManager Content => PuzzleDataManager.instance!;

    public void Dispose() => driver.Dispose();

    /// <summary>Closes the magazine every evening of a Sunday, and reads on until the days are over.</summary>
    public void Read(DateTime first, int days)
    {
        for (var day = first; day < first.AddDays(days); day = day.AddDays(1))
        {
            ReadDay(day);
            if (day.DayOfWeek != DayOfWeek.Sunday) continue;
            driver.Close();
            driver.Begin(day.AddHours(12));
        }
    }

    private void ReadDay(DateTime day)
    {
        if (habit.SundaysOnly && day.DayOfWeek != DayOfWeek.Sunday) return;
        if (habit.Adverts) BrokenAdverts.Publish(Path.Combine(driver.Folder, "feed"), day);
        if (driver.World.Clock.Date < day)
        {
            driver.World.Clock.Date = day;
            // It is noticed soon, and brings a reward.
            Go(7);
        }
        GoHome();
        if (GameSaveManager.Stats.DaysSince_LastDailyReward() != 0) Diary.Faults.Add($"The morning of {day:d} brought no reward");
        WaitFor(() =>
        {
            Settle();
            return ManageIssues.instance!.FindToday(out _, out _);
        }, "today's page");
        ManageIssues.instance!.FindToday(out var issue, out var index);
        var page = issue!.Pages[index];
        Diary.SawPage(day, page);
        if (habit.Events)
        {
            PlayEvents();
            foreach (var held in PuzzleEvents.Instance!.ActiveEvents.OfType<PieceEvent>()) Diary.SawEvent(held, day);
        }
        if (habit.Shows) FillPurse();
        SolvePage(issue, index, habit.PuzzlesADay);
        driver.AssertNoErrors();
        Diary.EndDay(day);
    }

    /// <summary>Sees a show for whatever is scarcer, as long as one is offered.</summary>
    private void FillPurse()
    {
        for (var shows = 0; shows < 100; shows++)
        {
            var currency = GameSaveManager.Coins < GameSaveManager.Tokens * CoinsForAToken ? "coin" : "token";
            driver.Press(currency);
            Go(1);
            // A closed purse opens where it was left.
            driver.Press(currency);
            Go(1);
            var offered = driver.TryFind("Watch a show") is not null;
            Press("Watch a show");
            Watch();
            driver.Press(Key.Escape);
            Go(1);
            if (!offered) return;
        }
    }

    /// <summary>Sees a show to its end, if one has begun.</summary>
    private void Watch()
    {
        if (!VelmoraRewardedVideo.Instance!.IsPlaying) return;
        WaitFor(static () => !VelmoraRewardedVideo.Instance!.IsPlaying, "the end of a show");
        Diary.Shows++;
        Go(1);
    }

    private void PlayEvents()
    {
        for (var pieces = 0; pieces < 6; pieces++)
        {
            if (PuzzleEvents.Instance!.ActiveEvents.OfType<PieceEvent>().SelectMany(static held => held.Pieces).FirstOrDefault(static piece => !piece.Collected && piece.PuzzleLocation is not null) is not { } piece) return;
            var place = piece.PuzzleLocation!;
            OpenPage(place.issue!, place.page);
            if (!Solve(place.type, place.ID)) return;
            GoHome();
        }
    }

    private void SolvePage(Issue issue, int index, int most)
    {
        OpenPage(issue, index);
        foreach (var puzzle in issue.Pages[index].Puzzles.Where(static puzzle => puzzle.Type >= PuzzleType.Codeword).ToList())
        {
            if (most <= 0) return;
            if (Content.IsPuzzleAwarded2(puzzle.Type, puzzle.ID)) continue;
            if (Screen != GameState.STATE.ShowingDailyPage) OpenPage(issue, index);
            if (!Solve(puzzle.Type, puzzle.ID)) return;
            most--;
        }
    }

    private void OpenPage(Issue issue, int index)
    {
        if (Screen != GameState.STATE.ShowingHUB) GoHome();
        ScreenTransitions.instance!.HideHUBSelectPage(issue, index, issue.Pages[index]);
        WaitFor(static () => Screen == GameState.STATE.ShowingDailyPage && DailyPageScreen.instance is { totallyVisible: true, IsHOTPActive: false }, "the page");
        Go(0.5);
    }

    /// <summary>False when there are no tokens left for it.</summary>
    private bool Solve(PuzzleType type, int id)
    {
        Settle();
        var tile = driver.FindAll<Puzzle_Panel>().FirstOrDefault(tile => tile.PuzzleType == type && tile.PuzzleID == id) ?? throw new InvalidOperationException($"{type} {id} is on no tile.");
        WaitFor(() =>
        {
            Settle();
            return !driver.World.Input.IsClosed && driver.World.Pointers.IsReachable(tile.Node);
        }, $"the tile of {type} to press");
        driver.Press(tile);
        Go(1);
        if (habit.Shows)
        {
            Press("Watch a show to play");
            Watch();
            Press("Watch a show");
            Watch();
        }
        if (driver.TryFind("Get tokens") is not null)
        {
            Diary.Refused++;
            if (!habit.Shows) Diary.Faults.Add($"On {driver.World.Clock.Date:d} only a show could have paid for {type}");
            driver.Press("Not now");
            Go(1);
            return false;
        }
        Press("Play for");
        // One in four begins at Easy, two at Medium, as long as there are coins.
        Press((Diary.Solved % 4) switch { 0 => "Easy", 1 or 2 => "Medium", _ => "Hard" });
        Press("Hard");
        WaitFor(static () => Screen == GameState.STATE.ShowingPuzzle && !World.Current.Input.IsClosed, $"the game of {type}");
        if (Diary.Solved % 2 == 0) AskForHelp();
        Content.GetPuzzle(type, id)!.ForceCompleted();
        ScreenTransitions.instance!.screen_ActiveGame!.RedoUndoDone();
        WaitFor(static () => Screen == GameState.STATE.ShowingPuzzleComplete, $"the reward for {type}");
        Diary.Solved++;
        WaitFor(() =>
        {
            Settle();
            return Screen is GameState.STATE.ShowingDailyPage or GameState.STATE.ShowingHUB;
        }, $"the way back from {type}");
        Go(0.5);
        return true;
    }

    private void AskForHelp()
    {
        Go(1);
        if (driver.FindAll<HelpButton>().FirstOrDefault(helper => helper.Node.Get<Button>() is { Interactable: true } button && driver.World.Pointers.IsReachable(button.Node)) is not { } help) return;
        driver.Press(help);
        Go(1);
        Press("Use it");
        Settle();
    }

    /// <summary>Presses a button if it is there and open.</summary>
    private void Press(string words)
    {
        if (driver.TryFind(words) is not { } found || !CanPress(found)) return;
        driver.Press(found);
        Go(1);
    }

    private void GoHome()
    {
        WaitFor(() =>
        {
            Settle();
            if (Screen == GameState.STATE.ShowingHUB) return true;
            if (Screen == GameState.STATE.ShowingDailyPage && !driver.World.Input.IsClosed && driver.TryFind("home") is { } home && driver.World.Pointers.IsReachable(home)) driver.Press(home);
            return false;
        }, "the home screen");
        // One thing to tell may follow another.
        do Go(1.5);
        while (Settle());
    }

    /// <summary>Answers whatever the magazine asks or gives; false when there was nothing.</summary>
    private bool Settle()
    {
        for (var presses = 0; presses < 30; presses++)
        {
            if (AdWrapper.Instance is { IsShowingInterstitial: true }) CloseAdvert();
            if (driver.FindAll<TakePhoto>().Any()) TakePicture();
            else if (EventScreen.Open is not null) driver.Press(Key.Escape);
            if (driver.World.Input.IsClosed || (habit.Shows ? showyWays : ways).Select(driver.TryFind).FirstOrDefault(found => found is not null && CanPress(found)) is not { } way) return presses > 0;
            driver.Press(way);
            Go(0.6);
            Watch();
        }
        return true;
    }

    /// <summary>Some go away from the computer, and it ends by itself.</summary>
    private void CloseAdvert()
    {
        Diary.Shows++;
        if (Diary.Shows % 3 > 0) driver.Press(Key.Escape);
        WaitFor(static () => !AdWrapper.Instance!.IsShowingInterstitial, "the end of an advert");
        Go(1);
    }

    /// <summary>One press takes the photograph, and another puts it away.</summary>
    private void TakePicture()
    {
        for (var presses = 0; presses < 2; presses++)
        {
            driver.Press(new Vector2(100, 100));
            Go(4);
        }
    }

    private bool CanPress(Node node) => (node.Get<Button>() ?? node.GetAbove<Button>()) is { Interactable: true } button && driver.World.Pointers.IsReachable(button.Node);

    private void Go(double seconds)
    {
        for (var gone = 0.0; gone < seconds; gone += FrameTime) driver.World.Frame(FrameTime);
    }

    private void WaitFor(Func<bool> condition, string what)
    {
        var waited = System.Diagnostics.Stopwatch.StartNew();
        for (var frames = 0; !condition(); frames++)
        {
            if (frames > 600)
            {
                if (waited.Elapsed.TotalSeconds > 60) throw new TimeoutException($"{habit.Name}, {driver.World.Clock.Date:d MMMM yyyy}: waited in vain for {what}, at {Screen}: {string.Join(" | ", driver.Words.Take(30))}\n{string.Join('\n', File.ReadLines(Path.Combine(driver.Folder, "gridwise.log")).TakeLast(12))}");
                Thread.Sleep(5);
            }
            driver.World.Frame(FrameTime);
        }
    }
}
