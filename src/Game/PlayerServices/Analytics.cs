namespace Gridwise.PlayerServices;

/// <summary>What happens in the game, told to nobody: a service that measures players may be put behind it later.</summary>
public static class Analytics
{
    public static void Initialize() { }

    public static void Record_CurrentScreen(string screenName, string? extra = null) =>
        Firebase_Crashlytics.SetCustomKey("SCREEN", string.IsNullOrEmpty(extra) ? screenName : $"{screenName} - {extra}");

    public static void Record_LoggedIn(string userID) { }
    public static void Record_ABTest(string name) { }
    public static void Record_Notification(int number) { }
    public static void Record_TutorialStart() { }
    public static void Record_TutorialEnd() { }
    public static void Record_HUBUnlocked() { }
    public static void Record_AppQuit(string location) { }
    public static void Record_AppQuit(PuzzleType pt, PuzzleDifficulty pd, int pid, bool completed) { }
    public static void Record_PuzzleCompleted(PuzzleType type, int id) { }
    public static void Record_PuzzleQuit(PuzzleType type, int id, PuzzleDifficulty difficulty, bool completed, int filled, int errors) { }
    public static void Record_PuzzleQuit_Intro(PuzzleType type, int id, bool completed, int filled, int errors) { }
    public static void Record_PuzzleRestarted(PuzzleType type) { }
    public static void Record_PuzzleHelperUsed(PuzzleType type, int puzzleID, string helperName, int coinCost) { }
    public static void Record_PuzzleStart_Todays(bool replay, PuzzleType type, int puzzleID, PuzzleDifficulty difficulty, int cost) { }
    public static void Record_PuzzleStart_Previous(bool replay, PuzzleType type, int puzzleID, PuzzleDifficulty difficulty, int cost) { }
    public static void Record_PuzzleStart_Special(bool replay, PuzzleType type, int puzzleID, PuzzleDifficulty difficulty, int cost) { }
    public static void Record_PuzzleResume_Todays(PuzzleType type, int puzzleID, PuzzleDifficulty difficulty) { }
    public static void Record_PuzzleResume_Previous(PuzzleType type, int puzzleID, PuzzleDifficulty difficulty) { }
    public static void Record_PuzzleResume_Special(PuzzleType type, int puzzleID, PuzzleDifficulty difficulty) { }
    public static void Record_PuzzleUnlocked_Todays(PuzzleType type, int puzzleID, bool sponsored, int tokens) { }
    public static void Record_PuzzleUnlocked_Previous(PuzzleType type, int puzzleID, bool sponsored, int tokens) { }
    public static void Record_PuzzleUnlocked_Special(PuzzleType type, int puzzleID, int tokens) { }
    public static void Record_PuzzleUnlocked_Intro(PuzzleType type, int puzzleID, int tokens) { }
    public static void Record_PuzzleRewardCollected(PuzzleType type, int id, int tokens, int coins, int achievements) { }
    public static void Record_PageCompleted(int date) { }
    public static void Record_SpecialPageCompleted(string title, int pageNumber) { }
    public static void Record_IssueCompleted(int date) { }
    public static void Record_SpecialIssueCompleted(string title) { }
    public static void Record_Achievement(string type, string name) { }
    public static void Record_EarnedCurrency(int coins, int tokens) { }
    public static void Record_SpendCurrency(string item, int coins, int tokens) { }
    public static void Record_Event_Completed(string id, int days) { }
    public static void Record_BonusCardUsed(string card) { }
    public static void Record_BonusCardAwarded(string card) { }
    public static void Record_SuggestionStarted(int slotType) { }
    public static void Record_SuggestionCompleted(int slotType) { }
    public static void Record_AdImpression(string place, string advert, double worth) { }
}
