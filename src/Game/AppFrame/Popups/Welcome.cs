namespace Gridwise.AppFrame;

/// <summary>A short greeting on each of the first days.</summary>
public sealed class Welcome : MessagePopup
{
    private static readonly (string Title, string Message)[] DailyMessages =
    [
        ("Welcome to Gridwise", "A new page of puzzles waits for you every morning. Take your time!"),
        ("Good to see you again", "Solve every puzzle on a page and its day turns to gold in the calendar."),
        ("Did you know?", "Stuck? The buttons below each board help out, and the first ones are free."),
        ("Your third morning in print", "Special issues stand on the shelf below the calendar. They never go out of date."),
        ("Pick your own pace", "Easy and Medium fill in part of the puzzle for you. Hard leaves it all to you."),
        ("Missed a day?", "Nothing is lost: every page of the month stays open, and so does every month before it."),
        ("A week of puzzles", "You have been here a whole week. Thank you for making Gridwise part of your day."),
    ];

    public override void Setup(Popup popup)
    {
        var (title, message) = DailyMessages[Math.Clamp(GameSaveManager.Stats.numWelcomeMessagesShown, 0, DailyMessages.Length - 1)];
        SetMessage(title, message);
        GameSaveManager.Stats.ShownWelcomeMessage();
    }
}
