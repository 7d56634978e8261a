namespace Gridwise.Ui.Popups;

/// <summary>Methods for showing each popup. Those that need the magazine's data are in <c>MagazinePopups</c>.
/// Each returns a <see cref="Popup"/>, so that a routine can wait for the answer.</summary>
public sealed partial class PopupController
{
    /// <summary>The sounds for opening popups.</summary>
    public const string Fanfare = "PuzzleFinishedPopup3";
    public const string Knock = "PopupOn";

    /// <summary>The popups by their ids.</summary>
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

    /// <summary>Shows a page that the player has opened with a button. It makes no sound, as the button has already made one.</summary>
    public Popup ShowPage(PopupHandler handler) => Display(new Popup(WhichPopup.Custom) { popupHandler = handler, IsPage = true });

    public Popup ShowWelcome() => Display(new Popup(WhichPopup.Welcome), Fanfare);

    public Popup ShowConfirmRestart() => Display(new Popup(WhichPopup.RestartYesNo));

    public Popup ShowOutOfCoins(int amountRequired) => Display(new Popup(WhichPopup.OutOfCoins) { cost = amountRequired });

    public Popup ShowOutOfTokens(int amountRequired) => Display(new Popup(WhichPopup.OutOfTokens) { cost = amountRequired });

    public Popup ShowPuzzleErrors(PuzzleType type) => Display(new Popup(WhichPopup.PuzzleErrors) { puzzleType = type }, Knock);

    public Popup ShowPictureCrossHelpAvailable() => Display(new Popup(WhichPopup.PictureCrossHelpAvailable), Knock);

    /// <summary>Asks whether the game may send reminders as desktop notifications.</summary>
    public Popup ShowAllowNotifications() => Display(new Popup(WhichPopup.AllowNotifications), Knock, 0.1f);

    /// <summary>Asks whether the player likes the magazine.</summary>
    public Popup ShowAskForReview() => Display(new Popup(WhichPopup.AskForReview), Knock, 0.2f);

    /// <summary>Invites the player to sign in.</summary>
    public Popup ShowProfileSignInCloudSwitch() => Display(new Popup(WhichPopup.ProfileSignInCloudSwitch), Fanfare);

    /// <summary>Asks whether to sign out, so that this computer continues without the account.</summary>
    public Popup ShowCloudSignout() => Display(new Popup(WhichPopup.CloudConfirmSignOut), Fanfare);

    /// <summary>Shows what is new in this version, with an optional reward.</summary>
    public Popup ShowNewVersion(int coins = 0, int tokens = 0) =>
        Display(
            new Popup(WhichPopup.NewVersion)
            {
                reward_autoTrigger = false,
                reward_AmountCoin = coins,
                reward_AmountToken = tokens,
            },
            Fanfare
        );

    /// <summary>Shows a message that needs no answer.</summary>
    public Popup ShowMessage(string title, string text)
    {
        Panel<MessagePopup>(WhichPopup.Message)?.SetMessage(title, text);
        return Display(new Popup(WhichPopup.Message), Knock);
    }
}
