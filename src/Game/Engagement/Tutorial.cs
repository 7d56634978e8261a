using System.Numerics;

namespace Gridwise.Engagement;

/// <summary>The guided first run: words at the foot of the first pages until five puzzles are solved, then a tour of the home screen. The screens tell it what happens; whoever has solved more than ten puzzles never sees it.</summary>
public sealed partial class Tutorial : Component
{
    private const string DailyPageShown = "TUTORIAL21_DAILYPAGE", HUBShown = "TUTORIAL21_HUB";
    /// <summary>Tells where the puzzles are, which depends on the sheet in view.</summary>
    private const string Welcome = "welcome";

    private const int Experienced = 11, PuzzlesToUnlock = 5;
    private const float TypeTime = 1.5f, HelpersDelay = 1.5f;

    /// <summary>Enough to read why home is closed, and to press the button below it: what lies there next is a puzzle.</summary>
    private const float TimeToChoose = 8;

    private static readonly LiveComponent<Tutorial> Live = new();

    private int dp_PuzzlesinProgress, dp_PuzzlesCompleted;
    private bool returningFromAPuzzle;
    private string saidOnPage = "";

    // Set by the scene.
    public ToolTipPopup dp_ToolTip { get; set; } = null!;
    public Tween db_CompletePuzzlesPopup { get; set; } = null!;

    /// <summary>Points at the helpers of a game, and lets presses through.</summary>
    public ToolTipPopup helpers_ToolTip { get; set; } = null!;

    public static Tutorial? Instance => Live.Value;

    public ActiveTutorial Active { get; private set; }

    /// <summary>Without a tutorial, both count as shown.</summary>
    public static bool shownDPTutorial => Instance?.dailyPageShown ?? true;

    public static bool shownHUBTutorial => Instance?.hubShown ?? true;

    private bool dailyPageShown = true, hubShown = true;

    public static bool IsActive => Instance is { Active: not ActiveTutorial.Inactive };

    private static DailyPageScreen? Page => DailyPageScreen.instance;

    private static int Completed => GameSaveManager.Stats.PuzzlesCompleted;

    protected override void OnCreated()
    {
        Live.Value = this;
        db_CompletePuzzlesPopup.Node.Active = false;
    }

    public static bool IsDailyPageTutorialActive() => Instance is { Active: ActiveTutorial.DailyPage };

    public static bool IsHUBTutorialActive() => Instance is { Active: > ActiveTutorial.DailyPage };

    /// <summary>The tour of home waits for the player, and nothing lies over it.</summary>
    public static bool IsTourInFront => IsHUBTutorialActive() && Layers.Top?.Place == Instance!.hub_ToolTip;

    /// <summary>Reads what the player has seen.</summary>
    public static void Configure()
    {
        if (Instance is not { } tutorial) return;
        tutorial.Active = ActiveTutorial.Inactive;
        tutorial.hubShown = GameSaveManager.HasShownMessage(HUBShown);
        tutorial.dailyPageShown = tutorial.hubShown || GameSaveManager.HasShownMessage(DailyPageShown);
        // Without any pages there is nothing to show, only to say why.
        if (Completed >= Experienced || !Settings.Game_Tutorial.Value || PuzzleDataManager.instance?.Database is null) tutorial.hubShown = tutorial.dailyPageShown = true;
    }

    /// <summary>Another computer's save has come in: whoever knows the game from there is no longer led around here.</summary>
    public static void SaveHasCome()
    {
        if (Instance is not { hubShown: false } tutorial || Completed < Experienced && !GameSaveManager.HasShownMessage(HUBShown)) return;
        tutorial.StopTutorial();
        tutorial.hubShown = tutorial.dailyPageShown = true;
    }

    /// <summary>The first page opens for somebody new.</summary>
    public static void StartDailyPage(bool force)
    {
        if (Instance is not { } tutorial || !force && tutorial.dailyPageShown || !Settings.Game_Tutorial.Value) return;
        tutorial.dailyPageShown = false;
        tutorial.Active = ActiveTutorial.DailyPage;
        Page?.DisablePageSwiping();
        Analytics.Record_TutorialStart();
    }

    public static void Entering_DailyPage(bool returningFromPuzzle)
    {
        if (Instance is not { Active: ActiveTutorial.DailyPage } tutorial) return;
        tutorial.returningFromAPuzzle = returningFromPuzzle;
        Footer.instance?.ShowTutorial(true);
    }

    /// <summary>The page is in view; true when there is something to say.</summary>
    public static bool Entered_DailyPage() => Instance is { Active: ActiveTutorial.DailyPage } tutorial && tutorial.Comment();

    public static void Exiting_DailyPage()
    {
        if (IsDailyPageTutorialActive()) Instance!.dp_ToolTip.Hide();
    }

