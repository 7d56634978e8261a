using System.Collections;

namespace Gridwise.Pages;

/// <summary>The steps from clicking the tile to the game: unlock the puzzle, pay, choose a difficulty, start.</summary>
public sealed partial class Puzzle_Panel
{
    private const float PauseBeforeGame = 0.25f;

    private PuzzleType AnalyticsType => PuzzleKinds.MeasuredAs(PuzzleType, SubType);

    public void Clicked()
    {
        if (!HasPuzzle || Badge == TileBadge.Missing)
            return;
        Sfx.Play("SelectPuzzle");
        if (GameState.IsSwitching())
            return;
        DailyPageScreen.instance?.EndBanner();
        dailyPage.FadeOutPanels(this);
        Run(LeadToGame());
    }

    /// <summary>Goes through these steps, and skips those already done.</summary>
    private IEnumerator LeadToGame()
    {
        var popups = PopupController.Instance!;
        var unlocked = IsUnlocked(out var difficulty, out var completed);
        var chooses = dailyPage.SpeedPlayAvailable;
        Popup? asked = null;
        try
        {
            if (completed || (!unlocked && Badge is TileBadge.Price or TileBadge.Show))
            {
                Tutorial.UnlockingPuzzle(PuzzleType);
                asked = AskToPay(popups, completed, chooses);
                yield return asked.NextAnswer();
                if (asked.Answer == PopupButton.Yes && !Pay(completed, asked.toppedUp))
                {
                    asked = popups.ShowOutOfTokens(TokensToPlay);
                    yield return asked.NextAnswer();
                    TurnBack(asked.Answer == PopupButton.Yes ? PopupButton.ShowStore_Tokens : asked.Answer);
                    yield break;
                }
                if (asked.Answer == PopupButton.Continue)
                    Unlock(0, true);
                else if (asked.Answer != PopupButton.Yes)
                {
                    TurnBack(asked.Answer);
                    yield break;
                }
            }
            else if (difficulty != PuzzleDifficulty.NotSpecified)
            {
                RecordResume(difficulty);
                dailyPage.PlayPuzzle(this, difficulty);
                yield break;
            }
            else if (chooses)
            {
                Tutorial.SelectPuzzleDifficiultyShown();
                popups.ShowingEvent(PuzzleType, PuzzleID);
                asked = popups.ShowPuzzleDifficulty(PuzzleType, SubType, PuzzleID);
            }
            if (chooses)
                yield return asked!.NextAnswer();
            if (ChosenIn(asked, chooses) is not { } chosen)
            {
                TurnBack(asked!.Answer);
                yield break;
            }
            Content.SavePuzzleUnlocked(PuzzleType, PuzzleID, chosen);
            RecordStart(chosen, chooses ? asked!.AnswerData : 0);
            UpdateIcons();
            DailyPageScreen.instance?.DisableAllInput();
            yield return Wait.Seconds(PauseBeforeGame);
            dailyPage.PlayPuzzle(this, chosen);
        }
        finally
        {
            // If the tile has got another puzzle meanwhile, close its popup.
            if (asked is { IsOpen: true })
                PopupController.Instance?.HideCurrentPopup();
        }
    }

    private Popup AskToPay(PopupController popups, bool again, bool chooses)
    {
        GetDynamicTexture(out var miniature, out var uv);
        popups.ShowingEvent(again ? null : PuzzleType, PuzzleID);
        if (again)
            return popups.ShowPlayAgain(TokensToPlay, MissingTokens, PuzzleType, SubType, PuzzleID, chooses, miniature, uv);
        var sponsor = Badge == TileBadge.Show ? SponsoredBy : null;
        return popups.ShowUnlockPuzzle(TokensToPlay, MissingTokens, PuzzleType, SubType, PuzzleID, chooses, miniature, uv, sponsor);
    }

    /// <summary>The difficulty that the player has chosen, or null. Issues without a choice are played at the hard level.</summary>
    private static PuzzleDifficulty? ChosenIn(Popup? asked, bool chooses) =>
        (chooses, asked?.Answer) switch
        {
            (false, _) or (_, PopupButton.Hard) => PuzzleDifficulty.Hard,
            (_, PopupButton.Medium) => PuzzleDifficulty.Medium,
            (_, PopupButton.Easy) => PuzzleDifficulty.Easy,
            _ => null,
        };

