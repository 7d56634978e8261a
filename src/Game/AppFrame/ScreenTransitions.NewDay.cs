using System.Collections;

namespace Gridwise.AppFrame;

/// <summary>The beginning of play: the welcome message, the daily reward, and the first screen.</summary>
public sealed partial class ScreenTransitions
{
    private const int LongestStreak = 5;
    private const int WelcomeMessages = 6;

    /// <summary>The date that the home screen shows.</summary>
    private DateTime dayAtHome;

    /// <summary>Announces a new version through a notice. The start doesn't wait for it.</summary>
    public void ShowAnnounceNewVersion(bool fromBoot) => notices?.IntroduceVersion();

    /// <summary>Shows a welcome message, once a day in the first week; null if none is due.</summary>
    public Popup? ShowWelcomeMessage(bool fromBoot)
    {
        var days = GameSaveManager.Stats.DaysSince_LastWelcomeMessage();
        if (
            screen_HUB is null
            || !Settings.Game_Welcome.Value
            || Tutorial.IsActive
            || screen_HUB.NeedToShowTutorial()
            || (days <= 0 && days != Statistics.Never)
            || GameSaveManager.Stats.numWelcomeMessagesShown > WelcomeMessages
            || PopupController.Instance2 is not { } popups
        )
            return null;
        // During the start, the daily reward follows immediately.
        popups.FreezeBackdrop = fromBoot && DailyRewardAvailable(false);
        return popups.ShowWelcome();
    }

    /// <summary>Shows the first screen after the start: the home screen, or the first page of the introduction.</summary>
    public void StartGame(bool DailyPage, bool hub, bool SpecialIntroPage)
    {
        GameSaveManager.Stats.ComputeXP();
        GameSaveManager.instance?.UpdateCoinsTokens(false, false);
        dayAtHome = State.AnnouncedDay;
        // With a clock from before the first issue, there is no page to open.
        Take(BeginPlay((DailyPage || SpecialIntroPage) && DailyPageScreen.ActivePage is not null));
    }

    /// <summary>Whether a daily reward is available. The first one comes on the day after the first start.</summary>
    public static bool DailyRewardAvailable(bool set)
    {
        if (!Settings.Game_NewDay.Value)
            return false;
        var days = GameSaveManager.Stats.DaysSince_LastDailyReward();
        if (days == Statistics.Never && set)
            GameSaveManager.Stats.ShownDailyReward();
        return days > 0 || !Money.Waits(CreditTime.WithDay).IsNothing;
    }

    /// <summary>Called when a new day has begun. During a puzzle or its reward, the player isn't interrupted; the new day is shown afterwards.</summary>
    public void DayHasChanged(bool resumedFromPause)
    {
        if (GameState.currentState == GameState.STATE.ShowingHUB)
            Take(GreetAtHome(Occasion.Arrival));
        else if (GameState.currentState == GameState.STATE.ShowingDailyPage)
            Run(GreetOnPage(resumedFromPause));
    }

    /// <summary>Counts the day for the streak, as the player has played.
    /// The reward may have to wait until the puzzle is closed, or until the next start.</summary>
    public static void BookDay()
    {
        var statistics = GameSaveManager.Stats;
        if (!DailyRewardAvailable(true) || statistics.DaysSince_LastDailyReward() <= 0)
            return;
        var tokens = DailyTokens(statistics);
        statistics.ShownDailyReward();
        if (tokens > 0)
            Transactions.Awarded_Daily(0, tokens, CreditTime.WithDay);
        if (PopupController.Instance2?.GetActive() is DailyRewardGW open)
            open.AddDay(statistics.ConsecutiveDailyRewards);
    }

    /// <summary>Shows the first screen and the daily reward.</summary>
    private IEnumerator BeginPlay(bool onPage)
    {
        if (onPage)
            OpenOnPage();
        else
            OpenOnHome();
        if (ShowDailyReward() is { } reward)
        {
            yield return reward;
            yield return MessageQueue.UntilIdle();
        }
        else
            PopupController.Instance2?.HideBackdrop();
        if (onPage)
            yield return MessageQueue.ShowDue(Occasion.Arrival);
        else
            yield return GreetAtHome(Occasion.Arrival);
    }

