using System.Numerics;

namespace Gridwise.AppFrame;

/// <summary>The popups by name. Each gives its record, whose answer a routine can wait for.</summary>
public sealed partial class PopupController
{
    private const string Fanfare = "PuzzleFinishedPopup3", Knock = "PopupOn";

    /// <summary>The numbers are the popups' own.</summary>
    public enum WhichPopup
    {
        Custom = -1,
        Background = 0,
        RestartYesNo = 2,
        OutOfCoins = 3,
        Welcome = 4,
        PuzzleCompletedPlayAgain = 5,
        OutOfTokens = 6,
        AwardReceived = 7,
        DailyReward = 10,
        PayForPuzzle = 11,
        Message = 12,
        SelectDifficultyLevel = 15,
        PictureCrossHelpAvailable = 18,
        AskForReview = 21,
        NewVersion = 27,
        PuzzleErrors = 28,
        CloudConfirmSignOut = 29,
        CloudConfirmRestore = 30,
        AllowNotifications = 34,
        Event_WelcomePhrase = 35,
        NewerVersion = 36,
        ProfileSignInCloudSwitch = 41,
    }

    public Popup ShowCustomPopup(PopupHandler handler) => Display(new Popup(WhichPopup.Custom) { popupHandler = handler }, Fanfare);

    public Popup ShowWelcome() => Display(new Popup(WhichPopup.Welcome), Fanfare);

    /// <summary>Notes the reward of a new day in the save, and offers it.</summary>
    public Popup ShowNewDay(int days, int coins, int tokens, int max_days)
    {
        Panel<DailyRewardGW>(WhichPopup.DailyReward)?.SetStreak(days, max_days);
        GameSaveManager.SetPendingDayReward(tokens, coins);
        Transactions.Awarded_Daily(coins, tokens);
        return Display(new Popup(WhichPopup.DailyReward) { reward_AmountCoin = coins, reward_AmountToken = tokens, reward_autoTrigger = false }, Fanfare, 0.25f);
    }

    public Popup ShowConfirmRestart() => Display(new Popup(WhichPopup.RestartYesNo));

    public Popup ShowOutOfCoins(int amountRequired) => Display(new Popup(WhichPopup.OutOfCoins) { cost = amountRequired });

    public Popup ShowOutOfTokens(int amountRequired) => Display(new Popup(WhichPopup.OutOfTokens) { cost = amountRequired });

    /// <summary>Offers a locked puzzle for its tokens; then asks for the difficulty if that is free to choose.</summary>
    /// <param name="tokensRequired">How many tokens the player lacks.</param>
    /// <param name="thumbnail">The puzzle's miniature, of which the given part is shown.</param>
    /// <param name="sponsored">A show opens it, and no tokens are asked for.</param>
    public Popup ShowUnlockPuzzle(int tokens, int tokensRequired, PuzzleType type, int subType, int puzzleID, bool allowDifficulty, Texture? thumbnail, Vector4 uv, bool sponsored = false)
    {
        if (Panel<PayForPuzzle>(WhichPopup.PayForPuzzle) is { } panel) panel.Sponsored = sponsored;
        return ShowPuzzle(WhichPopup.PayForPuzzle, tokens, tokensRequired, type, subType, puzzleID, allowDifficulty, thumbnail, uv);
    }

    /// <summary>Asks for the difficulty alone.</summary>
    public Popup ShowPuzzleDifficulty(PuzzleType type, int subType, int puzzleID)
    {
        if (Panel<PayForPuzzle>(WhichPopup.PayForPuzzle) is { } panel) (panel.Purchased, panel.TokensRequired, panel.Sponsored) = (true, 0, false);
        return Display(new Popup(WhichPopup.PayForPuzzle) { puzzleType = type, puzzleSubType = subType, puzzleID = puzzleID });
    }

    /// <summary>Offers a solved puzzle to be played again.</summary>
    public Popup ShowPlayAgain(int tokens, int tokensRequired, PuzzleType type, int subType, int puzzleID, bool allowDifficulty, Texture? thumbnail, Vector4 uv) =>
        ShowPuzzle(WhichPopup.PuzzleCompletedPlayAgain, tokens, tokensRequired, type, subType, puzzleID, allowDifficulty, thumbnail, uv);

