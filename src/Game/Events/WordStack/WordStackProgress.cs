namespace Gridwise.Events.WordStack;

/// <summary>One of the stacks on the event's card, with its progress and a button to play it.</summary>
public sealed class WordStackProgress : Component
{
    private static readonly Color NotYet = Color.Bytes(255, 144, 216);

    public required Text ActionText { get; init; }
    public required Text AmountText { get; init; }
    public required Text DescriptionText { get; init; }
    public required Text InProgressText { get; init; }
    public required Node CompletedMedal { get; init; }
    public required Text CompletedTitle { get; init; }
    public required StackPicture Picture { get; init; }
    public required Button PlayButton { get; init; }

    public WordStackPuzzle? Puzzle { get; private set; }

    /// <param name="startDate">The date on which the stack unlocks.</param>
    /// <param name="collecting">Whether new boxes are opened for this stack.</param>
    public void SetPuzzle(WordStackPuzzle puzzle, string startDate, bool collecting)
    {
        Puzzle = puzzle;
        var (ready, waits) = (puzzle.CanPlay, puzzle is { Available: false, Completed: false });
        ActionText.Value = StringTable.Get(
            puzzle.Completed ? "stack_complete"
            : ready ? "stack_locate"
            : waits ? "stack_soon"
            : collecting ? "stack_collect"
            : "stack_ready"
        );
        AmountText.Value =
            puzzle.Completed || ready ? ""
            : waits ? startDate
            : $"{puzzle.CollectedBlocks * 100 / puzzle.TotalBlocks}%";
        DescriptionText.Value = puzzle.Completed || ready ? "" : StringTable.Get(waits ? "stack_starts" : "stack_collected");
        InProgressText.Value = puzzle.InProgress ? StringTable.Get("stack_found", puzzle.WordsFound, puzzle.Words.Count) : "";
        ActionText.Color = AmountText.Color = DescriptionText.Color = waits ? NotYet : Theme.OnColour;
        CompletedMedal.Active = puzzle.Completed;
        CompletedTitle.Value = puzzle.Completed ? Text.Escape(puzzle.Title) : "";
        Picture.Node.Active = !puzzle.Completed && !puzzle.InProgress;
        Picture.Alpha = waits ? 0.25f : 1;
        Picture.Show(puzzle.PlayerGrid, puzzle.Width, puzzle.Height);
        PlayButton.Node.Active = ready;
    }
}
