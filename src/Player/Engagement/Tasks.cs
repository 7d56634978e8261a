using System.Globalization;
using System.Text.Json.Nodes;

namespace Gridwise.Player.Engagement;

/// <summary>Manages the suggestions for what to play next, one in each slot, and counts the finished ones towards the next bonus card.</summary>
public sealed partial class Tasks
{
    public const int MaxSuggestions = 7;
    public const int totalTasksToGetAPrize = 15;

    private const string CountTag = "TRBP";

    private readonly List<Task> activeTasks = [];

    public enum Task_SlotType
    {
        slotUnknown = -1,

        /// <summary>The daily page.</summary>
        slot1 = 0,

        /// <summary>The special issues.</summary>
        slot2 = 1,

        /// <summary>Always empty.</summary>
        slot3 = 2,

        /// <summary>A kind that the player hasn't played yet.</summary>
        slot4 = 3,

        /// <summary>An achievement that is one puzzle away.</summary>
        slot5 = 4,

        /// <summary>An unfinished puzzle.</summary>
        slot6 = 5,

        /// <summary>A favourite kind.</summary>
        slot7 = 6,
        slotMax = 7,
    }

    /// <summary>The number of suggestions to finish before the next bonus card.</summary>
    public int tasksRemainingBeforePrize { get; private set; } = totalTasksToGetAPrize;

    public IReadOnlyList<Task> ActiveTasks => activeTasks;

    public Task? GetTask(Task_SlotType slot) => activeTasks.Find(task => task.slotType == slot);

    /// <summary>Fills the empty slots. Returns true if there is a new suggestion.</summary>
    /// <param name="ditchOldOnes">Whether to replace the existing suggestions, too.</param>
    public bool BuildTasks(bool ditchOldOnes = false)
    {
        if (PlayerActivity.Current.IsAtFirstPages)
            return false;
        if (ditchOldOnes)
            activeTasks.Clear();
        var any = false;
        for (var slot = Task_SlotType.slot1; slot < Task_SlotType.slotMax; slot++)
        {
            if (GetTask(slot) is not null)
                continue;
            Task? task = null;
            World.Current.Guard($"Choosing a suggestion for {slot}", () => task = DecideTask(slot));
            if (task is null)
                continue;
            // If a later slot has the same puzzle, remove it there. That slot gets another one.
            var same = activeTasks.FindAll(other => !other.completed && other.IsFor(task.puzzleType, task.puzzleID));
            task.doingIt = same.Exists(other => other.doingIt);
            activeTasks.RemoveAll(same.Contains);
            activeTasks.Add(task);
            any = true;
        }
        return any;
    }

    /// <summary>Suggests the puzzle that the player has just left unfinished. Returns false if it is suggested already.</summary>
    public bool SuggestUnfinished(PuzzleType type, int id)
    {
        if (PlayerActivity.Current.IsAtFirstPages)
            return false;
        if (
            activeTasks.Exists(task => !task.nowInvalid && task.IsFor(type, id))
            || !Content.IsPuzzleInProgress(type, id)
            || Playable(Issues.FindSpecificPuzzle(type, id)) is not { } found
        )
            return false;
        activeTasks.RemoveAll(static task => task.slotType == Task_SlotType.slot6);
        var task = Make(Task_SlotType.slot6, Task_Type.suggestion_UnfinishedPuzzle, Priority.Unused, found);
        task.JustPutAside = true;
        activeTasks.Add(task);
        return true;
    }

    /// <summary>Called when the player arrives at home. From now on, puzzles that were left unfinished on the page count like any other suggestion.</summary>
    public void PageWasLeft()
    {
        foreach (var task in activeTasks)
            task.JustPutAside = false;
    }

    /// <summary>Replaces obsolete suggestions. This includes those for a new kind that the player has solved meanwhile, as help is no longer free there.
    /// Returns true if any was replaced.</summary>
    public bool ReplaceInvalidTasks()
    {
        if (
            activeTasks.RemoveAll(static task =>
                task.nowInvalid
                || task is { taskType: Task_Type.suggestion_SuggestedNewPuzzle, completed: false } && !Content.IsNewTo(task.puzzleType, task.puzzleID)
            ) == 0
        )
            return false;
        BuildTasks();
        return true;
    }