    public static void Changed_DailyPage()
    {
        if (Instance is { Active: ActiveTutorial.DailyPage, dp_PuzzlesCompleted: >= PuzzlesToUnlock } tutorial) tutorial.DisableDPTutorial();
    }

    public static void ShowingSnippet()
    {
        if (Instance is not { Active: ActiveTutorial.DailyPage } tutorial) return;
        tutorial.dp_ToolTip.Hide();
        if (tutorial.PuzzlesTouched > PuzzlesToUnlock) tutorial.DisableDPTutorial();
    }

    public static void ShowingDPForPuzzleCompleted() => Say("completed", false, 0.1f);

    /// <summary>What is said below the first rewards; nothing later on.</summary>
    public static string PuzzleCompleted() => IsDailyPageTutorialActive() ? StringTable.Get($"tutorial_reward.{(Completed == 0 ? 3 : Math.Min(Completed, PuzzlesToUnlock))}") : "";

    public static void UnlockingPuzzle(PuzzleType type)
    {
        if (Instance is not { Active: ActiveTutorial.DailyPage } tutorial) return;
        tutorial.dp_ToolTip.Hide();
        if (tutorial.PuzzlesTouched > PuzzlesToUnlock) tutorial.DisableDPTutorial();
        else Say("choice", true, TypeTime, WithArticle(PuzzleDataManager.GetPuzzleName(type)));
    }

    /// <summary>A free puzzle goes straight on to its difficulty.</summary>
    public static void SelectPuzzleDifficiultyShown()
    {
        if (IsDailyPageTutorialActive()) Instance!.dp_ToolTip.Hide();
        // Once is enough.
        if (Completed == 0) Say("difficulty", false);
    }

    public static void UnlockCancelled() => Say("another", true);

    public static void PuzzleStarted()
    {
        if (!IsDailyPageTutorialActive()) return;
        Instance!.dp_ToolTip.Hide();
        Say("playing", false);
        // A game has no foot to say it in. Whoever has solved one has seen the helpers.
        if (Completed == 0) Instance.CallLater(Instance.PointAtHelpers, HelpersDelay);
    }

    /// <summary>The home screen opens only after five puzzles.</summary>
    public static bool IsHUBBlocked() => Instance is { Active: ActiveTutorial.DailyPage, dp_PuzzlesCompleted: < PuzzlesToUnlock };

    /// <summary>Says why the home button doesn't lead home yet, and offers to end the tutorial.</summary>
    public static void ShowHUBBlocked()
    {
        if (Instance is not { } tutorial) return;
        tutorial.ShowBelowHome(new(980, 360), "locked", TimeToChoose);
        tutorial.dp_ToolTip.ShowButton(true, StringTable.Get("tutorial_stop"), () =>
        {
            tutorial.StopTutorial();
            ScreenTransitions.instance?.BuildTasks();
            // The first sight of home is all of it, not the shelf that the first pages come from.
            Hub?.SetDefaultMode(HUBMode.Default, null, null);
            ScreenTransitions.instance?.ReturnToHUB();
        });
    }

    /// <summary>Two puzzles are done or begun: the player knows the way, and hears what it leads to.</summary>
    public void Clicked_FivePuzzleToCompleteMessage()
    {
        db_CompletePuzzlesPopup.Close();
        Page?.EnablePageSwiping();
        Say("find", true);
    }

    /// <summary>The player wants no more of it.</summary>
    public void StopTutorial()
    {
        if (Active == ActiveTutorial.Inactive) return;
        if (Active == ActiveTutorial.DailyPage)
        {
            DisableDPTutorial();
            Analytics.Record_TutorialEnd();
        }
        else DisableHUBTutorial();
        Remember(HUBShown, DailyPageShown);
        hubShown = dailyPageShown = true;
    }

    /// <summary>Ends the part on the pages.</summary>
    public void DisableDPTutorial()
    {
        if (Active != ActiveTutorial.DailyPage) return;
        Active = ActiveTutorial.Inactive;
        returningFromAPuzzle = false;
        Page?.ScreenHeader?.FlashHUBButton(false);
        Page?.EnablePageSwiping();
        Footer.instance?.ShowTutorial(false);
        dp_ToolTip.Hide();
        if (db_CompletePuzzlesPopup.Node.Active) db_CompletePuzzlesPopup.Close();
    }

    private void ShowBelowHome(Vector2 size, string words, float seconds = 0)
    {
        var (place, tip) = BelowHome(size);
        dp_ToolTip.Show(place, size, ToolTipPopup.ArrowLocation.Top, tip, StringTable.Get($"tutorial_{words}"), seconds);
    }

    /// <summary>The window has turned: the home button and a game's helpers are elsewhere.</summary>
    public void PlaceBubble()
    {
        helpers_ToolTip.Place(AboveHelpers.Place, AboveHelpers.Size, 0);
        if (saidOnPage == Welcome) Say(Welcome, true);
        var size = dp_ToolTip.MessageBox.Rect.Size;
        var (place, tip) = BelowHome(size);
        dp_ToolTip.Place(place, size, tip);
    }

