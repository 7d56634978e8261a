using System.Diagnostics;
using System.Numerics;
using Gridwise.Adverts;
using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Events;
using Gridwise.Events.PhotoAlbum;
using Gridwise.Hub;
using Gridwise.Pages;
using Gridwise.Platform;
using Gridwise.Player.Content;
using Gridwise.Player.PlayerServices;
using Gridwise.Player.Save;
using Gridwise.PlayerServices;
using Gridwise.Press.Economy;
using Gridwise.Puzzles.Framework;
using Gridwise.Rules;
using Gridwise.Scenes;
using Gridwise.Ui;
using Gridwise.Ui.Popups;

namespace Gridwise.Year;

/// <summary>Plays the whole game for many days. Boards are filled in automatically; everything else is clicked as a player would.</summary>
internal sealed class Reader : IDisposable
{
    /// <summary>Frames are long to save time, since nobody is watching.</summary>
    private const double FrameTime = 0.1;

    /// <summary>A video pays twenty times as many coins as tokens.</summary>
    private const int CoinsForAToken = 20;

    /// <summary>The buttons that lead on, in order of preference.</summary>
    private static readonly string[] ways = ["Collect", "Continue", "Start", "Let's go", "Stop Tutorial", "All right", "Not now", "Decline"];

    /// <summary>The same for households that watch videos.</summary>
    private static readonly string[] showyWays = ["Watch video for 2x reward", .. ways];

    /// <summary>How many seconds of game time to wait for news from the server, which may be out of reach. It takes the game about fifteen to ask for them.</summary>
    private const int LongestWait = 60;

    private readonly PendingRequests requests = PendingRequests.Current;
    private readonly Habit habit;
    private readonly Diary diary;
    private readonly Driver driver;
    private bool isOpen = true;
    private int solved;

    /// <param name="server">The address of the magazine's server, if the household has an account there.</param>
    public Reader(Habit habit, Diary diary, string folder, string? server, DateTime first)
    {
        (this.habit, this.diary) = (habit, diary);
        driver = new Driver(
            new DriverOptions
            {
                DataFolder = folder,
                Date = first,
                Start = world =>
                {
                    if (server is not null)
                        Firebase_App.Address = server;
                    AllScenes.Register();
                    world.LoadScene("Game");
                },
            }
        );
    }

    public string Folder => driver.Folder;

    private static GameState.STATE Screen => GameState.currentState;

    private static PuzzleDataManager Content => PuzzleDataManager.instance!;

    public void Dispose() => driver.Dispose();

    /// <summary>Starts the game, or sets its clock if it is still open from the day before.</summary>
    public void Wake(DateTime day)
    {
        if (isOpen)
        {
            if (driver.World.Clock.Date >= day)
                return;
            driver.World.Clock.Date = day;
            // The game soon notices the new day, and offers its reward.
            Go(7);
            return;
        }
        var watch = Stopwatch.StartNew();
        driver.Begin(day);
        isOpen = true;
        var frames = WaitFor(
            static () => !World.Current.Input.IsClosed && (LoadGridwise.GamePlaying || Layers.Top?.Place is PopupController),
            "the first click"
        );
        diary.Started(day, frames * FrameTime, watch.Elapsed);
    }

    public void Close()
    {
        if (!isOpen)
            return;
        driver.World.Enter();
        var nextMonth = driver.World.Clock.Date.AddMonths(1);
        // The press finishes the next month during any real evening, but a simulated one may last less than a second.
        WaitFor(
            () =>
            {
                if (Content.GetIssueUsingDBID(nextMonth.Year * 100 + nextMonth.Month) is not null)
                    return true;
                GoHome();
                return false;
            },
            "the next month"
        );
        driver.Close();
        isOpen = false;
    }

