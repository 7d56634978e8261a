using System.Collections;
using System.Numerics;

namespace Gridwise.Engagement;

/// <summary>The tutorial for new players: messages below the first pages until five puzzles are solved, and then a tour of the home screen.
/// The screens report what happens. Players who have solved more than ten puzzles don't get it.</summary>
public sealed partial class Tutorial : Component
{
    private const string DailyPageShown = "TUTORIAL21_DAILYPAGE";
    private const string HUBShown = "TUTORIAL21_HUB";

    /// <summary>The message that tells where the puzzles are. It depends on the current sheet.</summary>
    private const string Welcome = "welcome";

    private const int Experienced = 11;
    private const int PuzzlesToUnlock = 5;
    private const float TypeTime = 1.5f;
    private const float HelpersDelay = 1.5f;
    private const float FootHeight = 132;

    /// <summary>The seconds to show why the home screen is locked: long enough to read that and click the button below.
    /// Afterwards, the puzzles that it covers are accessible again.</summary>
    private const float TimeToChoose = 8;

    private static readonly LiveComponent<Tutorial> Live = new();

    private int dp_PuzzlesinProgress;
    private int dp_PuzzlesCompleted;
    private bool returningFromAPuzzle;
    private bool goalTold;
    private string saidOnPage = "";

    // Set by the scene.
    public ToolTipPopup dp_ToolTip { get; set; } = null!;
    public Tween db_CompletePuzzlesPopup { get; set; } = null!;

    /// <summary>Points to the helpers in a game, without blocking clicks.</summary>
    public ToolTipPopup helpers_ToolTip { get; set; } = null!;

    public static Tutorial? Instance => Live.Value;

    public ActiveTutorial Active { get; private set; }

    /// <summary>If there is no tutorial, both parts count as shown.</summary>
    public static bool shownDPTutorial => Instance?.dailyPageShown ?? true;

    public static bool shownHUBTutorial => Instance?.hubShown ?? true;

    private bool dailyPageShown = true;
    private bool hubShown = true;

    public static bool IsActive => Instance is { Active: not ActiveTutorial.Inactive };

    private static DailyPageScreen? Page => DailyPageScreen.instance;

    private static int Completed => GameSaveManager.Stats.PuzzlesCompleted;

    protected override void OnCreated()
    {
        Live.Value = this;
        db_CompletePuzzlesPopup.Node.Active = false;
    }

    public static bool IsDailyPageTutorialActive() => Instance is { Active: ActiveTutorial.DailyPage };

    /// <summary>The area that popups leave light, as the tutorial explains there how to begin a puzzle: the footer, or the column of the wide sheet.</summary>
    public static (float Side, float Foot) StaysLight =>
        !IsDailyPageTutorialActive() || GameState.currentState != GameState.STATE.ShowingDailyPage ? default
        : WideSheet.IsShown ? (World.Current.View.Width - PanelLayer.Darkened.Width, 0)
        : (0, FootHeight);

    public static bool IsHUBTutorialActive() => Instance is { Active: > ActiveTutorial.DailyPage };

    /// <summary>Whether the tour of the home screen is waiting for the player, with nothing above it.</summary>
    public static bool IsTourInFront => IsHUBTutorialActive() && Layers.Top?.Place == Instance!.hub_ToolTip;

    /// <summary>Reads which parts the player has already seen.</summary>
    public static void Configure()
    {
        if (Instance is not { } tutorial)
            return;
        tutorial.Active = ActiveTutorial.Inactive;
        tutorial.hubShown = GameSaveManager.HasShownMessage(HUBShown);
        tutorial.dailyPageShown = tutorial.hubShown || GameSaveManager.HasShownMessage(DailyPageShown);
        // Without any pages, there is nothing to explain.
        if (Completed >= Experienced || !Settings.Game_Tutorial.Value || PuzzleDataManager.instance?.Database is null)
            tutorial.hubShown = tutorial.dailyPageShown = true;
    }