    /// <summary>Where a bubble points at the way home, and how far its tip stands from its middle.</summary>
    private static (Vector2 Place, float Tip) BelowHome(Vector2 size)
    {
        const float wideHome = 2136, pageHome = 96;
        var left = WideSheet.IsShown ? WideSheet.BelowHead.X - size.X : 48;
        return (new(left, WideSheet.IsShown ? WideSheet.BelowHead.Y + 16 : 190), (WideSheet.IsShown ? wideHome : pageHome) - left - size.X / 2);
    }

    private static string WithArticle(string name) =>
        ("AEIOU".Contains(name[0], StringComparison.Ordinal) && !name.StartsWith("One", StringComparison.Ordinal) ? "An " : "A ") + name;

    /// <summary>In one line a bubble leaves the digits in sight: it covers their counts, or the pencil's.</summary>
    private static (Vector2 Place, Vector2 Size) AboveHelpers =>
        WideSheet.IsShown ? (new(1536, 1238), new(1104, 92)) : (new(118, 1748 + World.Current.Longer / 2), new(1300, 92));

    private void PointAtHelpers()
    {
        if (GameState.currentState != GameState.STATE.ShowingPuzzle) return;
        var (place, size) = AboveHelpers;
        helpers_ToolTip.Show(place, size, ToolTipPopup.ArrowLocation.Bottom, 0, StringTable.Get("tutorial_playing").Replace('\n', ' '), 6);
    }

    protected override void OnFrame()
    {
        if (helpers_ToolTip.IsVisible && (World.Input.IdleSeconds < 0.1 || GameState.currentState != GameState.STATE.ShowingPuzzle)) helpers_ToolTip.Hide();
        // It speaks of the page, and would cover what has opened over that.
        if (dp_ToolTip.IsVisible && Layers.Top is { Kind: not LayerKind.Screen }) dp_ToolTip.Hide();
    }

    private int PuzzlesTouched => dp_PuzzlesinProgress + dp_PuzzlesCompleted;

    private bool Comment()
    {
        Footer.instance?.ShowTutorial(true);
        dp_PuzzlesinProgress = DailyPageScreen.ActivePageView?.GetInProgressPuzzles() ?? 0;
        dp_PuzzlesCompleted = Completed;
        if (PuzzlesTouched > PuzzlesToUnlock && returningFromAPuzzle || dp_PuzzlesCompleted > PuzzlesToUnlock)
        {
            DisableDPTutorial();
            return false;
        }
        var firstPage = DailyPageScreen.ActivePage is not { PageNumber: > 1 };
        if (PuzzlesTouched == 0 && firstPage) Say(Welcome, true);
        else if (PuzzlesTouched == 1) Say(dp_PuzzlesCompleted == 1 ? "first.completed" : "first.begun", true);
        else if (PuzzlesTouched == 2 && firstPage)
        {
            Footer.instance?.SetTutorialMessage("", false, 0);
            db_CompletePuzzlesPopup.Node.Active = true;
            db_CompletePuzzlesPopup.Set(false);
            db_CompletePuzzlesPopup.Open();
            Layers.Show(LayerKind.Question, db_CompletePuzzlesPopup, () => db_CompletePuzzlesPopup.IsOpen, Clicked_FivePuzzleToCompleteMessage);
        }
        else
        {
            Page?.EnablePageSwiping();
            if (dp_PuzzlesCompleted == PuzzlesToUnlock) UnlockHUB();
            else Say(dp_PuzzlesCompleted switch { 0 => "none", 1 => "one", 2 => "two", 3 => "three", _ => "four" }, true);
        }
        return true;
    }

    private void UnlockHUB()
    {
        GameSaveManager.tasks.BuildTasks(true);
        ScreenTransitions.instance?.screen_HUB?.LinkSuggestionsToTasks(false);
        Page?.ScreenHeader?.FlashHUBButton(true);
        Say("five", false);
        ShowBelowHome(new(600, 200), "five.here");
        dailyPageShown = true;
        Remember(DailyPageShown);
        Analytics.Record_HUBUnlocked((long)GameSaveManager.Stats.TimePlayed);
    }

    private static void Say(string words, bool pulse, float seconds = TypeTime, params object[] args)
    {
        if (!IsDailyPageTutorialActive() || Footer.instance is not { } footer) return;
        if (!footer.ShowingTutorial) footer.ShowTutorial(true);
        Instance!.saidOnPage = words;
        footer.SetTutorialMessage(StringTable.Get($"tutorial_{words}{(words == Welcome && WideSheet.IsShown ? ".wide" : "")}", args), pulse, seconds);
    }

    private static void Remember(params ReadOnlySpan<string> flags)
    {
        foreach (var flag in flags) GameSaveManager.instance?.ShownMessage(flag);
    }
}
