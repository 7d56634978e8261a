using System.Collections;

namespace Gridwise.Pages;

/// <summary>The way from a press on the tile to its game: unlocking, paying, choosing a difficulty, starting.</summary>
public sealed partial class Puzzle_Panel
{
    private const float PauseBeforeGame = 0.25f;

    private PuzzleType AnalyticsType => PuzzleKinds.MeasuredAs(PuzzleType, SubType);

    public void Clicked()
    {
        if (!HasPuzzle || Badge == TileBadge.Missing) return;
        Sfx.Play("SelectPuzzle");
        if (GameState.IsSwitching()) return;
        var unlocked = IsUnlocked(out var difficulty, out var completed);
        dailyPage.FadeOutPanels(this);
        GetDynamicTexture(out var miniature, out var uv);
        var popups = PopupController.Instance;
        var choice = dailyPage.SpeedPlayAvailable;
        if (completed)
        {
            Tutorial.UnlockingPuzzle(PuzzleType);
            popups?.ShowPlayAgain(Node, TokensToPlay, MissingTokens, PuzzleType, SubType, PuzzleID, choice, miniature, uv);
        }
        else if (!unlocked && Badge == TileBadge.Price)
        {
            Tutorial.UnlockingPuzzle(PuzzleType);
            popups?.ShowUnlockPuzzle(Node, TokensToPlay, MissingTokens, PuzzleType, SubType, PuzzleID, choice, miniature, uv);
        }
        else if (!choice && difficulty == PuzzleDifficulty.NotSpecified) startPuzzle(PuzzleDifficulty.Hard, 0);
        else if (difficulty == PuzzleDifficulty.NotSpecified)
        {
            Tutorial.SelectPuzzleDifficiultyShown();
            popups?.ShowPuzzleDifficulty(Node, PuzzleType, SubType, PuzzleID);
        }
        else
        {
            RecordResume(difficulty);
            dailyPage.PlayPuzzle(this, difficulty);
        }
    }

    // Answers of the popups, which come by name.

    public void HandlePopupButton_Yes(PopupController.WhichPopup type)
    {
        switch (type)
        {
            case PopupController.WhichPopup.PuzzleCompletedPlayAgain:
                if (!Pay()) return;
                if (TokensToPlay > 0) Transactions.Spent_PuzzleReplayed(TokensToPlay, PuzzleType, PuzzleID);
                break;
            case PopupController.WhichPopup.PayForPuzzle:
                if (!Pay()) return;
                BookUnlock();
                break;
            case PopupController.WhichPopup.OutOfTokens:
                HandlePopupButton_ShowStore("tokens");
                return;
            default:
                return;
        }
        savePuzzleChosen(TokensToPlay);
        StartWithoutChoice();
    }

    public void HandlePopupButton_No(PopupController.WhichPopup type)
    {
        dailyPage.FadeInPanels(this);
        Tutorial.UnlockCancelled();
    }

    /// <summary>The popup itself has opened the puzzle.</summary>
    public void HandlePopupButton_Continue(PopupController.WhichPopup type)
    {
        if (type != PopupController.WhichPopup.PayForPuzzle) return;
        savePuzzleChosen(0);
        StartWithoutChoice();
    }

    public void HandlePopupButton_Easy(int cost) => startPuzzle(PuzzleDifficulty.Easy, cost);

    public void HandlePopupButton_Medium(int cost) => startPuzzle(PuzzleDifficulty.Medium, cost);

    public void HandlePopupButton_Hard(int cost) => startPuzzle(PuzzleDifficulty.Hard, cost);

    public void HandlePopupButton_ShowStore(string mode)
    {
        dailyPage.FadeInPanels(this);
        if (mode == "tokens") CurrencyPanel.instance?.ShowTokens();
        else if (mode == "coins") CurrencyPanel.instance?.ShowCoins();
    }