    /// <summary>Ends the tutorial after a save from another computer was merged, if the player has already learned the game there.</summary>
    public static void SaveHasCome()
    {
        // Unlock the home screen if enough puzzles were solved there.
        if (IsHUBBlocked() && Completed >= PuzzlesToUnlock)
            Instance!.DisableDPTutorial();
        if (Instance is not { hubShown: false } tutorial || Completed < Experienced && !GameSaveManager.HasShownMessage(HUBShown))
            return;
        tutorial.StopTutorial();
        tutorial.hubShown = tutorial.dailyPageShown = true;
    }

    /// <summary>Starts the first part, with the first page.</summary>
    public static void StartDailyPage(bool force)
    {
        if (Instance is not { } tutorial || !force && tutorial.dailyPageShown || !Settings.Game_Tutorial.Value)
            return;
        tutorial.dailyPageShown = false;
        tutorial.Active = ActiveTutorial.DailyPage;
        Page?.DisablePageSwiping();
        Analytics.Record_TutorialStart();
    }

    public static void Entering_DailyPage(bool returningFromPuzzle)
    {
        if (Instance is not { Active: ActiveTutorial.DailyPage } tutorial)
            return;
        tutorial.returningFromAPuzzle = returningFromPuzzle;
        Footer.instance?.ShowTutorial(true);
    }

    /// <summary>Called when the page is visible. True if there is a message to show.</summary>
    public static bool Entered_DailyPage() => Instance is { Active: ActiveTutorial.DailyPage } tutorial && tutorial.Comment();

    public static void Exiting_DailyPage()
    {
        if (IsDailyPageTutorialActive())
            Instance!.dp_ToolTip.Hide();
    }

    public static void Changed_DailyPage()
    {
        if (Instance is { Active: ActiveTutorial.DailyPage, dp_PuzzlesCompleted: >= PuzzlesToUnlock } tutorial)
            tutorial.DisableDPTutorial();
    }

    public static void ShowingSnippet()
    {
        if (Instance is not { Active: ActiveTutorial.DailyPage } tutorial)
            return;
        tutorial.dp_ToolTip.Hide();
        if (tutorial.PuzzlesTouched > PuzzlesToUnlock)
            tutorial.DisableDPTutorial();
    }

    public static void ShowingDPForPuzzleCompleted() => Say("completed", false, 0.1f);

    /// <summary>The text below the first rewards; empty after that.</summary>
    public static string PuzzleCompleted() =>
        IsDailyPageTutorialActive() ? StringTable.Get($"tutorial_reward.{(Completed == 0 ? 3 : Math.Min(Completed, PuzzlesToUnlock))}") : "";

    public static void UnlockingPuzzle(PuzzleType type)
    {
        if (Instance is not { Active: ActiveTutorial.DailyPage } tutorial)
            return;
        tutorial.dp_ToolTip.Hide();
        if (tutorial.PuzzlesTouched > PuzzlesToUnlock)
            tutorial.DisableDPTutorial();
        else
        {
            var name = PuzzleDataManager.GetPuzzleName(type);
            Say(TakesAn(name) ? "choice.an" : "choice", true, TypeTime, name);
        }
    }

    /// <summary>Called when the difficulties are shown. For a free puzzle, that is the first popup.</summary>
    public static void SelectPuzzleDifficiultyShown()
    {
        if (IsDailyPageTutorialActive())
            Instance!.dp_ToolTip.Hide();
        // Explain them only once.
        if (Completed == 0)
            Say("difficulty", false);
    }

    public static void UnlockCancelled() => Say("another", true);

    public static void PuzzleStarted()
    {
        if (!IsDailyPageTutorialActive())
            return;
        Instance!.dp_ToolTip.Hide();
        Say("playing", false);
        // A game has no footer for a message, so point to the helpers. Players who have solved a puzzle have seen them already.
        if (Completed == 0)
            Instance.CallLater(Instance.PointAtHelpers, HelpersDelay);
    }

