namespace Gridwise.Player.Engagement;

/// <summary>A suggestion that the player has followed to its end. It is counted, and its prize is in the player's hands, before anything of it is shown.</summary>
/// <param name="Done">How many of the round are finished now.</param>
/// <param name="Prize">The bonus card that came with the last of them, or null.</param>
public sealed record FinishedTask(Tasks.Task Task, int Done, string? Prize)
{
    /// <summary>Counts the finished suggestions; null when there is none. Of several, the one of the lowest slot is shown.</summary>
    public static FinishedTask? Take()
    {
        var tasks = GameSaveManager.tasks;
        Tasks.Task? shown = null;
        for (var slot = (int)Tasks.Task_SlotType.slotMax - 1; slot >= 0; slot--)
        {
            if (tasks.GetTask((Tasks.Task_SlotType)slot) is not { completed: true } task) continue;
            shown = task;
            Analytics.Record_SuggestionCompleted(slot);
            tasks.Remove(task);
        }
        if (shown is null) return null;
        tasks.RemoveCompletedOrInvalidTasks();
        var done = Tasks.totalTasksToGetAPrize - tasks.tasksRemainingBeforePrize;
        if (tasks.tasksRemainingBeforePrize > 0) return new(shown, done, null);
        var prize = GameSaveManager.rewards.GetGiftcardReward();
        Analytics.Record_BonusCardAwarded(prize);
        GameSaveManager.rewards.StoreGiftcardReward(prize);
        tasks.ResetProgress();
        return new(shown, done, prize);
    }

    /// <summary>What took its place, or else another one on the same page.</summary>
    public Tasks.Task? FindNext()
    {
        var tasks = GameSaveManager.tasks;
        tasks.BuildTasks();
        if (tasks.GetTask(Task.slotType) is { } same) return same;
        for (var slot = Tasks.Task_SlotType.slot1; slot < Tasks.Task_SlotType.slotMax; slot++)
            if (tasks.GetTask(slot) is { } task && task.issue == Task.issue && task.pageNumber == Task.pageNumber) return task;
        return null;
    }
}