    private int MissingTokens => GameSaveManager.canUse_Tokens(TokensToPlay) ? 0 : TokensToPlay - GameSaveManager.Tokens;

    /// <summary>Takes the price; a player who can't pay is told so, and the page comes back.</summary>
    private bool Pay()
    {
        if (GameSaveManager.spend_Tokens(TokensToPlay)) return true;
        dailyPage.FadeInPanels(this);
        PopupController.Instance?.ShowOutOfTokens(Node, MissingTokens);
        return false;
    }

    private void BookUnlock()
    {
        Transactions.Spent_PuzzleUnlocked(TokensToPlay, PuzzleType, PuzzleID);
        Analytics.Record_SpendCurrency("PUZZLE-UNLOCK", 0, TokensToPlay);
    }

    private void StartWithoutChoice()
    {
        if (!dailyPage.SpeedPlayAvailable) startPuzzle(PuzzleDifficulty.Hard, 0);
    }

    /// <summary>Notes that the puzzle is the player's now; a solved one is empty again.</summary>
    private void savePuzzleChosen(int tokens)
    {
        RecordUnlocked(tokens);
        Content.SavePuzzleUnlocked(PuzzleType, PuzzleID, PuzzleDifficulty.NotSpecified);
        UpdateIt();
        ScreenTransitions.instance?.screen_HUB?.UpdatePuzzle(false);
    }

    private void startPuzzle(PuzzleDifficulty difficulty, int cost)
    {
        Content.SavePuzzleUnlocked(PuzzleType, PuzzleID, difficulty);
        RecordStart(difficulty, cost);
        UpdateIcons();
        DailyPageScreen.instance?.DisableAllInput();
        Run(PlayGameAfterShortDelay_NoReset(difficulty));
    }

    private IEnumerator PlayGameAfterShortDelay_NoReset(PuzzleDifficulty difficulty)
    {
        yield return Wait.Seconds(PauseBeforeGame);
        dailyPage.PlayPuzzle(this, difficulty);
    }

    private void RecordUnlocked(int tokens)
    {
        if (DailyType == PuzType.Todays) Analytics.Record_PuzzleUnlocked_Todays(AnalyticsType, PuzzleID, false, tokens);
        else if (DailyType == PuzType.PreviousDays) Analytics.Record_PuzzleUnlocked_Previous(AnalyticsType, PuzzleID, false, tokens);
        else if (IntroPuzzle && Tutorial.IsDailyPageTutorialActive()) Analytics.Record_PuzzleUnlocked_Intro(AnalyticsType, PuzzleID, tokens);
        else if (DailyType == PuzType.Special) Analytics.Record_PuzzleUnlocked_Special(AnalyticsType, PuzzleID, tokens);
    }

    private void RecordStart(PuzzleDifficulty difficulty, int cost)
    {
        var replay = Content.IsPuzzleAwarded2(PuzzleType, PuzzleID);
        if (DailyType == PuzType.Todays) Analytics.Record_PuzzleStart_Todays(replay, AnalyticsType, PuzzleID, difficulty, cost);
        else if (DailyType == PuzType.PreviousDays) Analytics.Record_PuzzleStart_Previous(replay, AnalyticsType, PuzzleID, difficulty, cost);
        else if (DailyType == PuzType.Special) Analytics.Record_PuzzleStart_Special(replay, AnalyticsType, PuzzleID, difficulty, cost);
    }

    private void RecordResume(PuzzleDifficulty difficulty)
    {
        if (DailyType == PuzType.Todays) Analytics.Record_PuzzleResume_Todays(AnalyticsType, PuzzleID, difficulty);
        else if (DailyType == PuzType.PreviousDays) Analytics.Record_PuzzleResume_Previous(AnalyticsType, PuzzleID, difficulty);
        else if (DailyType == PuzType.Special) Analytics.Record_PuzzleResume_Special(AnalyticsType, PuzzleID, difficulty);
    }
}