    /// <summary>Whether the home screen is still locked. It unlocks after five puzzles.</summary>
    public static bool IsHUBBlocked() => Instance is { Active: ActiveTutorial.DailyPage, dp_PuzzlesCompleted: < PuzzlesToUnlock };

    /// <summary>Explains why the home screen is locked, and offers to end the tutorial.</summary>
    public static void ShowHUBBlocked()
    {
        if (Instance is not { } tutorial)
            return;
        tutorial.ShowBelowHome(new(980, 360), "locked", TimeToChoose);
        tutorial.dp_ToolTip.ShowButton(true, StringTable.Get("tutorial_stop"), () =>
        {
            tutorial.StopTutorial();
            ScreenTransitions.instance?.BuildTasks();
            // Show the whole home screen at first, and not the special issues from which the first pages come.
            Hub?.SetDefaultMode(HUBMode.Default, null, null);
            ScreenTransitions.instance?.ReturnToHUB();
        });
    }

    /// <summary>Called when the player has read what follows after five puzzles. That is shown when two are solved or begun.</summary>
    public void Clicked_FivePuzzleToCompleteMessage()
    {
        db_CompletePuzzlesPopup.Close();
        Page?.EnablePageSwiping();
        Say("find", true);
    }

    /// <summary>Ends the whole tutorial at the player's request.</summary>
    public void StopTutorial()
    {
        if (Active == ActiveTutorial.Inactive)
            return;
        if (Active == ActiveTutorial.DailyPage)
        {
            DisableDPTutorial();
            Analytics.Record_TutorialEnd();
        }
        else
            DisableHUBTutorial();
        Remember(HUBShown, DailyPageShown);
        hubShown = dailyPageShown = true;
    }

    /// <summary>Ends the first part, on the pages.</summary>
    public void DisableDPTutorial()
    {
        if (Active != ActiveTutorial.DailyPage)
            return;
        Active = ActiveTutorial.Inactive;
        returningFromAPuzzle = false;
        Page?.ScreenHeader?.FlashHUBButton(false);
        Page?.EnablePageSwiping();
        Footer.instance?.ShowTutorial(false);
        dp_ToolTip.Hide();
        if (db_CompletePuzzlesPopup.Node.Active)
            db_CompletePuzzlesPopup.Close();
    }

    private void ShowBelowHome(Vector2 size, string words, float seconds = 0)
    {
        var (place, tip) = BelowHome(size);
        dp_ToolTip.Show(place, size, ToolTipPopup.ArrowLocation.Top, tip, StringTable.Get($"tutorial_{words}"), seconds);
    }

    /// <summary>Moves the messages after the window has changed to the other sheet, where the home button and the helpers are in other places.</summary>
    public void PlaceBubble()
    {
        helpers_ToolTip.Place(AboveHelpers.Place, AboveHelpers.Size, 0);
        if (saidOnPage == Welcome)
            Say(Welcome, true);
        var size = dp_ToolTip.MessageBox.Rect.Size;
        var (place, tip) = BelowHome(size);
        dp_ToolTip.Place(place, size, tip);
    }

    /// <summary>The place of a message that points to the home button, and the horizontal offset of its tip from its middle.</summary>
    private static (Vector2 Place, float Tip) BelowHome(Vector2 size)
    {
        const float wideHome = 2136;
        const float pageHome = 96;
        var left = WideSheet.IsShown ? WideSheet.BelowHead.X - size.X : 48;
        return (new(left, WideSheet.IsShown ? WideSheet.BelowHead.Y + 16 : 190), (WideSheet.IsShown ? wideHome : pageHome) - left - size.X / 2);
    }

    private static bool TakesAn(string name) => "AEIOU".Contains(name[0], StringComparison.Ordinal) && !name.StartsWith("One", StringComparison.Ordinal);

