using Gridwise.Platform;

namespace Gridwise.PlayerServices;

/// <summary>What the desktop wakes while the game is closed: it shows the reminder that is due, and neither opens a window nor reads a save.</summary>
public static class ClosedGame
{
    /// <summary>How long a reminder can be pressed, and how long one waits for a desktop that is only just starting.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromMinutes(10), LongestStart = TimeSpan.FromMinutes(1), Look = TimeSpan.FromSeconds(5);

    /// <summary>Shows what is due by now, and what becomes due meanwhile.</summary>
    /// <param name="clock">Tells the player's time.</param>
    /// <returns>The address that a press leads to, or null.</returns>
    public static async Task<string?> Remind(string folder, INotifications desktop, Func<DateTime> clock)
    {
        // A game that was opened meanwhile has taken the plan away, or left another.
        while (ReminderPlan.Load(folder) is var plan && plan.TakeDue(clock()) is { } due)
        {
            // Whatever becomes of it, none comes twice.
            plan.Save(folder);
            for (var waited = TimeSpan.Zero; !await desktop.Available(); waited += Look)
            {
                if (waited >= LongestStart) return null;
                await Task.Delay(Look);
            }
            using var end = new CancellationTokenSource(TimeToPress(plan, clock()));
            if (await desktop.Show(due.title, due.body, end.Token)) return $"qvxl://reminders/{due.number}";
        }
        return null;
    }

    /// <summary>The next one takes the place of this one: the desktop wakes nobody who is still awake.</summary>
    private static TimeSpan TimeToPress(ReminderPlan plan, DateTime now)
    {
        var next = plan.Waiting is [var first, ..] ? first.time - now + TimeSpan.FromSeconds(1) : Patience;
        return next < TimeSpan.Zero ? TimeSpan.Zero : next < Patience ? next : Patience;
    }
}
