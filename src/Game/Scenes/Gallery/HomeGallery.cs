/*
 * Registers named scenes that open the home screen in a chosen mode, with or without a played
 * history, running events and solved special issues. Register passes these choices to Add, which
 * hands SceneList a factory that builds the node tree. When the built scene starts, the Open
 * coroutine loads the data, fakes the history, enters the screen and last runs the scene's own
 * action. The steps share state through singletons such as PuzzleDataManager, GameSaveManager and
 * PuzzleEvents, so their order matters: history and events must be in place before the screen is
 * entered and the action looks for them.
 */
using System.Collections;
using Gridwise.Events.PhotoAlbum;
using Gridwise.Events.Scenes;
using Gridwise.Events.WordStack;
using Gridwise.Press.Database;
using Gridwise.Press.Events;

namespace Gridwise.Scenes.Gallery;

/// <summary>Shows the home screen in each of its states, with the issues that come with the game.</summary>
public static class HomeGallery
{
    public static void Register()
    {
        Add("Home", HUBMode.Summary);
        // With played: false, PlayForWeeks is skipped, so no puzzles are solved for this scene.
        Add("Home.First", HUBMode.Summary, played: false);
        Add("Home.Suggestions", HUBMode.Challenges);
        Add("Home.First.Suggestions", HUBMode.Challenges, played: false);
        Add("Home.Month", HUBMode.Calendar);
        Add("Home.Specials", HUBMode.Specials);
        Add("Home.Specials.Solved", HUBMode.Specials, events: true, solved: true);
        Add("Home.Solved", HUBMode.Summary, solved: true);
        Add("Home.Search", HUBMode.Calendar, _ => ManageIssues.instance!.Clicked_PuzzleType(PuzzleType.Sudoku));
        Add("Home.Day", HUBMode.Summary, home => home.monthlyCalendar.Clicked_PlayToday());
        // Needs at least one entry in ContinuePlaying. PlayForWeeks leaves some special issues
        // partly solved, so played must stay true here.
        Add("Home.Pages", HUBMode.Specials, home => home.specialIssues.Clicked_Issue(home.specialIssues.ContinuePlaying[0]));
        // First throws when nothing matches, so the loaded special issues must include a locked
        // one.
        Add("Home.Locked", HUBMode.Specials, home => home.specialIssues.Clicked_Issue(ManageIssues.instance!.SpecialIssues.First(issue => issue.Locked)));
        Add("Home.Overview", HUBMode.Summary, static home => OverviewScene.Build(PopupController.Instance!.Node).Show());
        Add("Home.Overview.Specials", HUBMode.Summary, static home =>
        {
            var overview = OverviewScene.Build(PopupController.Instance!.Node);
            overview.Show();
            overview.Show(ManageIssues.instance!.SpecialIssues.First(static issue => !issue.Locked));
        });
        Add("Home.Menu", HUBMode.Calendar, static home => home.ScreenHeader!.MorePressed());
        Add("Home.Events", HUBMode.Summary, events: true);
        Add("Home.Events.Suggestions", HUBMode.Challenges, events: true);
        // The cast holds only if the first active event collects pieces, so the order in which
        // HoldEvents gets the events started matters here.
        Add("Home.Events.Find", HUBMode.Summary, static _ => ((PieceEvent)PuzzleEvents.Instance!.ActiveEvents[0]).FindPieces(), events: true);
        Add(
            "Home.Events.Pages",
            HUBMode.Specials,
            static home => home.specialIssues.Clicked_Issue(PuzzleEvents.OpenPieces.First().Piece.PuzzleLocation!.issue!),
            events: true
        );
        Add("Home.Events.Tiles", HUBMode.Summary, static _ => WinAll(PuzzleEventType.PHRASE_WORDS_PLAYABLE).Play(), events: true);
        // Stops with nine pieces still to collect, so the album is shown unfinished. The next
        // scene collects them all.
        Add("Home.Events.Album", HUBMode.Summary, static _ => WinAll(PuzzleEventType.PHOTOALBUM, but: 9).Play(), events: true);
        Add("Home.Events.Album.Full", HUBMode.Summary, static _ => WinAll(PuzzleEventType.PHOTOALBUM).ShowingReveal(), events: true);
        Add(
            "Home.Events.Camera",
            HUBMode.Summary,
            static _ => PuzzleEvents.Instance!.Camera.Show((Photo)WinAll(PuzzleEventType.PHOTOALBUM).Pieces[0], static () => { }),
            events: true
        );
        // A foreach variable is new in each round, so every lambda keeps its own type although it
        // runs much later.
        foreach (var type in new[] { PuzzleEventType.JIGSAW, PuzzleEventType.PHOTOALBUM })
            Add($"Home.Events.Medal.{type}", HUBMode.Summary, _ => ShowMedal(type), events: true);
        foreach (var kind in PrintedEvent.All)
            Add($"Home.Events.Reward.{kind.Type}", HUBMode.Summary, _ => ShowReward(kind.Type), events: true);
        // Piles are also found in inactive parts of the tree, so take the first one that is really
        // on show.
        Add("Home.Pile", HUBMode.Specials, home =>
            home.specialIssues.Node.GetAllBelow<HUBCompletedSpecialsStack>(false).First(pile => pile.Node.ActiveInTree).Clicked()
        );
    }