    /// <summary>Shows waiting messages as soon as nothing covers the home screen. Then updates the home screen if there is a new day.</summary>
    private IEnumerator GreetAtHome(Occasion how)
    {
        do
        {
            yield return Wait.Until(static () => Layers.PlayerIsFree);
            // Closing a popup may open another one in the next frame.
            yield return null;
        } while (!Layers.PlayerIsFree);
        yield return MessageQueue.ShowDue(how);
        if (dayAtHome == State.AnnouncedDay)
            yield break;
        dayAtHome = State.AnnouncedDay;
        ManageIssues.instance?.DayChanged();
        screen_HUB?.DayHasChanged();
    }

    /// <summary>Shows waiting messages on a page when a new day has begun, as soon as the player is idle. Then opens the home screen for the new day.</summary>
    private IEnumerator GreetOnPage(bool atOnce)
    {
        yield return Wait.While(() => IsOnPage && !IsReady());
        if (!IsOnPage)
            yield break;
        yield return MessageQueue.ShowDue(Occasion.Arrival);
        if (IsOnPage && Layers.PlayerIsFree && !Tutorial.IsHUBBlocked() && DailyPageScreen.ActivePage?.Date != Statistics.GetCompressedDate(State.AnnouncedDay))
            ShowHUB(HUBMode.Challenges, false);

        // The page takes no input while it turns, or while a puzzle that was just paid for is about to open.
        bool IsReady() => screen_dailyPage!.canvasGroup.BlocksHits && (atOnce ? Layers.PlayerIsFree : GameState.IsQuiet);
    }

    private static bool IsOnPage => GameState.currentState == GameState.STATE.ShowingDailyPage;

    /// <summary>Shows the daily reward, once a day.</summary>
    private Wait? ShowDailyReward()
    {
        if (PopupController.Instance2 is not { } popups)
            return null;
        BookDay();
        var (coins, tokens) = Money.Waits(CreditTime.WithDay);
        if (tokens <= 0)
            return null;
        popups.FreezeBackdrop = false;
        var shown = popups.ShowNewDay(GameSaveManager.Stats.ConsecutiveDailyRewards, coins, tokens, LongestStreak);
        Run(End());
        return shown.Closed;

        IEnumerator End()
        {
            yield return shown.Closed;
            InterstitialAds.Instance?.Reset();
        }
    }

    /// <summary>Updates the streak, and returns its reward for today.</summary>
    private static int DailyTokens(Statistics statistics)
    {
        var days = Settings.DailyReward.Value.Days.Length;
        if (statistics.DaysSince_LastDailyReward() == 1)
            statistics.IncreaseConsecutiveDailyRewards(days > 0 ? days : LongestStreak);
        else
            statistics.ConsecutiveDailyRewards = 1;
        return Prices.Day(statistics.ConsecutiveDailyRewards);
    }

    private void OpenOnPage()
    {
        DisableCanvas(screen_HUB!.Node);
        SwitchOffSoon(screen_HUB.Node);
        var page = screen_dailyPage!;
        anim_Slide_DailyPage.Set(true);
        Footer.instance?.Show(true);
        SwitchOn(page.Node);
        EnableCanvas(page.Node);
        clearActivePuzzleInfo();
        Tutorial.StartDailyPage(false);
        World.Guard("Coming to a page", () => page.OnEntering(false));
        page.TakeColors(0);
        State.StartGame(false);
        State.ShowingDailyPage();
        World.Guard("Being on a page", page.OnVisible);
    }

    private void OpenOnHome()
    {
        State.StartGame(true);
        SwitchOffSoon(screen_dailyPage!.Node);
        screen_HUB!.RemotelyUpdated();
        screen_HUB.SetDefaultMode(HUBMode.Summary, null, null);
        StandAtHome();
    }

    /// <summary>Shows the home screen without a transition.</summary>
    private void StandAtHome()
    {
        var hub = screen_HUB!;
        State.ShowingHUB();
        anim_Show_HUB.Set(true);
        SwitchOn(hub.Node);
        EnableCanvas(hub.Node);
        World.Guard("Coming home", () => hub.OnEntering(false));
        World.Guard("Being at home", hub.OnEntered);
    }
}
