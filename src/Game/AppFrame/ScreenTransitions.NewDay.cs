using System.Collections;

namespace Gridwise.AppFrame;

/// <summary>How play begins: the welcome, the reward of a new day, and the screen that opens.</summary>
public sealed partial class ScreenTransitions
{
    private const int LongestStreak = 5;
    private const int WelcomeMessages = 6;

    /// <summary>The day that the home screen shows.</summary>
    private DateTime dayAtHome;

    /// <summary>The version is announced in the notices; the start-up goes on at once.</summary>
    public void ShowAnnounceNewVersion(bool fromBoot) => notices?.IntroduceVersion();

    /// <summary>One short greeting a day for the first week; null when none is due.</summary>
    public Popup? ShowWelcomeMessage(bool fromBoot)
    {
        var days = GameSaveManager.Stats.DaysSince_LastWelcomeMessage();
        if (screen_HUB is null || !Settings.Game_Welcome.Value || Tutorial.IsActive || screen_HUB.NeedToShowTutorial()
            || (days <= 0 && days != Statistics.Never) || GameSaveManager.Stats.numWelcomeMessagesShown > WelcomeMessages || PopupController.Instance2 is not { } popups) return null;
        // At the start the reward of the day follows at once.
        popups.FreezeBackdrop = fromBoot && DailyRewardAvailable(false);
        return popups.ShowWelcome();
    }

    /// <summary>Opens play after the start-up: on the home screen, or on the first page of the introduction.</summary>
    public void StartGame(bool DailyPage, bool hub, bool SpecialIntroPage)
    {
        GameSaveManager.Stats.ComputeXP();
        GameSaveManager.instance?.UpdateCoinsTokens(false, false);
        dayAtHome = State.AnnouncedDay;
        Take(BeginPlay(DailyPage || SpecialIntroPage));
    }

    /// <summary>Whether the player has a reward for a new day to come. The first one comes on the day after the first start.</summary>
    public static bool DailyRewardAvailable(bool set)
    {
        if (!Settings.Game_NewDay.Value) return false;
        var days = GameSaveManager.Stats.DaysSince_LastDailyReward();
        if (days == Statistics.Never && set) GameSaveManager.Stats.ShownDailyReward();
        return days > 0 || !Money.Waits(Won.WithDay).IsNothing;
    }

    /// <summary>A new day has begun. In a puzzle or at its reward nobody is disturbed: the day comes when the player leaves.</summary>
    public void DayHasChanged(bool resumedFromPause)
    {
        if (GameState.currentState == GameState.STATE.ShowingHUB) Take(GreetAtHome(Occasion.Arrival));
        else if (GameState.currentState == GameState.STATE.ShowingDailyPage) Run(GreetOnPage(resumedFromPause));
    }

    /// <summary>The player has played on this day: it counts, though its reward may have to wait until he leaves his puzzle, or for the next start.</summary>
    public static void BookDay()
    {
        var statistics = GameSaveManager.Stats;
        if (!DailyRewardAvailable(true) || statistics.DaysSince_LastDailyReward() <= 0) return;
        var tokens = DailyTokens(statistics);
        statistics.ShownDailyReward();
        if (tokens > 0) Transactions.Awarded_Daily(0, tokens, Won.WithDay);
    }

    /// <summary>Play begins, with the reward of the day.</summary>
    private IEnumerator BeginPlay(bool onPage)
    {
        if (onPage) OpenOnPage();
        else OpenOnHome();
        if (ShowDailyReward() is { } reward)
        {
            yield return reward;
            yield return WaitingLine.UntilHandRests();
        }
        else PopupController.Instance2?.HideBackdrop();
        if (onPage) yield return WaitingLine.Hear(Occasion.Arrival);
        else yield return GreetAtHome(Occasion.Arrival);
    }

    /// <summary>Shows the waiting messages as soon as nothing covers the home screen. Then that changes to the new day, if there is one.</summary>
    private IEnumerator GreetAtHome(Occasion how)
    {
        do
        {
            yield return Wait.Until(static () => Layers.PlayerIsFree);
            // A popup that was closed may open another one in the next frame.
            yield return null;
        }
        while (!Layers.PlayerIsFree);
        yield return WaitingLine.Hear(how);
        if (dayAtHome == State.AnnouncedDay) yield break;
        dayAtHome = State.AnnouncedDay;
        ManageIssues.instance?.DayChanged();
        screen_HUB?.DayHasChanged();
    }

    /// <summary>Greets a player who is on a page when the day begins, or comes back to one, as soon as his hands rest. Then home shows the new day.</summary>
    private IEnumerator GreetOnPage(bool atOnce)
    {
        yield return Wait.While(() => IsOnPage && !(atOnce ? Layers.PlayerIsFree : GameState.IsQuiet));
        if (!IsOnPage) yield break;
        yield return WaitingLine.Hear(Occasion.Arrival);
        if (IsOnPage && Layers.PlayerIsFree && !Tutorial.IsHUBBlocked() && DailyPageScreen.ActivePage?.Date != Statistics.GetCompressedDate(State.AnnouncedDay)) ShowHUB(HUBMode.Challenges, false);
    }

    private static bool IsOnPage => GameState.currentState == GameState.STATE.ShowingDailyPage;

    /// <summary>Offers the reward of a new day, once a day.</summary>
    private Wait? ShowDailyReward()
    {
        if (PopupController.Instance2 is not { } popups) return null;
        BookDay();
        var (coins, tokens) = Money.Waits(Won.WithDay);
        if (tokens <= 0) return null;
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

    /// <summary>Counts the streak on and gives what its day is worth.</summary>
    private static int DailyTokens(Statistics statistics)
    {
        var days = Settings.DailyReward.Value.Days.Length;
        if (statistics.DaysSince_LastDailyReward() == 1) statistics.IncreaseConsecutiveDailyRewards(days > 0 ? days : LongestStreak);
        else statistics.ConsecutiveDailyRewards = 1;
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

    /// <summary>Home shows at once.</summary>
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
