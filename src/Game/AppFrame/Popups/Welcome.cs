using System.Globalization;

namespace Gridwise.AppFrame;

/// <summary>A short welcome message, shown on each of the first days.</summary>
public sealed class Welcome : MessagePopup
{
    private const int Days = 7;
    private const int Named = 3;

    // Set by the scene.
    public Text Answer { get; set; } = null!;

    /// <summary>During the start, it lies on the splash, with the magazine's name visible above it.</summary>
    public override bool LeavesLight => GameState.currentState == GameState.STATE.ShowingWelcome;

    public override void Setup(Popup popup)
    {
        var day = Math.Clamp(GameSaveManager.Stats.numWelcomeMessagesShown + 1, 1, Days);
        var (title, message) = (Words("header"), Words("message"));
        if (NewToday() is { } today)
            (title, message) = (today.Title, $"{today.Message}\n\n{message}");
        SetMessage(title, message);
        Answer.Value = StringTable.Get(day == 1 ? "button_start" : "button_continue");
        GameSaveManager.Stats.ShownWelcomeMessage();

        string Words(string part) => StringTable.Get(string.Create(CultureInfo.InvariantCulture, $"welcome_day{day}_{part}"));
    }

    /// <summary>What is new on today's page, for players who came yesterday. Kinds of puzzle that yesterday's page didn't have come first.</summary>
    private static (string Title, string Message)? NewToday()
    {
        if (GameSaveManager.Stats.DaysSince_LastDailyReward() != 1 || ManageIssues.instance is not { } issues)
            return null;
        var today = GameSaveManager.TimeNow();
        var (now, before) = (KindsOn(today), KindsOn(today.AddDays(-1)));
        var named = now.Distinct().OrderBy(before.Contains).Take(Named).Select(static kind => PuzzleDataManager.GetPuzzleName(kind)).ToArray();
        if (named.Length < Named)
            return null;
        var message = StringTable.Get("welcome_today_message", [.. named, Numbers.Text(now.Count - Named)]);
        if (issues.HasNewSpecialIssue)
            message += " " + StringTable.Get("welcome_today_special");
        return (StringTable.Get("welcome_today_header", today.ToString("dddd", StringTable.Dates)), message);

        List<PuzzleType> KindsOn(DateTime day) =>
            issues.FindPage(day, out var page) is { } issue
                ? [.. issue.Pages[page].Puzzles.Where(static puzzle => !puzzle.IsPlaceholder).Select(static puzzle => puzzle.Type)]
                : [];
    }
}