    /// <summary>
    /// Only the factory is registered here, and nothing is built until it is called. The action in
    /// then is the last step of Open, so it can rely on an entered screen, but on PuzzleEvents only
    /// if events is true.
    /// </summary>
    private static void Add(string name, HUBMode mode, Action<HUBScreen>? then = null, bool played = true, bool events = false, bool solved = false) =>
        SceneList.Add(name, () =>
        {
            var scene = Node.Filling(name);
            var issues = scene.Add<ManageIssues>();
            var home = HomeScene.Build(Node.Filling("Home screen", scene), issues);
            var flow = scene.Add<ScreenTransitions>(flow => (flow.canvas, flow.screen_HUB) = (scene, home));
            if (events)
                EventsScene.Build(Node.Filling("Events", scene));
            // The home screen shows a strip with the player's level. The bar for pages isn't needed here.
            var page = Node.Filling("Page", scene);
            // The progress panel still needs a page node to be built with, so it gets one that is
            // switched off.
            page.Active = false;
            flow.playerProgressPanel = ProgressScene.Build(Node.Filling("Progress", scene), home.Sheet, page);
            HomeScene.BuildPopups(home, PopupsScene.BuildFirst(scene).Node);
            // The factory returns the tree before any data is loaded. Open needs several frames,
            // so it runs as a coroutine once the scene starts.
            scene.Add<ShowAtStart>(start => start.Show = () => start.Run(Open()));
            return scene;

            IEnumerator Open()
            {
                // This comes first because the next line already uses the PuzzleDataManager
                // instance, and all later steps read its issues.
                scene.World!.LoadScene("Puzzle Data");
                PuzzleDataManager.instance!.LoadData();
                yield return null;
                GameSaveManager.instance!.Startup_SaveSystem();
                // The history is written after the save system has started, since it goes into the
                // save data and statistics.
                if (played)
                    PlayForWeeks();
                // Also adds issues to the list, so it has to come before issues.Decide and the
                // setup of the home screen.
                if (solved)
                    SolveSpecials();
                issues.Decide();
                home.FinalizeSetup();
                // Yielding the nested coroutine makes Open wait until HoldEvents is through.
                // Without the wait, the screen would be entered while events are still being
                // started.
                if (events)
                    yield return home.Run(HoldEvents());
                // Tasks and experience are computed only now, so that they take in the faked
                // history and the events.
                GameSaveManager.tasks.BuildTasks();
                home.LinkSuggestionsToTasks(false);
                GameSaveManager.Stats.ComputeXP();
                GameState.instance!.SwitchingToHUB();
                // The mode is set before the screen is entered, so it opens in that mode instead
                // of switching to it in view.
                home.SetDefaultMode(mode, null, null);
                home.OnEntering(false);
                home.OnEntered();
                // The action gets a frame of its own after the screen has been entered.
                yield return null;
                then?.Invoke(home);
            }
        });

    /// <summary>
    /// Completes the puzzles that hide an event's pieces until only the given number is left, and
    /// returns the event. Throws if no event of that type is active.
    /// </summary>
    private static PieceEvent WinAll(PuzzleEventType type, int but = 0)
    {
        var held = (PieceEvent)PuzzleEvents.Instance!.ActiveEvents.First(held => held.Type == type);
        // Each round completes the puzzle of the first uncollected piece. With 30 pieces and but:
        // 9, that makes 21 rounds if each collects one piece. The loop relies on
        // ShowingPuzzleCompleted to mark the piece as collected, or it would meet the same piece
        // again. It also ends early when that piece has no puzzle location.
        while (held.Pieces.Count - held.PiecesCollected > but && held.Pieces.Find(static piece => !piece.Collected)?.PuzzleLocation is { } place)
            PuzzleEvents.Instance.ShowingPuzzleCompleted(place.type, place.ID);
        return held;
    }

