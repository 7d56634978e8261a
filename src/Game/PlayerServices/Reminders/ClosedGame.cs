using Gridwise.Platform;

namespace Gridwise.PlayerServices;

/// <summary>Runs when the desktop starts the closed game for a reminder: it shows the reminder, without opening a window or reading the save.</summary>
public static class ClosedGame
{
    /// <summary>How long a reminder can be clicked, how long to wait for a desktop that is still starting, and how often to check that.</summary>
    private static readonly TimeSpan LongestSleep = TimeSpan.FromMinutes(10);
    private static readonly TimeSpan LongestStart = TimeSpan.FromMinutes(1);
    private static readonly TimeSpan CheckInterval = TimeSpan.FromSeconds(5);

    /// <summary>Shows the reminders that are due, until there are no more soon.</summary>
    /// <param name="clock">Returns the player's local time.</param>
    /// <returns>The address to open if the player has clicked the reminder, or null.</returns>
    public static async Task<string?> Remind(string folder, INotifications desktop, Func<DateTime> clock)
    {
        // If the game has been opened meanwhile, it has deleted or replaced the plan.
        while (ReminderPlan.Load(folder) is var plan && plan.TakeDue(clock()) is { } due)
        {
            // Save the plan first, so that no reminder is ever shown twice.
            plan.Save(folder);
            for (var waited = TimeSpan.Zero; !await desktop.Available(); waited += CheckInterval)
            {
                if (waited >= LongestStart)
                    return null;
                await Task.Delay(CheckInterval);
            }
            using var end = new CancellationTokenSource(TimeToPress(plan, clock()));
            if (await desktop.Show(due.title, due.body, end.Token))
                return $"qvxl://reminders/{due.number}";
        }
        return null;
    }

    /// <summary>How long to wait for a click: at most until the next reminder is due.
    /// This process then shows that one, too, as the desktop doesn't start a second one.</summary>
    private static TimeSpan TimeToPress(ReminderPlan plan, DateTime now)
    {
        var next = plan.Waiting is [var first, ..] ? first.time - now + TimeSpan.FromSeconds(1) : LongestSleep;
        return next < TimeSpan.Zero ? TimeSpan.Zero
            : next < LongestSleep ? next
            : LongestSleep;
    }
}