    /// <summary>Shows the page again if the player doesn't play; or the currency panel, if requested.</summary>
    private void TurnBack(PopupButton answer)
    {
        dailyPage.FadeInPanels(this);
        if (answer == PopupButton.FreeVideoFailed)
        {
            MakeSponsored(null);
            UpdateIcons();
        }
        else if (answer == PopupButton.No)
            Tutorial.UnlockCancelled();
        else if (answer == PopupButton.ShowStore_Tokens)
            CurrencyPanel.instance?.ShowTokens();
        else if (answer == PopupButton.ShowStore_Coins)
            CurrencyPanel.instance?.ShowCoins();
    }

    private int MissingTokens => GameSaveManager.canUse_Tokens(TokensToPlay) ? 0 : TokensToPlay - GameSaveManager.Tokens;

    /// <summary>Pays for the puzzle and saves that it is unlocked. A solved puzzle is cleared.</summary>
    private bool Pay(bool again, bool toppedUp)
    {
        if (!again)
            return Unlock(TokensToPlay, false, toppedUp);
        if (TokensToPlay > 0 && !Transactions.Spent_PuzzleReplayed(TokensToPlay, PuzzleType, PuzzleID))
            return false;
        Analytics.Record_SpendCurrency("PUZZLE-UNLOCK", 0, TokensToPlay);
        Open(TokensToPlay, false);
        return true;
    }

    /// <summary>Unlocks the puzzle for tokens or for an advert.</summary>
    private bool Unlock(int tokens, bool forShow, bool toppedUp = false)
    {
        if (!Transactions.Spent_PuzzleUnlocked(tokens, PuzzleType, PuzzleID, forShow))
            return false;
        if (tokens > 0)
            Analytics.Record_SpendCurrency(toppedUp ? "PUZZLE-UNLOCKED" : "PUZZLE-UNLOCK", 0, tokens);
        Open(tokens, forShow);
        return true;
    }

    private void Open(int tokens, bool forShow)
    {
        RecordUnlocked(tokens, forShow);
        Content.SavePuzzleUnlocked(PuzzleType, PuzzleID, PuzzleDifficulty.NotSpecified);
        UpdateIt();
        DailyPageScreen.instance?.Column.Refresh();
        ScreenTransitions.instance?.screen_HUB?.UpdatePuzzle(false);
    }

    private void RecordUnlocked(int tokens, bool forShow)
    {
        if (DailyType == PuzType.Todays)
            Analytics.Record_PuzzleUnlocked_Todays(AnalyticsType, PuzzleID, forShow, tokens);
        else if (DailyType == PuzType.PreviousDays)
            Analytics.Record_PuzzleUnlocked_Previous(AnalyticsType, PuzzleID, forShow, tokens);
        else if (IntroPuzzle && Tutorial.IsDailyPageTutorialActive())
            Analytics.Record_PuzzleUnlocked_Intro(AnalyticsType, PuzzleID, tokens);
        else if (DailyType == PuzType.Special)
            Analytics.Record_PuzzleUnlocked_Special(AnalyticsType, PuzzleID, tokens);
    }

    private void RecordStart(PuzzleDifficulty difficulty, int cost)
    {
        var replay = Content.IsPuzzleAwarded2(PuzzleType, PuzzleID);
        if (DailyType == PuzType.Todays)
            Analytics.Record_PuzzleStart_Todays(replay, AnalyticsType, PuzzleID, difficulty, cost);
        else if (DailyType == PuzType.PreviousDays)
            Analytics.Record_PuzzleStart_Previous(replay, AnalyticsType, PuzzleID, difficulty, cost);
        else if (DailyType == PuzType.Special)
            Analytics.Record_PuzzleStart_Special(replay, AnalyticsType, PuzzleID, difficulty, cost);
    }

    private void RecordResume(PuzzleDifficulty difficulty)
    {
        if (DailyType == PuzType.Todays)
            Analytics.Record_PuzzleResume_Todays(AnalyticsType, PuzzleID, difficulty);
        else if (DailyType == PuzType.PreviousDays)
            Analytics.Record_PuzzleResume_Previous(AnalyticsType, PuzzleID, difficulty);
        else if (DailyType == PuzType.Special)
            Analytics.Record_PuzzleResume_Special(AnalyticsType, PuzzleID, difficulty);
    }
}