    /// <summary>
    /// Fills the details popup from the event's own texts and image. No pieces are collected for
    /// it, so the event stays as HoldEvents left it.
    /// </summary>
    private static void ShowMedal(PuzzleEventType type)
    {
        var held = PuzzleEvents.Instance!.ActiveEvents.First(held => held.Type == type);
        var details = ProgressScene.BuildDetails(PopupController.Instance!.Node);
        details.Show(new(held.ID, type, (int)type, held.Title, held.RevealDescription, null, held.RevealImage));
        PopupController.Instance.ShowCustomPopup(details);
    }

    /// <summary>
    /// Brings the event to its end in the order of play: collect the pieces, solve the word stacks
    /// if it has any, complete it, and only then show the reward.
    /// </summary>
    private static void ShowReward(PuzzleEventType type)
    {
        var finished = WinAll(type);
        // Other kinds of event give null in the cast, so the loop runs over an empty list for
        // them.
        foreach (var stack in (finished as WordStackEvent)?.Puzzles ?? [])
        {
            // The boxes have to be revealed before words are looked for in the stack.
            while (stack.BoxesCollected < stack.BoxesToPlay)
                stack.RevealBlocks();
            // Takes the first word found until the stack is done. The index needs at least one
            // word to be left as long as the stack isn't completed.
            while (!stack.Completed)
                stack.FindWord(stack.FindWords()[0]);
        }
        finished.Complete();
        PuzzleEvents.Instance!.Updated.ShowReward(finished);
    }

    /// <summary>Starts an event of each kind.</summary>
    private static IEnumerator HoldEvents()
    {
        var today = GameSaveManager.TimeNow().Date;
        // The index gives the event IDs, counting from 1.
        foreach (var (index, kind) in PrintedEvent.All.Index())
        {
            // Use the longest fact, which fills the tray.
            var printed =
                kind.Type == PuzzleEventType.PHRASE_WORDS_PLAYABLE
                    ? Enumerable.Range(0, 100).Select(kind.Print).MaxBy(static fact => fact.Pieces)!
                    : kind.Print(0);
            // The eleven values fill the question marks by position, so a change to the columns
            // must be made in both. A row with the same key is replaced, which lets the scene be
            // opened again without a clash.
            PuzzleDataManager.instance!.Database!.Run(
                "INSERT OR REPLACE INTO Events VALUES (?, ?, ?, ?, ?, ?, ?, 0, 0, ?, 0, 'COIN.250;FH.15', ?, ?, ?)",
                index + 1,
                (int)kind.Type,
                Statistics.GetCompressedDate(today),
                Statistics.GetCompressedDate(today.AddDays(12)),
                printed.Title,
                printed.Welcome,
                printed.Instructions,
                printed.Pieces,
                printed.PuzzleData,
                printed.RevealDescription,
                printed.RevealImage
            );
        }
        PuzzleEvents.LoadFinished();
        // Two passes for each kind leave room for ticks that start nothing. Three kinds would make
        // six ticks and move the clock on by 30 seconds. The yield gives each tick its own frame.
        for (var passes = 0; passes < 2 * PrintedEvent.All.Count; passes++)
        {
            // Only one event starts at a time, so advance the clock for each.
            World.Current.Clock.Date += TimeSpan.FromSeconds(5);
            PuzzleEvents.Tick();
            yield return null;
        }
        // Let one of them end today.
        PuzzleEvents
            .Instance!.ActiveEvents[0]
            .RemotelyAdjusted(
                new RemoteAdjustData
                {
                    Published = 2,
                    Start = today,
                    Duration = 1,
                }
            );
        PuzzleEvents.Tick();
    }

