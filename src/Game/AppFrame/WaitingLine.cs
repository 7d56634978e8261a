using System.Collections;

namespace Gridwise.AppFrame;

/// <summary>The order in which waiting messages are shown to the player.</summary>
public enum Turn
{
    /// <summary>Events in the magazine, and new levels.</summary>
    News,
    Welcome,
    DailyReward,
    Event,
    Letter,

    // At most one of these is shown after a solved puzzle. At other times there are only two: the invitation to sign in after any puzzle, and a survey when a page is opened from the home screen.
    SignIn,
    Review,
    Reminders,
    Consent,
    Survey,
    Advert,
}

/// <summary>The occasions on which messages can be shown.</summary>
public enum Occasion
{
    /// <summary>The player is idle, on any screen.</summary>
    Rest,

    /// <summary>The player has opened a page or the home screen.</summary>
    Arrival,

    /// <summary>The player has opened a page from the home screen.</summary>
    FromHome,

    /// <summary>The player has returned to a page from an unsolved puzzle.</summary>
    LeftPuzzle,

    /// <summary>The player has come to a page or the home screen from the reward screen.</summary>
    AfterPuzzle,
}

/// <summary>The queue of features that have a message or question for the player. One is shown at a time, and only while nothing else covers the screen.</summary>
public static class WaitingLine
{
    private const int PuzzlesBeforeSurveys = 10;

    private static readonly WorldLocal<List<(Turn Turn, Func<Wait?> Speak)>> Speakers = new(static () => []);
    private static readonly WorldLocal<Routine?> Speaking = new();

    /// <summary>The preferences key for the day on which the magazine last asked one of its own questions.</summary>
    private const string QuestionKey = "WaitingLine.Question";

    /// <summary>Adds a feature permanently; adding it again has no effect. Each time it is its turn, <paramref name="speak"/> shows a message and returns what to wait for until it is closed, or null if there is none.</summary>
    public static void Join(Turn turn, Func<Wait?> speak)
    {
        var line = Speakers.Value;
        if (!line.Contains((turn, speak))) line.Insert(line.FindLastIndex(other => other.Turn <= turn) + 1, (turn, speak));
    }

    /// <summary>Shows a message once, as soon as nothing else is open.</summary>
    public static void Tell(string title, string text) => Tell(() => PopupController.Instance?.ShowMessage(title, text).Closed);

    public static void Tell(Func<Wait?> speak)
    {
        Join(Turn.News, Once);
        if (GameState.IsQuiet) Hear(Occasion.Rest);

        Wait? Once() => Speakers.Value.Remove((Turn.News, Once)) ? speak() : null;
    }

    /// <summary>Shows all messages that are due, one after the other. The caller can wait until the last one is closed.</summary>
    public static Routine? Hear(Occasion occasion)
    {
        var speaking = Speaking.Value is { Done: false } busy ? busy : null;
        // Only an arrival shows the daily reward, so it takes its turn even if messages are being shown already.
        if (speaking is null || occasion == Occasion.Arrival) Speaking.Value = GameState.instance?.Run(HearAll(occasion, speaking));
        return Speaking.Value;
    }

    /// <summary>Waits between two messages until the player is idle, so that a click meant for something else doesn't hit the second one.</summary>
    public static Wait UntilHandRests() => Wait.While(static () => CanBeSpokenTo && !GameState.HandLiesStill);

    private static IEnumerator HearAll(Occasion occasion, Routine? before)
    {
        if (before is not null) yield return before;
        var spoken = false;
        foreach (var (turn, speak) in Speakers.Value.ToArray())
        {
            while (MaySpeak(turn, occasion, spoken) && Ask(turn, speak) is { } end)
            {
                spoken = true;
                yield return end;
                yield return UntilHandRests();
            }
        }
    }

    private static bool CanBeSpokenTo => Layers.PlayerIsFree && ScreenTransitions.instance is not { LeavesSoon: true };

    private static bool MaySpeak(Turn turn, Occasion occasion, bool spoken) => CanBeSpokenTo && turn switch
    {
        Turn.News => true,
        // After midnight, wait until the player leaves the page or the puzzle.
        Turn.Welcome or Turn.DailyReward => occasion != Occasion.Rest,
        // During a puzzle, an idle player may be thinking.
        Turn.Event or Turn.Letter => !Tutorial.IsActive && GameState.currentState is not (GameState.STATE.ShowingPuzzle or GameState.STATE.ShowingPuzzleComplete),
        // The page may immediately open a puzzle.
        Turn.Survey when occasion == Occasion.FromHome => !spoken && !Tutorial.IsActive && GameState.currentState == GameState.STATE.ShowingDailyPage,
        // Don't ask new players while they are still learning.
        Turn.Survey when GameSaveManager.Stats.PuzzlesCompleted < PuzzlesBeforeSurveys => false,
        Turn.SignIn => occasion is Occasion.LeftPuzzle or Occasion.AfterPuzzle && !spoken && !Tutorial.IsActive,
        _ => occasion == Occasion.AfterPuzzle && !spoken && !Tutorial.IsActive && !(IsQuestion(turn) && World.Current.Preferences.GetInt(QuestionKey) == GameSaveManager.DateNow_Int),
    };

    /// <summary>Whether this is one of the magazine's own questions. They all become due after about ten puzzles, so only one is asked each day.</summary>
    private static bool IsQuestion(Turn turn) => turn is Turn.Review or Turn.Reminders or Turn.Consent;

    private static Wait? Ask(Turn turn, Func<Wait?> speak)
    {
        Wait? end = null;
        World.Current.Guard($"Speaking: {turn}", () => end = speak());
        if (end is not null && IsQuestion(turn)) World.Current.Preferences.SetInt(QuestionKey, GameSaveManager.DateNow_Int);
        return end;
    }
}