    /// <summary>The place of the message about the helpers. It has only one line, so that the digits stay visible,
    /// but it covers the numbers above them.</summary>
    private static (Vector2 Place, Vector2 Size) AboveHelpers
    {
        get
        {
            if (WideSheet.IsShown)
                return (new(1536, 1238), new(1104, 92));
            // The helpers stay near the board in a tall window, unless the clues above them grow.
            var isTall = ScreenTransitions.instance?.screen_ActiveGame?.Node.GetAbove<WideDesk>() is { IsTall: true };
            return (new(118, 1748 + (isTall ? World.Current.Longer : World.Current.Longer / 2)), new(1300, 92));
        }
    }

    private void PointAtHelpers()
    {
        if (GameState.currentState != GameState.STATE.ShowingPuzzle)
            return;
        var (place, size) = AboveHelpers;
        helpers_ToolTip.Show(place, size, ToolTipPopup.ArrowLocation.Bottom, 0, StringTable.Get("tutorial_playing").Replace('\n', ' '), 6);
    }

    protected override void OnFrame()
    {
        if (helpers_ToolTip.IsVisible && (World.Input.IdleSeconds < 0.1 || GameState.currentState != GameState.STATE.ShowingPuzzle))
            helpers_ToolTip.Hide();
        // Hide the page's message when something opens over the page.
        if (dp_ToolTip.IsVisible && Layers.Top is { Kind: not LayerKind.Screen })
            dp_ToolTip.Hide();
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
        if (PuzzlesTouched == 0 && firstPage)
            Say(Welcome, true);
        else if (PuzzlesTouched == 1)
            Say(dp_PuzzlesCompleted == 1 ? "first.completed" : "first.begun", true);
        else if (PuzzlesTouched == 2 && firstPage && !goalTold)
        {
            goalTold = true;
            Footer.instance?.SetTutorialMessage("", false, 0);
            db_CompletePuzzlesPopup.Node.Active = true;
            db_CompletePuzzlesPopup.Set(false);
            db_CompletePuzzlesPopup.Open();
            Layers.Show(LayerKind.Question, db_CompletePuzzlesPopup, () => db_CompletePuzzlesPopup.IsOpen, Clicked_FivePuzzleToCompleteMessage);
        }
        else
        {
            Page?.EnablePageSwiping();
            if (dp_PuzzlesCompleted == PuzzlesToUnlock)
                UnlockHUB();
            else
                Say(
                    dp_PuzzlesCompleted switch
                    {
                        0 => "none",
                        1 => "one",
                        2 => "two",
                        3 => "three",
                        _ => "four",
                    },
                    true
                );
        }
        return true;
    }

    private void UnlockHUB()
    {
        GameSaveManager.tasks.BuildTasks(true);
        ScreenTransitions.instance?.screen_HUB?.LinkSuggestionsToTasks(false);
        Page?.ScreenHeader?.FlashHUBButton(true);
        Say("five", false);
        Run(ShowWayHome());
        dailyPageShown = true;
        Remember(DailyPageShown);
        Analytics.Record_HUBUnlocked((long)GameSaveManager.Stats.TimePlayed);
    }

    /// <summary>Points to the home button once the reward screen has slid away, as the message would cover that.</summary>
    private IEnumerator ShowWayHome()
    {
        yield return Wait.While(static () => ScreenTransitions.instance?.screen_PuzzleCompleted is { Node.Active: true });
        if (IsDailyPageTutorialActive() && GameState.currentState == GameState.STATE.ShowingDailyPage && Layers.PlayerIsFree)
            ShowBelowHome(new(600, 200), "five.here");
    }

    private static void Say(string words, bool pulse, float seconds = TypeTime, params object[] args)
    {
        if (!IsDailyPageTutorialActive() || Footer.instance is not { } footer)
            return;
        if (!footer.ShowingTutorial)
            footer.ShowTutorial(true);
        Instance!.saidOnPage = words;
        footer.SetTutorialMessage(StringTable.Get($"tutorial_{words}{(words == Welcome && WideSheet.IsShown ? ".wide" : "")}", args), pulse, seconds);
    }

    private static void Remember(params ReadOnlySpan<string> flags)
    {
        foreach (var flag in flags)
            GameSaveManager.instance?.ShownMessage(flag);
    }
}