    /// <summary>Solves puzzles as if the player had played for weeks: the first days of each month, and the first issue of each series.</summary>
    private static void PlayForWeeks()
    {
        var content = PuzzleDataManager.instance!;
        var today = GameSaveManager.TimeNow().Date;
        foreach (var issue in content.Issues)
        {
            // Gives each undated issue a number that picks its pattern below. The type is read
            // from the last four characters of the description, which must therefore be at least
            // that long. Series 1 with type value 4 gives 11, and 11 % 5 = 1 means wholly solved.
            var special = issue.HasDate
                ? 0
                : HUBSpecialIssueContainer.NumberOf(issue) * 7 + (int)PuzzleDataManager.GetPuzzleType(issue.Description[^4..], out _);
            for (var i = 0; i < issue.Pages.Count; i++)
            {
                var page = issue.Pages[i];
                // A dated issue has one page per day, so page i belongs to the day i days after
                // the issue's date.
                var date = issue.Date.AddDays(i);
                // The share of a page's puzzles to solve. In dated issues, today and later days
                // get none, and every fourth earlier page gets 0.7 so that the calendar isn't
                // uniformly complete. Undated issues follow one of five patterns, from untouched
                // to finished.
                var share = issue.HasDate
                    ? date > today || date == today
                        ? 0
                        : i % 4 == 3
                            ? 0.7f
                            : 1
                    : (special % 5) switch
                    {
                        0 => i == 0 ? 0.4f : 0,
                        1 => 1,
                        2 => i < 2 ? 1 : 0,
                        3 => i < 3 ? 0.9f : 0.1f,
                        _ => 0,
                    };
                // The cast rounds down: five puzzles with a share of 0.7 give 3.5, so three are
                // solved.
                var solved = (int)(page.Puzzles.Count * share);
                for (var number = 0; number < page.Puzzles.Count; number++)
                {
                    var puzzle = page.Puzzles[number];
                    if (puzzle.IsPlaceholder)
                        continue;
                    // Puzzles before the limit are completed and the one right at it is saved as
                    // begun. With three of five solved, number 3 is begun and number 4 stays
                    // untouched. Pages with nothing solved get no begun puzzle, nor do full pages,
                    // where no number reaches the limit.
                    if (number < solved)
                    {
                        content.ForceCompleted(puzzle.Type, puzzle.ID, false);
                        if (puzzle.Type != PuzzleType.NoughtsCrosses)
                            GameSaveManager.Stats.completedPuzzle(puzzle.Type, puzzle.ID, out _);
                    }
                    else if (solved > 0 && number == solved)
                        GameSaveManager.instance!.SaveGameData(puzzle.Type, puzzle.ID, [1], -(int)PuzzleDifficulty.Medium, 60, false, false);
                }
            }
        }
        // Count the completed pages, weeks and issues, too.
        content.RecomputeAllPuzzleStats();
        for (var done = 0; done < 9; done++)
            GameSaveManager.tasks.Remove(new Tasks.Task());
        foreach (var card in new[] { "HH.15", "COIN.250", "DR.15", "TOKEN.10" })
            GameSaveManager.rewards.StoreGiftcardReward(card);
        // This must be one of the cards stored just above, so change the two together.
        GameSaveManager.rewards.ActiveGiftcardReward("HH.15");
    }

    /// <summary>Solves all special issues, with as many on each shelf as there are after some years.</summary>
    private static void SolveSpecials()
    {
        var content = PuzzleDataManager.instance!;
        // FindAll returns a list of its own, so the loop can add to content.Issues without
        // disturbing the iteration, and the added issues aren't multiplied in turn.
        foreach (var issue in content.Issues.FindAll(static issue => !issue.HasDate))
        {
            foreach (var puzzle in issue.Pages.SelectMany(static page => page.Puzzles).Where(static puzzle => !puzzle.IsPlaceholder))
                content.ForceCompleted(puzzle.Type, puzzle.ID, false);
            // Makes 1 + dbID % 9 further issues. For dbID 12 the numbers run from 5 to 8, which
            // gives four with the IDs 50,012 to 80,012. These stay distinct as long as the loaded
            // IDs are below 10,000.
            for (var number = 5; number < 6 + issue.dbID % 9; number++)
            {
                var later = new Issue();
                later.Setup(issue.dbID + 10_000 * number, $"#{number}.{issue.GetDisplayTitle()}", issue.Description, 0, 1);
                // The later issues get the same page objects, so the puzzles completed above count
                // as solved in them too.
                foreach (var page in issue.Pages)
                    later.Add(page);
                content.Issues.Add(later);
            }
        }
    }
}