    public void RemoveCompletedOrInvalidTasks() => activeTasks.RemoveAll(task => task.completed || task.nowInvalid);

    /// <summary>Removes a finished suggestion, counts it towards the next bonus card, and saves that.</summary>
    public void Remove(Task task)
    {
        activeTasks.Remove(task);
        Count(Math.Max(0, tasksRemainingBeforePrize - 1));
    }

    /// <summary>Starts the next round after a bonus card was won, and saves that.</summary>
    public void ResetProgress() => Count(totalTasksToGetAPrize);

    /// <summary>For developers: the next suggestion wins the bonus card.</summary>
    public void OneAway() => Count(1);

    /// <summary>Counts suggestions that were finished on another computer. If that has won a bonus card, the other computer has already credited it.</summary>
    public void RemotelyAwarded(int amount)
    {
        var left = tasksRemainingBeforePrize - amount;
        Count(left >= 1 ? left : totalTasksToGetAPrize - -left % totalTasksToGetAPrize);
    }

    /// <summary>Called when the player opens a puzzle. If it is suggested, it counts as chosen.
    /// But a puzzle that was just left unfinished has to be opened from its card at home; otherwise,
    /// anybody could finish a suggestion by leaving a puzzle for a moment.</summary>
    public void PlayingPuzzle(PuzzleType type, int id)
    {
        foreach (var task in activeTasks)
            task.doingIt = task.IsFor(type, id) && (task.doingIt || !task.JustPutAside);
    }

    /// <summary>Called when a puzzle was solved. Returns true if it was suggested.</summary>
    public bool PuzzleCompleted(PuzzleType type, int id, AchievementAward? award, bool remote)
    {
        var any = false;
        foreach (var task in activeTasks)
            any |= task.PuzzleCompleted(type, id, award, remote);
        return any;
    }

    /// <summary>Called when a puzzle was solved on another computer. Returns true if it was suggested here.</summary>
    public bool RemotePuzzleCompleted(PuzzleType type, int id)
    {
        var suggested = activeTasks.FindAll(task => task.IsFor(type, id));
        foreach (var task in suggested)
            task.InvalidateIt();
        return suggested.Count > 0;
    }

    /// <summary>Whether solving this puzzle would finish a suggestion.</summary>
    public bool WillComplete(PuzzleType type, int id) => activeTasks.Exists(task => task.doingIt && task.IsFor(type, id));

    /// <summary>The number of solved puzzles among the visible suggestions.</summary>
    public int AmountCompleted() => activeTasks.Count(task => task.completed);

    public string GetSaveData() => string.Create(CultureInfo.InvariantCulture, $"{CountTag}{tasksRemainingBeforePrize}");

    public void RestoreSaveData(string text)
    {
        foreach (var item in text.Split(','))
            if (
                item.StartsWith(CountTag, StringComparison.Ordinal)
                && int.TryParse(item.AsSpan(CountTag.Length), NumberStyles.None, CultureInfo.InvariantCulture, out var left)
            )
                tasksRemainingBeforePrize = Math.Min(left, totalTasksToGetAPrize);
    }

    /// <summary>The count in the readable form for the player's account.</summary>
    internal static JsonObject GetFSSaveDataV2(string saved) =>
        new() { ["Tasks Remaining"] = int.Parse(saved.AsSpan(CountTag.Length), NumberStyles.None, CultureInfo.InvariantCulture), ["AwardID"] = 0 };

    internal static string GotFSSaveDataV2(JsonNode data) => string.Create(CultureInfo.InvariantCulture, $"{CountTag}{(int)data["Tasks Remaining"]!}");

    private void Count(int left)
    {
        tasksRemainingBeforePrize = left;
        GameSaveManager.instance?.SaveSettings();
    }
}
