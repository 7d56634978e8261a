using System.Numerics;

namespace Gridwise.AppFrame;

/// <summary>Shows one popup at a time and tells whoever asked for it what was pressed.</summary>
public sealed class PopupController : Component
{
    public enum WhichPopup
    {
        Custom = -1,
        Background = 0,
        RestartYesNo = 2,
        OutOfCoins = 3,
        Welcome = 4,
        PuzzleCompletedPlayAgain = 5,
        OutOfTokens = 6,
        DailyReward = 10,
        PayForPuzzle = 11,
        SelectDifficultyLevel = 15,
        PictureCrossHelpAvailable = 18,
        AskForReview = 21,
        NewVersion = 27,
        PuzzleErrors = 28,
    }

    private static readonly WorldLocal<PopupController?> First = new(), Second = new();

    /// <summary>1 for the ordinary popups, any other for those of the start and the new day.</summary>
    public int ID { get; set; } = 1;

    public static PopupController? Instance => First.Value is { Destroyed: false } live ? live : null;

    public static PopupController? Instance2 => Second.Value is { Destroyed: false } live ? live : null;

    /// <summary>Whether a popup shows on either layer.</summary>
    public static bool AnyVisible => Instance?.IsVisible() == true || Instance2?.IsVisible() == true;

    /// <summary>The backdrop stays for the popup that comes next.</summary>
    public bool FreezeBackdrop { get; set; }

    protected override void OnCreated() => (ID == 1 ? First : Second).Value = this;

    public bool IsVisible() => false;

    public void ShowWelcome(Node owner) { }

    public void ShowNewDay(Node owner, int days, int coins, int tokens, int max_days) { }

    public void ShowAskForReview(Node owner) { }

    public void ShowConfirmRestart(Node owner) { }

    public void ShowOutOfCoins(Node owner, int amountRequired) { }

    public void ShowOutOfTokens(Node owner, int amountRequired) { }

    /// <summary>Offers a locked puzzle for its tokens, or for a video of a kind that can be shown; then asks for the difficulty if that is free to choose.</summary>
    /// <param name="tokensRequired">How many tokens the player lacks.</param>
    /// <param name="thumbnail">The puzzle's miniature, of which the given part is shown.</param>
    public void ShowUnlockPuzzle(Node owner, int tokens, int tokensRequired, VideoAds.VideoType videoType, PuzzleType type, int subType, int puzzleID, bool allowDifficulty, Texture? thumbnail, Vector4 uv, bool eventPuzzle) { }

    /// <summary>Asks for the difficulty alone.</summary>
    public void ShowPuzzleDifficulty(Node owner, PuzzleType type, int subType, int puzzleID, bool eventPuzzle) { }

    /// <summary>Offers a solved puzzle to be played again.</summary>
    public void ShowPlayAgain(Node owner, int tokens, int tokensRequired, PuzzleType type, int subType, int puzzleID, bool allowDifficulty, Texture? thumbnail, Vector4 uv, bool eventPuzzle) { }

    public void HideBackdrop() { }

    public void ShowPuzzleErrors(PuzzleType type, Node owner) { }

    public void ShowMessage(string title, string text) { }
}
