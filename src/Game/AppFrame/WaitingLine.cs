using System.Collections;

namespace Gridwise.AppFrame;

/// <summary>The order in which waiting messages are shown to the player.</summary>
public enum Turn
{
    /// <summary>What has happened: to the magazine, or to the player's levels.</summary>
    News,
    Welcome,
    DailyReward,
    Event,
    Letter,

    // Of these, one at most is shown after a solved puzzle. At other times there are only two: the invitation to sign in after any puzzle, and a survey on the way from home to a page.
    SignIn,
    Review,
    Reminders,
    Consent,
    Survey,
    Advert,
}

/// <summary>When the player can be spoken to.</summary>
public enum Occasion
{
    /// <summary>His hands rest, wherever he is.</summary>
    Rest,

    /// <summary>He has come to a page, or home.</summary>
    Arrival,

    /// <summary>He has come to a page from home.</summary>
    FromHome,

    /// <summary>He has come to a page from a puzzle that isn't solved.</summary>
    LeftPuzzle,

    /// <summary>He has come to a page, or home, from the reward of a puzzle.</summary>
    AfterPuzzle,
}

/// <summary>The queue of features that have a message or a question for the player. One is shown at a time, and only while nothing covers the screen.</summary>
public static class WaitingLine
{
    private const int PuzzlesBeforeSurveys = 10;

    private static readonly WorldLocal<List<(Turn Turn, Func<Wait?> Speak)>> Speakers = new(static () => []);
    private static readonly WorldLocal<Routine?> Speaking = new();

    /// <summary>The day of the last question that the magazine has asked for its own sake.</summary>
    private const string QuestionKey = "WaitingLine.Question";

    /// <summary>Adds a feature for good; once is enough. Whenever its turn comes, <paramref name="speak"/> shows its message and gives what to wait for until that is closed, or null if there is nothing to say.</summary>
    public static void Join(Turn turn, Func<Wait?> speak)
    {
        var line = Speakers.Value;
        if (!line.Contains((turn, speak))) line.Insert(line.FindLastIndex(other => other.Turn <= turn) + 1, (turn, speak));
    }

    /// <summary>Tells the player something once, as soon as he is free to hear it.</summary>
    public static void Tell(string title, string text) => Tell(() => PopupController.Instance?.ShowMessage(title, text).Closed);

    public static void Tell(Func<Wait?> speak)
    {
        Join(Turn.News, Once);
        if (GameState.IsQuiet) Hear(Occasion.Rest);

        Wait? Once() => Speakers.Value.Remove((Turn.News, Once)) ? speak() : null;
    }

    /// <summary>Shows the messages that are due, one after the other. The caller can wait for the last to be closed.</summary>
    public static Routine? Hear(Occasion occasion)
    {
        if (Speaking.Value is not { Done: false }) Speaking.Value = GameState.instance?.Run(HearAll(occasion));
        return Speaking.Value;
    }

    /// <summary>Between two messages: whoever is on the way to a button doesn't meet the second one there.</summary>
    public static Wait UntilHandRests() => Wait.While(static () => CanBeSpokenTo && !GameState.HandLiesStill);

    private static IEnumerator HearAll(Occasion occasion)
    {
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
        // Midnight waits until the player leaves his page or puzzle.
        Turn.Welcome or Turn.DailyReward => occasion != Occasion.Rest,
        // In a puzzle, resting hands can mean that the player is thinking.
        Turn.Event or Turn.Letter => !Tutorial.IsActive && GameState.currentState is not (GameState.STATE.ShowingPuzzle or GameState.STATE.ShowingPuzzleComplete),
        // The page may lead on into a puzzle at once.
        Turn.Survey when occasion == Occasion.FromHome => !spoken && !Tutorial.IsActive && GameState.currentState == GameState.STATE.ShowingDailyPage,
        // Newcomers aren't asked while they get to know their first pages.
        Turn.Survey when GameSaveManager.Stats.PuzzlesCompleted < PuzzlesBeforeSurveys => false,
        Turn.SignIn => occasion is Occasion.LeftPuzzle or Occasion.AfterPuzzle && !spoken && !Tutorial.IsActive,
        _ => occasion == Occasion.AfterPuzzle && !spoken && !Tutorial.IsActive && !(IsQuestion(turn) && World.Current.Preferences.GetInt(QuestionKey) == GameSaveManager.DateNow_Int),
    };

    /// <summary>All of these become due after about ten puzzles. A day has room for one.</summary>
    private static bool IsQuestion(Turn turn) => turn is Turn.Review or Turn.Reminders or Turn.Consent;

    private static Wait? Ask(Turn turn, Func<Wait?> speak)
    {
        Wait? end = null;
        World.Current.Guard($"Speaking: {turn}", () => end = speak());
        if (end is not null && IsQuestion(turn)) World.Current.Preferences.SetInt(QuestionKey, GameSaveManager.DateNow_Int);
        return end;
    }
}
