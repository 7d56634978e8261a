using System.Globalization;
using System.Text.Json.Nodes;

namespace Gridwise.Player.Engagement;

/// <summary>The suggestions for what to play next, one to a slot, and the count towards the prize for following them.</summary>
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
        /// <summary>A kind the player doesn't know yet.</summary>
        slot4 = 3,
        /// <summary>An achievement that is one puzzle away.</summary>
        slot5 = 4,
        /// <summary>Something begun.</summary>
        slot6 = 5,
        /// <summary>A favourite kind.</summary>
        slot7 = 6,
        slotMax = 7,
    }

    /// <summary>How many suggestions are still to be finished before the next bonus card.</summary>
    public int tasksRemainingBeforePrize { get; private set; } = totalTasksToGetAPrize;

    public IReadOnlyList<Task> ActiveTasks => activeTasks;

    public Task? GetTask(Task_SlotType slot) => activeTasks.Find(task => task.slotType == slot);

    /// <summary>Fills the empty slots, or all of them anew. True when there is a new suggestion.</summary>
    public bool BuildTasks(bool ditchOldOnes = false)
    {
        if (PlayerActivity.Current.IsAtFirstPages) return false;
        if (ditchOldOnes) activeTasks.Clear();
        var any = false;
        for (var slot = Task_SlotType.slot1; slot < Task_SlotType.slotMax; slot++)
        {
            if (GetTask(slot) is not null) continue;
            Task? task = null;
            World.Current.Guard($"Choosing a suggestion for {slot}", () => task = DecideTask(slot));
            if (task is null) continue;
            // What a later slot suggests already moves up to here, and that slot is filled anew.
            var same = activeTasks.FindAll(other => !other.completed && other.IsFor(task.puzzleType, task.puzzleID));
            task.doingIt = same.Exists(other => other.doingIt);
            activeTasks.RemoveAll(same.Contains);
            activeTasks.Add(task);
            any = true;
        }
        return any;
    }

    /// <summary>What the player has just put aside is what to go on with, unless it is suggested already; true when that is new.</summary>
    public bool SuggestUnfinished(PuzzleType type, int id)
    {
        if (PlayerActivity.Current.IsAtFirstPages) return false;
        if (activeTasks.Exists(task => !task.nowInvalid && task.IsFor(type, id)) || !Content.IsPuzzleInProgress(type, id) || Playable(Issues.FindSpecificPuzzle(type, id)) is not { } found) return false;
        activeTasks.RemoveAll(static task => task.slotType == Task_SlotType.slot6);
        var task = Make(Task_SlotType.slot6, Task_Type.suggestion_UnfinishedPuzzle, Priority.Unused, found);
        task.JustPutAside = true;
        activeTasks.Add(task);
        return true;
    }

    /// <summary>The player has come home: what he put aside on a page is a suggestion like any other.</summary>
    public void PageWasLeft()
    {
        foreach (var task in activeTasks) task.JustPutAside = false;
    }

    /// <summary>Replaces what can't be done any more, and what promises free help that a puzzle solved meanwhile has ended; true when something was.</summary>
    public bool ReplaceInvalidTasks()
    {
        if (activeTasks.RemoveAll(static task => task.nowInvalid || task is { taskType: Task_Type.suggestion_SuggestedNewPuzzle, completed: false } && !Content.IsNewTo(task.puzzleType, task.puzzleID)) == 0) return false;
        BuildTasks();
        return true;
    }

    public void RemoveCompletedOrInvalidTasks() => activeTasks.RemoveAll(task => task.completed || task.nowInvalid);

    /// <summary>Takes a completed task away: it counts towards the prize, and that is saved.</summary>
    public void Remove(Task task)
    {
        activeTasks.Remove(task);
        Count(Math.Max(0, tasksRemainingBeforePrize - 1));
    }

    /// <summary>The prize was taken: the next round begins, and is saved.</summary>
    public void ResetProgress() => Count(totalTasksToGetAPrize);

    /// <summary>The next suggestion brings the prize.</summary>
    public void OneAway() => Count(1);

    /// <summary>Counts suggestions that were finished on another computer towards the next prize; one that was won there is taken there.</summary>
    public void RemotelyAwarded(int amount)
    {
        var left = tasksRemainingBeforePrize - amount;
        Count(left >= 1 ? left : totalTasksToGetAPrize - -left % totalTasksToGetAPrize);
    }

    /// <summary>The player opens a puzzle: it counts as chosen where it is suggested. One that was just put aside has to be chosen from its card, or else leaving a puzzle for a moment would make a suggestion of it.</summary>
    public void PlayingPuzzle(PuzzleType type, int id)
    {
        foreach (var task in activeTasks) task.doingIt = task.IsFor(type, id) && (task.doingIt || !task.JustPutAside);
    }

    /// <summary>A puzzle was solved; true when it was a suggested one.</summary>
    public bool PuzzleCompleted(PuzzleType type, int id, AchievementAward? award, bool remote)
    {
        var any = false;
        foreach (var task in activeTasks) any |= task.PuzzleCompleted(type, id, award, remote);
        return any;
    }

    /// <summary>Another computer's save has a puzzle solved; true when it was suggested here.</summary>
    public bool RemotePuzzleCompleted(PuzzleType type, int id)
    {
        var suggested = activeTasks.FindAll(task => task.IsFor(type, id));
        foreach (var task in suggested) task.InvalidateIt();
        return suggested.Count > 0;
    }

    /// <summary>Whether solving a puzzle follows a suggestion.</summary>
    public bool WillComplete(PuzzleType type, int id) => activeTasks.Exists(task => task.doingIt && task.IsFor(type, id));

    /// <summary>How many of the suggestions that show are solved.</summary>
    public int AmountCompleted() => activeTasks.Count(task => task.completed);

    public string GetSaveData() => string.Create(CultureInfo.InvariantCulture, $"{CountTag}{tasksRemainingBeforePrize}");

    public void RestoreSaveData(string text)
    {
        foreach (var item in text.Split(','))
            if (item.StartsWith(CountTag, StringComparison.Ordinal) && int.TryParse(item.AsSpan(CountTag.Length), NumberStyles.None, CultureInfo.InvariantCulture, out var left))
                tasksRemainingBeforePrize = Math.Min(left, totalTasksToGetAPrize);
    }

    /// <summary>The count as it reads in the player's account.</summary>
    internal static JsonObject GetFSSaveDataV2(string saved) => new() { ["Tasks Remaining"] = int.Parse(saved.AsSpan(CountTag.Length), NumberStyles.None, CultureInfo.InvariantCulture), ["AwardID"] = 0 };

    internal static string GotFSSaveDataV2(JsonNode data) => string.Create(CultureInfo.InvariantCulture, $"{CountTag}{(int)data["Tasks Remaining"]!}");

    private void Count(int left)
    {
        tasksRemainingBeforePrize = left;
        GameSaveManager.instance?.SaveSettings();
    }
}