    /// <summary>Plays one day. Returns true after a visit to the publisher's page, which the publisher pays for.</summary>
    public bool Read(DateTime day)
    {
        driver.World.Enter();
        if (habit.Adverts)
            BrokenAdverts.Publish(Path.Combine(Folder, "feed"), day);
        GoHome();
        if (GameSaveManager.Stats.DaysSince_LastDailyReward() != 0)
            diary.Faults.Add($"The morning of {day:d} brought no reward");
        WaitFor(
            () =>
            {
                Settle();
                return ManageIssues.instance!.FindToday(out _, out _);
            },
            "today's page"
        );
        ManageIssues.instance!.FindToday(out var issue, out var index);
        var page = issue!.Pages[index];
        diary.SawPage(day, page);
        if (habit.Events)
        {
            PlayEvents();
            foreach (var held in PuzzleEvents.Instance!.ActiveEvents.OfType<PieceEvent>())
                diary.SawEvent(held, day);
        }
        var visited = habit.Server && TakeOffers(day.DayOfWeek == DayOfWeek.Saturday);
        if (habit.Shows)
            FillPurse();
        SolvePage(issue, index, habit.PuzzlesADay);
        driver.AssertNoErrors();
        return visited;
    }

    /// <summary>Waits half a minute at home, so that the game receives what was done on other computers. Returns what is wrong then, or null.</summary>
    public string? Check(Books books)
    {
        driver.World.Enter();
        GoHome();
        Go(30);
        books.Copy();
        var lost = diary.Solved.Where(static puzzle => !Content.IsPuzzleAwarded2(puzzle.Type, puzzle.ID)).ToList();
        return lost.Count > 0 ? $"{lost.Count} puzzles aren't solved any more, such as {lost[0]}" : books.FindFault();
    }

    /// <summary>Reads the letters, answers the surveys in the currency panel and opens its offers.
    /// Returns true after a visit to the publisher's page.</summary>
    private bool TakeOffers(bool isSaturday)
    {
        for (var seconds = 0; !TapjoyAssistant.Instance!.Offers.Any() && seconds < LongestWait; seconds++)
        {
            Go(1);
            // The reply takes real time, and the game's time must not pass meanwhile.
            requests.Await(Household.Patience);
        }
        ScreenTransitions.instance!.notices!.Show();
        Go(1);
        Settle();
        foreach (var currency in (string[])["coin", "token"])
        {
            for (OpenPurse(currency); Press("Answer a survey"); OpenPurse(currency))
                Settle();
            if (isSaturday)
                Press("See an offer");
            driver.Press(Key.Escape);
            Go(1);
        }
        return driver.World.Browser.LastPage.StartsWith(Publisher.Page, StringComparison.Ordinal);
    }

    /// <summary>Watches videos for whichever currency is scarcer, as long as one is offered.</summary>
    private void FillPurse()
    {
        for (var shows = 0; shows < 100; shows++)
        {
            var currency = GameSaveManager.Coins < GameSaveManager.Tokens * CoinsForAToken ? "coin" : "token";
            OpenPurse(currency);
            var offered = Press("Watch a video");
            Watch();
            driver.Press(Key.Escape);
            Go(1);
            if (!offered)
                return;
        }
    }

    private void OpenPurse(string currency)
    {
        // The panel opens at the page that was last open, so a second click selects the right one.
        for (var presses = 0; presses < 2; presses++)
        {
            // A message about a payment may still appear.
            WaitFor(
                () =>
                {
                    if (CanPress(driver.Find(currency)))
                        return true;
                    Settle();
                    return false;
                },
                "the purse"
            );
            driver.Press(currency);
            Go(1);
        }
    }

    /// <summary>Watches a video to its end, if one has begun.</summary>
    private void Watch()
    {
        if (!VelmoraRewardedVideo.Instance!.IsPlaying)
            return;
        WaitFor(static () => !VelmoraRewardedVideo.Instance!.IsPlaying, "the end of a show");
        diary.Shows++;
        Go(1);
    }

    private void PlayEvents()
    {
        for (var pieces = 0; pieces < 6; pieces++)
        {
            if (
                PuzzleEvents
                    .Instance!.ActiveEvents.OfType<PieceEvent>()
                    .SelectMany(static held => held.Pieces)
                    .FirstOrDefault(static piece => !piece.Collected && piece.PuzzleLocation is not null)
                is not { } piece
            )
                return;
            var place = piece.PuzzleLocation!;
            OpenPage(place.issue!, place.page);
            if (!Solve(place.type, place.ID))
                return;
            GoHome();
        }
    }

