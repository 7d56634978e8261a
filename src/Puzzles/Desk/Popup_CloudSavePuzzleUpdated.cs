namespace Gridwise.Puzzles.Desk;

/// <summary>The notice that the open puzzle was changed on another computer.</summary>
public sealed class Popup_CloudSavePuzzleUpdated : Toast
{
    public enum MessageType
    {
        Update_UndoNotAvailable = 0,
        Update_UndoAvailable = 1,
        Closed = 2,
    }

    /// <summary>It stays until the player closes it or leaves the puzzle, as he may still be at the other computer.</summary>
    protected override void TimeIsOver() { }

    public void ShowMessage(MessageType type) =>
        Show(
            StringTable.Get(
                type switch
                {
                    MessageType.Closed => "saves_puzzle.solved",
                    MessageType.Update_UndoAvailable => "saves_puzzle.undo",
                    _ => "saves_puzzle",
                }
            )
        );
}
