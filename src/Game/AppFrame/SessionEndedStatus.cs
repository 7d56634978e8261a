/*
 * Takes a snapshot of the account, puzzle and balances whenever the game is paused, and stores it
 * as JSON in the preferences. On the next start it is read back, compared with the live account
 * and written to the log as one line. The stored snapshot and the static comparisons share one
 * field, so the comparisons refer to the previous session only until the first recorded pause, and
 * to that pause afterwards.
 */
using System.Text.Json;

namespace Gridwise.AppFrame;

/// <summary>Records the state at the end of each session: the account, the open puzzle and the balances.
/// The next session adds that to the help desk's log, where it may explain lost progress.</summary>
public sealed class SessionEndedStatus : Singleton<SessionEndedStatus>
{
    private const string PrefsKey = "QVXL-SessionEndStatus";

    /// <summary>
    /// Null until the start has read a record, and still null afterwards if there was none or it
    /// was unreadable.
    /// </summary>
    private SessionEndedData? currentData;

    /// <summary>Whether the account has changed since the last session. False if there was none.</summary>
    public static bool FirebaseSignedInStatusDiffers => Last is { } last && last.FirebaseSignedIn != Now.FirebaseSignedIn;

    public static bool FirebaseProviderDiffers => Last is { } last && last.FirebaseProvider != Now.FirebaseProvider;

    public static bool FirebaseUserIdDiffers => Last is { } last && last.FirebaseId != Now.FirebaseId;

    public static bool FirebaseAnyStatusDiffers => FirebaseSignedInStatusDiffers || FirebaseProviderDiffers || FirebaseUserIdDiffers;

    /// <summary>
    /// Null also while no instance exists, which makes each comparison above return false instead
    /// of failing.
    /// </summary>
    private static SessionEndedData? Last => InstanceExists ? Instance.currentData : null;

    private static SessionEndedData Now
    {
        get
        {
            var (account, screens) = (Firebase_FireStoreV2.Account, ScreenTransitions.instance);
            // Leaving a puzzle resets its type but not its ID, so the type decides whether the ID
            // counts; without a puzzle, -1 is stored. A defined type also implies that screens
            // isn't null.
            var puzzle = screens?.screenActivePuzzleType ?? PuzzleType.Undefined;
            return new SessionEndedData
            {
                TimeStamp = World.Clock.Date,
                FirebaseSignedIn = account is not null,
                FirebaseIsAnonymous = account is not null && Firebase_FireStoreV2.Player is null,
                FirebaseProvider = account?.Provider ?? "",
                FirebaseId = account?.Id ?? "",
                PuzzleType = puzzle,
                PuzzleSubType = screens?.screenActivePuzzleSubType ?? 0,
                PuzzleID = puzzle == PuzzleType.Undefined ? -1 : screens!.screenActivePuzzleID,
                Tokens = GameSaveManager.Tokens,
                Coins = GameSaveManager.Coins,
            };
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        currentData = Read(World.Preferences.GetString(PrefsKey));
        if (currentData is not { } last)
            return;
        // An ID of -1 or 0 adds no puzzle to the line.
        var puzzle = last.PuzzleID > 0 ? $" {PuzzleDataManager.GetPuzzleName(last.PuzzleType, last.PuzzleSubType)} {last.PuzzleID}" : "";
        // This needs currentData, set above. With 120 coins and 3 tokens in the same account, the
        // text starts with "c=120 t=3"; after a change of account, balances and puzzle are left
        // out.
        var purse = FirebaseAnyStatusDiffers ? "in another account" : $"c={last.Coins} t={last.Tokens}{puzzle}";
        HSX.Instance?.LogEvent(HSX.AppEventsKey, $"Last session ended {HSX.DateOf(last.TimeStamp)} {purse}");
    }

    /// <summary>Records the state, unless the start wasn't completed; then the previous record stays.</summary>
    protected override void OnPauseChanged(bool paused)
    {
        if (!paused || !Firebase_App.Available || !LoadGridwise.GamePlaying)
            return;
        currentData = Now;
        World.Preferences.SetString(PrefsKey, JsonSerializer.Serialize(currentData));
    }

    private static SessionEndedData? Read(string text)
    {
        try
        {
            // Empty text means no record. Malformed JSON is only logged, so the start continues
            // without one.
            return text.Length > 0 ? JsonSerializer.Deserialize<SessionEndedData>(text) : null;
        }
        catch (JsonException exception)
        {
            World.Log.Warn($"How the last session ended can't be read. {HandwrittenJson.Describe(exception)}");
            return null;
        }
    }

    /// <summary>
    /// The property names are the JSON keys: after a rename, older records yield the default, such
    /// as -1 for PuzzleID.
    /// </summary>
    private sealed record SessionEndedData
    {
        public DateTime TimeStamp { get; init; }
        public bool FirebaseSignedIn { get; init; }
        public bool FirebaseIsAnonymous { get; init; }
        public string FirebaseProvider { get; init; } = "";
        public string FirebaseId { get; init; } = "";
        public PuzzleType PuzzleType { get; init; }
        public int PuzzleSubType { get; init; }
        public int PuzzleID { get; init; } = -1;
        public int Tokens { get; init; }
        public int Coins { get; init; }
    }
}
