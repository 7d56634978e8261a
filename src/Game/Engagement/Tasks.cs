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
        public Task_SlotType slotType { get; set; }

        /// <summary>The suggestion in words, with tags.</summary>
        public string message { get; set; } = "";

        /// <summary>Its puzzle was solved after the player had chosen it.</summary>
        public bool completed { get; set; }

        /// <summary>The player has chosen it.</summary>
        public void DoingIt() { }
    }

    public const int totalTasksToGetAPrize = 15;

    /// <summary>How many suggestions are still to be finished before the next bonus card.</summary>
    public int tasksRemainingBeforePrize { get; private set; } = totalTasksToGetAPrize;

    /// <summary>Takes a task away; one that is completed counts towards the prize, and that is saved.</summary>
    public void Remove(Task? task, bool completed) { }

    public void RemoveCompletedOrInvalidTasks() { }

    /// <summary>The prize was taken: the next round begins, and is saved.</summary>
    public void ResetProgress() { }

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
