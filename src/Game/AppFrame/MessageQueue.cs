using System.Collections;

namespace Gridwise.AppFrame;

/// <summary>The order in which waiting messages are shown to the player.</summary>
public enum MessageKind
{
    /// <summary>Events in the magazine, and new levels.</summary>
    News,
    Welcome,
    DailyReward,
    Event,
    Letter,

    // At most one of these is shown after a solved puzzle. At other times there are only two: the invitation to sign in after any puzzle,
    // and a survey when a page is opened from the home screen.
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

/// <summary>The queue of features that have a message or question for the player.
/// One is shown at a time, and only while nothing else covers the screen.</summary>
public static class MessageQueue
{
    private const int PuzzlesBeforeSurveys = 10;

    private static readonly WorldLocal<List<(MessageKind Turn, Func<Wait?> Speak)>> Sources = new(static () => []);
    private static readonly WorldLocal<Routine?> Showing = new();

    /// <summary>The preferences key for the day on which the magazine last asked one of its own questions.</summary>
    private const string QuestionKey = "WaitingLine.Question";

    /// <summary>Adds a feature permanently; adding it again has no effect.
    /// Each time it is its turn, <paramref name="show"/> shows a message and returns what to wait for until it is closed, or null if there is none.</summary>
    public static void Add(MessageKind turn, Func<Wait?> show)
    {
        var line = Sources.Value;
        if (!line.Contains((turn, show)))
            line.Insert(line.FindLastIndex(other => other.Turn <= turn) + 1, (turn, show));
    }

    /// <summary>Shows a message once, as soon as nothing else is open.</summary>
    public static void Enqueue(string title, string text) => Enqueue(() => PopupController.Instance?.ShowMessage(title, text).Closed);

    public static void Enqueue(Func<Wait?> show)
    {
        Add(MessageKind.News, Once);
        if (GameState.IsQuiet)
            ShowDue(Occasion.Rest);

        Wait? Once() => Sources.Value.Remove((MessageKind.News, Once)) ? show() : null;
    }

    /// <summary>Shows all messages that are due, one after the other. The caller can wait until the last one is closed.</summary>
    public static Routine? ShowDue(Occasion occasion)
    {
        var showing = Showing.Value is { Done: false } busy ? busy : null;
        // Only an arrival shows the daily reward, so it takes its turn even if messages are being shown already.
        if (showing is null || occasion == Occasion.Arrival)
            Showing.Value = GameState.instance?.Run(ShowAll(occasion, showing));
        return Showing.Value;
    }

    /// <summary>Waits between two messages until the player is idle, so that a click meant for something else doesn't hit the second one.</summary>
    public static Wait UntilIdle() => Wait.While(static () => CanShow && !GameState.HandLiesStill);

    private static IEnumerator ShowAll(Occasion occasion, Routine? before)
    {
        if (before is not null)
            yield return before;
        var shown = false;
        foreach (var (turn, show) in Sources.Value.ToArray())
        {
            while (MayShow(turn, occasion, shown) && Show(turn, show) is { } end)
            {
                shown = true;
                yield return end;
                yield return UntilIdle();
            }
        }
    }

    private static bool CanShow => Layers.PlayerIsFree && ScreenTransitions.instance is not { LeavesSoon: true };

    private static bool MayShow(MessageKind turn, Occasion occasion, bool shown) =>
        CanShow
        && turn switch
        {
            MessageKind.News => true,
            // After midnight, wait until the player leaves the page or the puzzle.
            MessageKind.Welcome or MessageKind.DailyReward => occasion != Occasion.Rest,
            // During a puzzle, an idle player may be thinking.
            MessageKind.Event or MessageKind.Letter => !Tutorial.IsActive
                && GameState.currentState is not (GameState.STATE.ShowingPuzzle or GameState.STATE.ShowingPuzzleComplete),
            // The page may immediately open a puzzle.
            MessageKind.Survey when occasion == Occasion.FromHome => !shown && !Tutorial.IsActive && GameState.currentState == GameState.STATE.ShowingDailyPage,
            // After a page of a special issue, show the next one rather than a question.
            MessageKind.Review or MessageKind.Survey when HasCompletedSpecialPage => false,
            // Don't ask new players while they are still learning.
            MessageKind.Survey
                when GameSaveManager.Stats.PuzzlesCompleted < PuzzlesBeforeSurveys || AppHistory.Instance.GetDay() < Settings.AdvertsFromDay.Value => false,
            MessageKind.SignIn => occasion is Occasion.LeftPuzzle or Occasion.AfterPuzzle && !shown && !Tutorial.IsActive,
            _ => occasion == Occasion.AfterPuzzle
                && !shown
                && !Tutorial.IsActive
                && !(IsQuestion(turn) && World.Current.Preferences.GetInt(QuestionKey) == GameSaveManager.DateNow_Int),
        };

    private static bool HasCompletedSpecialPage =>
        ManageIssues.IsActiveIssueSpecial && ScreenTransitions.instance?.screen_dailyPage?.HasPageBeenCompleted() == true;

    /// <summary>Whether this is one of the magazine's own questions. They all become due after about ten puzzles, so only one is asked each day.</summary>
    private static bool IsQuestion(MessageKind turn) => turn is MessageKind.Review or MessageKind.Reminders or MessageKind.Consent;

    private static Wait? Show(MessageKind turn, Func<Wait?> show)
    {
        Wait? end = null;
        World.Current.Guard($"Speaking: {turn}", () => end = show());
        if (end is not null && IsQuestion(turn))
            World.Current.Preferences.SetInt(QuestionKey, GameSaveManager.DateNow_Int);
        return end;
    }
}