    private void SolvePage(Issue issue, int index, int most)
    {
        OpenPage(issue, index);
        foreach (var puzzle in issue.Pages[index].Puzzles.Where(static puzzle => puzzle.Type >= PuzzleType.Codeword).ToList())
        {
            if (most <= 0)
                return;
            if (Content.IsPuzzleAwarded2(puzzle.Type, puzzle.ID))
                continue;
            if (Screen != GameState.STATE.ShowingDailyPage)
                OpenPage(issue, index);
            if (!Solve(puzzle.Type, puzzle.ID))
                return;
            most--;
        }
    }

    private void OpenPage(Issue issue, int index)
    {
        if (Screen != GameState.STATE.ShowingHUB)
            GoHome();
        ScreenTransitions.instance!.HideHUBSelectPage(issue, index, issue.Pages[index]);
        WaitFor(
            static () => Screen == GameState.STATE.ShowingDailyPage && DailyPageScreen.instance is { totallyVisible: true, IsHOTPActive: false },
            "the page"
        );
        Go(0.5);
    }

    /// <summary>Returns false if there aren't enough tokens.</summary>
    private bool Solve(PuzzleType type, int id)
    {
        Settle();
        var tile = driver.FindAll<Puzzle_Panel>().FirstOrDefault(tile => tile.PuzzleType == type && tile.PuzzleID == id)
            ?? throw new InvalidOperationException($"{type} {id} is on no tile.");
        WaitFor(
            () =>
            {
                Settle();
                return !driver.World.Input.IsClosed && driver.World.Pointers.IsReachable(tile.Node);
            },
            $"the tile of {type} to press"
        );
        driver.Press(tile);
        Go(1);
        if (!Pay(type))
            return false;
        // One puzzle in four starts at easy and two at medium, as long as there are coins.
        Press(
            (solved % 4) switch
            {
                0 => "Easy",
                1 or 2 => "Medium",
                _ => "Hard",
            }
        );
        Press("Hard");
        WaitFor(static () => Screen == GameState.STATE.ShowingPuzzle && !World.Current.Input.IsClosed, $"the game of {type}");
        if (solved % 2 == 0)
            AskForHelp();
        // The game returns to the page by itself if the puzzle was solved on another computer.
        if (ScreenTransitions.instance!.screen_ActiveGame is { } game)
        {
            Content.GetPuzzle(type, id)!.ForceCompleted();
            game.RedoUndoDone();
        }
        solved++;
        diary.Solved.Add((type, id));
        WaitFor(
            () =>
            {
                Settle();
                return Screen is GameState.STATE.ShowingDailyPage or GameState.STATE.ShowingHUB;
            },
            $"the reward for {type} and the way back"
        );
        Go(0.5);
        return true;
    }

    /// <summary>Watches shows if this reader does, and pays. Returns false if there aren't enough tokens.</summary>
    private bool Pay(PuzzleType type)
    {
        if (habit.Shows)
        {
            Press("Watch a video to play");
            Watch();
            Press("Watch a video");
            Watch();
        }
        if (driver.TryFind("Get tokens") is not null)
        {
            diary.Refused++;
            if (!habit.Shows)
                diary.Faults.Add($"On {driver.World.Clock.Date:d} only a show could have paid for {type}");
            driver.Press(Key.Escape);
            Go(1);
            return false;
        }
        Press("Play for");
        return true;
    }

    /// <summary>Uses a helper, or several if there are plenty of coins.</summary>
    private void AskForHelp()
    {
        for (var asked = 0; asked == 0 || asked < 4 && GameSaveManager.Coins > PriceList.PlentyOfCoins; asked++)
        {
            Go(1);
            if (
                driver
                    .FindAll<HelpButton>()
                    .FirstOrDefault(helper => helper.Node.Get<Button>() is { Interactable: true } button && driver.World.Pointers.IsReachable(button.Node))
                is not { } help
            )
                return;
            driver.Press(help);
            Go(1);
            Press("Use it");
            Settle();
        }
    }

    /// <summary>Clicks a button if it is visible and enabled.</summary>
    private bool Press(string words)
    {
        if (driver.TryFind(words) is not { } found || !CanPress(found))
            return false;
        driver.Press(found);
        Go(1);
        return true;
    }