    public Popup ShowPuzzleErrors(PuzzleType type) => Display(new Popup(WhichPopup.PuzzleErrors) { puzzleType = type }, Knock);

    public Popup ShowPictureCrossHelpAvailable() => Display(new Popup(WhichPopup.PictureCrossHelpAvailable), Knock);

    /// <summary>Greets with an event that begins.</summary>
    public Popup ShowEvent_WelcomePhrase(string title, string welcome, string instructions, string remaining)
    {
        Panel<Popup_WelcomePhrase>(WhichPopup.Event_WelcomePhrase)?.Setup(title, welcome, instructions, remaining);
        return Display(new Popup(WhichPopup.Event_WelcomePhrase), Fanfare);
    }

    /// <summary>Asks whether the desktop may remind the player.</summary>
    public Popup ShowAllowNotifications() => Display(new Popup(WhichPopup.AllowNotifications), Knock, 0.1f);

    /// <summary>Asks how the player likes the magazine.</summary>
    public Popup ShowAskForReview() => Display(new Popup(WhichPopup.AskForReview), Knock, 0.2f);

    /// <summary>Invites a player to sign in.</summary>
    public Popup ShowProfileSignInCloudSwitch() => Display(new Popup(WhichPopup.ProfileSignInCloudSwitch), Fanfare);

    /// <summary>Offers a version that is newer than this one.</summary>
    public Popup ShowNewerVersion(string latest)
    {
        if (Panel<SmallQuestion>(WhichPopup.NewerVersion) is { } panel) panel.Sentence.Value = StringTable.Get("prompt_for_update_message", latest, App.version);
        return Display(new Popup(WhichPopup.NewerVersion), Knock);
    }

    /// <summary>Asks whether this computer shall go on by itself.</summary>
    public Popup ShowCloudSignout() => Display(new Popup(WhichPopup.CloudConfirmSignOut), Fanfare);

    /// <summary>Asks whether the server's copy shall take the place of this computer's save.</summary>
    /// <param name="copy">What it holds.</param>
    public Popup ShowCloudRestore(string copy)
    {
        if (Panel<YesNo>(WhichPopup.CloudConfirmRestore) is { } panel) panel.Copy = copy;
        return Display(new Popup(WhichPopup.CloudConfirmRestore), Fanfare);
    }

    /// <summary>Celebrates a new level.</summary>
    public Popup ShowAwardReceived(AchievementAward award)
    {
        Panel<AchievementEarned>(WhichPopup.AwardReceived)?.SetAward(award);
        return Display(new Popup(WhichPopup.AwardReceived), Fanfare);
    }

    /// <summary>Leafs through what is new in this version, perhaps with a reward for coming along.</summary>
    public Popup ShowNewVersion(int coins = 0, int tokens = 0) => Display(new Popup(WhichPopup.NewVersion) { reward_autoTrigger = false, reward_AmountCoin = coins, reward_AmountToken = tokens }, Fanfare);

    /// <summary>Tells the player something that needs no answer.</summary>
    public Popup ShowMessage(string title, string text)
    {
        Panel<MessagePopup>(WhichPopup.Message)?.SetMessage(title, text);
        return Display(new Popup(WhichPopup.Message), Knock);
    }

    private Popup ShowPuzzle(WhichPopup which, int tokens, int tokensRequired, PuzzleType type, int subType, int puzzleID, bool allowDifficulty, Texture? thumbnail, Vector4 uv)
    {
        if (Panel<PuzzlePopup>(which) is { } panel)
        {
            (panel.Purchased, panel.TokensRequired, panel.AllowDifficulty) = (false, tokensRequired, allowDifficulty);
            panel.SetupPuzzleImage(thumbnail, uv);
        }
        return Display(new Popup(which) { cost = tokens, puzzleType = type, puzzleSubType = subType, puzzleID = puzzleID });
    }
}
