namespace Gridwise.Puzzles.Desk;

/// <summary>The notice that the open puzzle was changed on another computer.</summary>
public sealed class Popup_CloudSavePuzzleUpdated : Toast
{
    private bool isPlayerBack;

    public enum MessageType
    {
        Update_UndoNotAvailable = 0,
        Update_UndoAvailable = 1,
        Closed = 2,
    }

    /// <summary>It stays while the player may still be at the other computer. Once he has used this one, it goes after its usual time,
    /// as it covers part of the board or the keys.</summary>
    protected override void TimeIsOver()
    {
        if (isPlayerBack)
        {
            Hide();
            return;
        }
        isPlayerBack = World.Input.IdleSeconds < Stays;
        Show();
    }

    public void ShowMessage(MessageType type)
    {
        isPlayerBack = false;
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
}
