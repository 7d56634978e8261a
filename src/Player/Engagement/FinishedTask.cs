namespace Gridwise.Player.Engagement;

/// <summary>A suggestion whose puzzle the player has solved. It is counted, and its prize is credited, before any screen shows it.</summary>
/// <param name="Done">How many suggestions of this round are finished now.</param>
/// <param name="Prize">The bonus card for the round's last suggestion, or null.</param>
public sealed record FinishedTask(Tasks.Task Task, int Done, string? Prize)
{
    /// <summary>Counts all finished suggestions, and returns the one to show, which is the one in the lowest slot. Null if there is none.</summary>
    public static FinishedTask? Take()
    {
        var tasks = GameSaveManager.tasks;
        Tasks.Task? shown = null;
        for (var slot = (int)Tasks.Task_SlotType.slotMax - 1; slot >= 0; slot--)
        {
            if (tasks.GetTask((Tasks.Task_SlotType)slot) is not { completed: true } task)
                continue;
            shown = task;
            Analytics.Record_SuggestionCompleted(slot);
            tasks.Remove(task);
        }
        if (shown is null)
            return null;
        tasks.RemoveCompletedOrInvalidTasks();
        var done = Tasks.totalTasksToGetAPrize - tasks.tasksRemainingBeforePrize;
        if (tasks.tasksRemainingBeforePrize > 0)
            return new(shown, done, null);
        var prize = GameSaveManager.rewards.GetGiftcardReward();
        Analytics.Record_BonusCardAwarded(prize);
        GameSaveManager.rewards.StoreGiftcardReward(prize);
        tasks.ResetProgress();
        return new(shown, done, prize);
    }

    /// <summary>The suggestion that replaces this one, or else another one on the same page.</summary>
    public Tasks.Task? FindNext()
    {
        var tasks = GameSaveManager.tasks;
        tasks.BuildTasks();
        if (tasks.GetTask(Task.slotType) is { } same)
            return same;
        for (var slot = Tasks.Task_SlotType.slot1; slot < Tasks.Task_SlotType.slotMax; slot++)
            if (tasks.GetTask(slot) is { } task && task.issue == Task.issue && task.pageNumber == Task.pageNumber)
                return task;
        return null;
    }
}
