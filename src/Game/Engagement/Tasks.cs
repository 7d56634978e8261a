namespace Gridwise.Engagement;

/// <summary>The suggestions for what to play next.</summary>
public sealed partial class Tasks
{
    public enum Task_SlotType
    {
        slotUnknown = -1,
        slot1 = 0,
        slotMax = 7,
    }

    /// <summary>One suggestion.</summary>
    public sealed class Task
    {
        public Issue? issue { get; set; }
        public int pageNumber { get; set; }
        public PuzzleType puzzleType { get; set; }
        public int puzzleID { get; set; }
    }

    public bool BuildTasks() => false;

    public void BuildTasks(bool ditchOldOnes, Task_SlotType previousSlotType) { }

    /// <summary>True when a task was replaced.</summary>
    public bool ReplaceInvalidTasks() => false;

    public Task? GetTask(Task_SlotType slot) => null;

    public bool WillComplete(PuzzleType type, int id) => false;

    /// <summary>A puzzle was solved; true when it was a suggested one.</summary>
    public bool PuzzleCompleted(PuzzleType type, int id, string achievement, bool remote) => false;

    /// <summary>Counts suggestions that were finished on another computer towards the next prize.</summary>
    public void RemotelyAwarded(int amount) { }

    /// <summary>How many of the suggestions that show are solved.</summary>
    public int AmountCompleted() => 0;

    public bool RemotePuzzleCompleted(PuzzleType type, int id) => false;

    public void PlayingPuzzle(PuzzleType type, int id) { }

    public string GetSaveData() => "";

    public void RestoreSaveData(string text) { }
}
