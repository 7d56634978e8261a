using System.Numerics;

namespace Gridwise.AppFrame;

/// <summary>The popups by name.</summary>
public sealed partial class PopupController
{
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
        NewVersion = 27,
        PuzzleErrors = 28,
        CloudConfirmSignOut = 29,
        Event_WelcomePhrase = 35,
    }

    public void ShowCustomPopup(Node owner, PopupHandler handler)
    {
        Display(new Popup(WhichPopup.Custom, owner) { popupHandler = handler });
        Sfx.Play("PuzzleFinishedPopup3");
    }

    public void ShowWelcome(Node owner)
    {
        Display(new Popup(WhichPopup.Welcome, owner));
        Sfx.Play("PuzzleFinishedPopup3");
    }

    public void ShowNewDay(Node owner, int days, int coins, int tokens, int max_days)
    {
        if (coins <= 0 && tokens <= 0)
        {
            owner.Send("HandlePopupButton_Continue", WhichPopup.DailyReward);
            return;
        }
        Panel<DailyRewardGW>(WhichPopup.DailyReward)?.SetStreak(days, max_days);
        GameSaveManager.SetPendingDayReward(tokens, coins);
        Transactions.Awarded_Daily(coins, tokens);
        Display(new Popup(WhichPopup.DailyReward, owner) { reward_AmountCoin = coins, reward_AmountToken = tokens, reward_autoTrigger = false }, 0.25f);
        Sfx.Play("PuzzleFinishedPopup3", 0.25f);
    }

    public void ShowConfirmRestart(Node owner) => Display(new Popup(WhichPopup.RestartYesNo, owner));

    public void ShowOutOfCoins(Node owner, int amountRequired) => Display(new Popup(WhichPopup.OutOfCoins, owner) { cost = amountRequired });

    public void ShowOutOfTokens(Node owner, int amountRequired) => Display(new Popup(WhichPopup.OutOfTokens, owner) { cost = amountRequired });

    /// <summary>Offers a locked puzzle for its tokens; then asks for the difficulty if that is free to choose.</summary>
    /// <param name="tokensRequired">How many tokens the player lacks.</param>
    /// <param name="thumbnail">The puzzle's miniature, of which the given part is shown.</param>
    public void ShowUnlockPuzzle(Node owner, int tokens, int tokensRequired, PuzzleType type, int subType, int puzzleID, bool allowDifficulty, Texture? thumbnail, Vector4 uv) =>
        ShowPuzzle(WhichPopup.PayForPuzzle, owner, tokens, tokensRequired, type, subType, puzzleID, allowDifficulty, thumbnail, uv);

    /// <summary>Asks for the difficulty alone.</summary>
    public void ShowPuzzleDifficulty(Node owner, PuzzleType type, int subType, int puzzleID)
    {
        if (Panel<PayForPuzzle>(WhichPopup.PayForPuzzle) is not { } panel) return;
        panel.Purchased = true;
        panel.TokensRequired = 0;
        Display(new Popup(WhichPopup.PayForPuzzle, owner) { puzzleType = type, puzzleSubType = subType, puzzleID = puzzleID });
    }

    /// <summary>Offers a solved puzzle to be played again.</summary>
    public void ShowPlayAgain(Node owner, int tokens, int tokensRequired, PuzzleType type, int subType, int puzzleID, bool allowDifficulty, Texture? thumbnail, Vector4 uv) =>
        ShowPuzzle(WhichPopup.PuzzleCompletedPlayAgain, owner, tokens, tokensRequired, type, subType, puzzleID, allowDifficulty, thumbnail, uv);

    public void ShowPuzzleErrors(PuzzleType type, Node owner)
    {
        Display(new Popup(WhichPopup.PuzzleErrors, owner) { puzzleType = type });
        Sfx.Play("PopupOn");
    }

    public void ShowPictureCrossHelpAvailable(Node owner)
    {
        Display(new Popup(WhichPopup.PictureCrossHelpAvailable, owner));
        Sfx.Play("PopupOn");
    }

    /// <summary>Greets with an event that begins.</summary>
    public void ShowEvent_WelcomePhrase(string title, string welcome, string instructions, string remaining)
    {
        Panel<Popup_WelcomePhrase>(WhichPopup.Event_WelcomePhrase)?.Setup(title, welcome, instructions, remaining);
        Display(new Popup(WhichPopup.Event_WelcomePhrase, null));
        Sfx.Play("PuzzleFinishedPopup3");
    }

    /// <summary>Asks whether this computer shall go on by itself.</summary>
    public void ShowCloudSignout(Node owner)
    {
        Display(new Popup(WhichPopup.CloudConfirmSignOut, owner));
        Sfx.Play("PuzzleFinishedPopup3");
    }

    /// <summary>Celebrates a new level.</summary>
    public void ShowAwardReceived(AchievementAward award)
    {
        Panel<AchievementEarned>(WhichPopup.AwardReceived)?.SetAward(award);
        Display(new Popup(WhichPopup.AwardReceived, null));
        Sfx.Play("PuzzleFinishedPopup3");
    }

    /// <summary>Leafs through what is new in this version.</summary>
    public void ShowNewVersion(Node? owner)
    {
        Display(new Popup(WhichPopup.NewVersion, owner));
        Sfx.Play("PuzzleFinishedPopup3");
    }

    /// <summary>Tells the player something that needs no answer.</summary>
    public void ShowMessage(string title, string text)
    {
        Panel<MessagePopup>(WhichPopup.Message)?.SetMessage(title, text);
        Display(new Popup(WhichPopup.Message, null));
        Sfx.Play("PopupOn");
    }

    private void ShowPuzzle(WhichPopup which, Node owner, int tokens, int tokensRequired, PuzzleType type, int subType, int puzzleID, bool allowDifficulty, Texture? thumbnail, Vector4 uv)
    {
        if (Panel<PuzzlePopup>(which) is not { } panel) return;
        panel.Purchased = false;
        panel.TokensRequired = tokensRequired;
        panel.AllowDifficulty = allowDifficulty;
        panel.SetupPuzzleImage(thumbnail, uv);
        Display(new Popup(which, owner) { cost = tokens, puzzleType = type, puzzleSubType = subType, puzzleID = puzzleID });
    }
}
