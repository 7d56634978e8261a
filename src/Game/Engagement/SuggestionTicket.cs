namespace Gridwise.Engagement;

/// <summary>A suggestion as a ticket, with the kind's icon on the stub and the text beside it.</summary>
public sealed class SuggestionTicket : Component
{
    public required Panel Stub { get; init; }
    public required Icon Sign { get; init; }
    public required Text Words { get; init; }

    public void Show(Tasks.Task task)
    {
        Sign.Picture = PuzzleDataManager.GetPuzzleIcon(task.puzzleType);
        // Part of the icon may have the stub's color, and would be invisible.
        Sign.Accent = World.Pictures[Sign.Picture].Drawing?.Accent == Stub.Color ? Theme.OnColour.Fade(0.6f) : null;
        Words.Value = $"<b>{Text.Escape(task.Heading)}</b>\n{Text.Escape(task.Detail)}".TrimEnd();
    }
}
