using System.Collections;
using System.Text.Json;

namespace Gridwise.AppFrame;

/// <summary>How play begins: the welcome, the reward of a new day, and the screen that opens.</summary>
public sealed partial class ScreenTransitions
{
    private const int LongestStreak = 5;
    private const int WelcomeMessages = 6;

    private bool welcomeFromBoot;
    private bool gameDateHasChanged;
    private bool dayPending;

    /// <summary>The version is announced in the notices; the start-up goes on at once.</summary>
    public void ShowAnnounceNewVersion(bool fromBoot)
    {
        notices?.IntroduceVersion();
        State.NewVersionAnnounced();
    }

    /// <summary>One short greeting a day for the first week.</summary>
    public void ShowWelcomeMessage(bool fromBoot)
    {
        welcomeFromBoot = fromBoot;
        var days = GameSaveManager.Stats.DaysSince_LastWelcomeMessage();
        if (screen_HUB is null || !CONFIGPU.GetBool("Game_Welcome", true) || Tutorial.IsActive || screen_HUB.NeedToShowTutorial()
            || (days <= 0 && days != Statistics.Never) || GameSaveManager.Stats.numWelcomeMessagesShown > WelcomeMessages || PopupController.Instance2 is not { } popups)
        {
            HandleEndOfWelcome();
            return;
        }
        popups.FreezeBackdrop = DailyRewardAvailable(false);
        Run(Greet(popups.ShowWelcome()));
    }

    /// <summary>Opens play after the start-up: on the home screen, or on the first page of the introduction.</summary>
    public void StartGame(bool DailyPage, bool hub, bool SpecialIntroPage)
    {
        GameSaveManager.Stats.ComputeXP();
        GameSaveManager.instance?.UpdateCoinsTokens(false, false);
        if (DailyPage || SpecialIntroPage) OpenOnPage();
        else OpenOnHome();
        GiveDailyReward();
    }

    /// <summary>Play goes on after a welcome.</summary>
    public void StartGame()
    {
        GameSaveManager.instance?.UpdateCoinsTokens(false, false);
        GiveDailyReward();
    }

    /// <summary>Whether the player has a reward for a new day to come. The first one comes on the day after the first start.</summary>
    public static bool DailyRewardAvailable(bool set)
    {
        if (!CONFIGPU.GetBool("Game_NewDay", true)) return false;
        var days = GameSaveManager.Stats.DaysSince_LastDailyReward();
        if (days == Statistics.Never && set) GameSaveManager.Stats.ShownDailyReward();
        return days > 0;
    }

    /// <summary>A new day has begun. While a popup shows, it waits for the popup to close.</summary>
    public void DayHasChanged(bool resumedFromPause)
    {
        if (Layers.AwaitAnswer)
        {
            if (dayPending) return;
            dayPending = true;
            StartTimer(PendingDay, 0.25f, 0.25f);
            return;
        }
        if (resumedFromPause) ShowWelcomeMessage(false);
        else GiveDailyReward();
    }

    private IEnumerator Greet(Popup greeting)
    {
        yield return greeting.NextAnswer();
        HandleEndOfWelcome();
    }

    private IEnumerator Reward(Popup reward)
    {
        yield return reward.NextAnswer();
        HandleEndOfDailyReward();
    }

    private void PendingDay()
    {
        if (Layers.AwaitAnswer) return;
        StopTimer(PendingDay);
        dayPending = false;
        DayHasChanged(false);
    }

    private void HandleEndOfWelcome() => State.WelcomeShown();

    private void GiveDailyReward()
    {
        if (DailyRewardAvailable(true) && PopupController.Instance2 is { } popups)
        {
            ShowDailyReward(popups);
            return;
        }
        PopupController.Instance2?.HideBackdrop();
        HandleEndOfDailyReward();
    }

    private void ShowDailyReward(PopupController popups)
    {
        var statistics = GameSaveManager.Stats;
        var tokens = DailyTokens(statistics);
        statistics.ShownDailyReward();
        popups.FreezeBackdrop = false;
        Run(Reward(popups.ShowNewDay(statistics.ConsecutiveDailyRewards, 0, tokens, LongestStreak)));
    }

    /// <summary>Counts the streak on and gives what its day is worth.</summary>
    private static int DailyTokens(Statistics statistics)
    {
        var days = ReadDailyTokens(GameConfigData.Instance.GetString("currency_daily_reward"));
        if (statistics.DaysSince_LastDailyReward() == 1) statistics.IncreaseConsecutiveDailyRewards(days.Length > 0 ? days.Length : LongestStreak);
        else statistics.ConsecutiveDailyRewards = 1;
        if (days.Length > 0) return days[Math.Clamp(statistics.ConsecutiveDailyRewards, 1, days.Length) - 1];
        return Math.Max(10, PuzzleDataManager.instance?.GetConfigInt($"DailyTokenReward_{statistics.ConsecutiveDailyRewards}") ?? 0);
    }

    /// <summary>What each day of a streak is worth, from the named value; empty if that makes no sense.</summary>
    private static int[] ReadDailyTokens(string? text)
    {
        if (string.IsNullOrEmpty(text)) return [];
        try
        {
            return JsonSerializer.Deserialize<RewardSettings>(text, JsonSerializerOptions.Web)?.None?.Tokens ?? [];
        }
        catch (JsonException exception)
        {
            World.Log.Warn($"The daily reward's settings make no sense: {exception.Message}");
            return [];
        }
    }

    private void HandleEndOfDailyReward()
    {
        if (welcomeFromBoot)
        {
            welcomeFromBoot = false;
            return;
        }
        switch (GameState.currentState)
        {
            case GameState.STATE.ShowingHUB:
                RefreshDay();
                break;
            case GameState.STATE.ShowingDailyPage:
                RefreshDay();
                ShowHUB(HUBMode.Challenges, false);
                break;
            default:
                // Wherever the player is, the next page or home screen to come is today's.
                gameDateHasChanged = true;
                break;
        }
    }

    private void RefreshDay()
    {
        gameDateHasChanged = false;
        ManageIssues.instance?.DayChanged();
        screen_HUB?.DayHasChanged();
    }

    private void OpenOnPage()
    {
        if (screen_dailyPage is not { } page) return;
        if (screen_HUB is { } hub)
        {
            DisableCanvas(hub.Node);
            SwitchOffSoon(hub.Node);
        }
        anim_Slide_DailyPage?.Set(true);
        Footer.instance?.Show(true);
        SwitchOn(page.Node);
        EnableCanvas(page.Node);
        clearActivePuzzleInfo();
        Tutorial.StartDailyPage(false);
        page.OnEntering(false);
        State.StartGame(false);
        page.OnVisible();
    }

    private void OpenOnHome()
    {
        sp_Issue = null;
        State.StartGame(true);
        if (screen_dailyPage is { } page) SwitchOffSoon(page.Node);
        if (screen_HUB is not { } hub) return;
        State.ShowingHUB();
        hub.RemotelyUpdated();
        hub.SetDefaultMode(HUBMode.Summary, null, null);
        anim_Show_HUB?.Set(true);
        SwitchOn(hub.Node);
        EnableCanvas(hub.Node);
        hub.OnEntering(false);
        hub.OnEntered();
    }

    /// <summary>The form of the named value: <c>{"none":{"tokens":[4,5,6]}}</c>.</summary>
    private sealed record RewardSettings(RewardDays? None);

    private sealed record RewardDays(int[]? Tokens);
}