    private void GoHome()
    {
        WaitFor(
            () =>
            {
                Settle();
                if (Screen == GameState.STATE.ShowingHUB)
                    return true;
                if (
                    Screen == GameState.STATE.ShowingDailyPage
                    && !driver.World.Input.IsClosed
                    && driver.TryFind("home") is { } home
                    && driver.World.Pointers.IsReachable(home)
                )
                    driver.Press(home);
                return false;
            },
            "the home screen"
        );
        // One message may follow another.
        do Go(1.5);
        while (Settle());
    }

    /// <summary>Answers every message on the screen. Returns false if there was none.</summary>
    private bool Settle()
    {
        for (var presses = 0; presses < 30; presses++)
        {
            if (AdWrapper.Instance is { IsShowingInterstitial: true })
                CloseAdvert();
            if (habit.Server && SurveySheet.instance is { Node.ActiveInTree: true } survey)
                Answer(survey);
            if (driver.FindAll<TakePhoto>().Any())
                TakePicture();
            else if (EventScreen.Open is not null)
                driver.Press(Key.Escape);
            if (driver.World.Input.IsClosed || FindWay() is not { } way)
            {
                if (ScreenTransitions.instance?.notices?.IsVisible() != true)
                    return presses > 0;
                // The letters have been read.
                driver.Press(Key.Escape);
                Go(1);
                continue;
            }
            driver.Press(way);
            Go(0.6);
            Watch();
        }
        return true;
    }

    /// <summary>Finds the next button to click, in a single pass over all visible texts, since this runs most often.
    /// Skips suggestions to continue a puzzle, which lead elsewhere.</summary>
    private Node? FindWay()
    {
        var words = habit.Shows ? showyWays : ways;
        return driver
            .World.Root.GetAllBelow<IShowsText>(inactiveToo: false)
            .Select(text => (Turn: Array.IndexOf(words, text.ShownText), ((Component)text).Node))
            .Where(static found => found.Turn >= 0)
            .OrderBy(static found => found.Turn)
            .Select(static found => found.Node)
            .FirstOrDefault(node => Driver.Shows(node) && CanPress(node) && node.GetAbove<HUBSuggestion>() is null);
    }

    private void Answer(SurveySheet survey)
    {
        while (survey.Question is { } question)
        {
            if (question.Answers.Count > 0)
                driver.Press(question.Answers[0]);
            else
            {
                driver.Type("Tea");
                driver.Press(survey.IsLast ? "Send my answers" : "Next");
            }
            Go(1);
        }
    }

    /// <summary>Lets every third advert run to its end, as if the player had left the computer.</summary>
    private void CloseAdvert()
    {
        diary.Shows++;
        if (diary.Shows % 3 > 0)
            driver.Press(Key.Escape);
        WaitFor(static () => !AdWrapper.Instance!.IsShowingInterstitial, "the end of an advert");
        Go(1);
    }

    /// <summary>One click takes the photograph, and another closes it.</summary>
    private void TakePicture()
    {
        for (var presses = 0; presses < 2; presses++)
        {
            driver.Press(new Vector2(100, 100));
            Go(4);
        }
    }

    private bool CanPress(Node node) =>
        (node.Get<Button>() ?? node.GetAbove<Button>()) is { Interactable: true } button && driver.World.Pointers.IsReachable(button.Node);

    private void Go(double seconds)
    {
        for (var gone = 0.0; gone < seconds; gone += FrameTime)
            driver.World.Frame(FrameTime);
    }

    /// <summary>Returns how many frames it took.</summary>
    private int WaitFor(Func<bool> condition, string what)
    {
        var (waited, frames) = (Stopwatch.StartNew(), 0);
        for (; !condition(); frames++)
        {
            if (frames > 600)
            {
                if (waited.Elapsed > Household.Patience)
                    throw new TimeoutException(
                        $"{habit.Name}, {driver.World.Clock.Date:d MMMM yyyy}: waited in vain for {what}, at {Screen}: "
                            + $"{string.Join(" | ", driver.Words.Take(30))}\n"
                            + $"{string.Join('\n', File.ReadLines(Path.Combine(driver.Folder, "gridwise.log")).TakeLast(12))}"
                    );
                Thread.Sleep(5);
            }
            driver.World.Frame(FrameTime);
        }
        return frames;
    }
}
