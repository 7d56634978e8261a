using Gridwise.Platform;

namespace Gridwise.PlayerServices;

/// <summary>Shows reminders as desktop notifications: by a timer while the game is open, and through the desktop's scheduler when it is closed.</summary>
public sealed class MobileNotifications : Component
{
    /// <summary>Seconds between checks. Uses a timer of its own, as a minimized game draws no frames.</summary>
    private const int Look = 2;

    private static readonly LiveComponent<MobileNotifications> Live = new();
    private static readonly WorldLocal<INotifications?> Platform = new();

    private readonly ReminderPlan plan = new();
    private CancellationTokenSource? away;
    private bool? available;
    private NotificationConfig? clicked;

    public static MobileNotifications? Instance => Live.Value;

    /// <summary>The desktop's notifications; null when the game runs without a window.</summary>
    public static INotifications? Desktop
    {
        get => Platform.Value;
        set => Platform.Value = value;
    }

    public IReadOnlyList<NotificationConfig> Scheduled => plan.Waiting;

    /// <summary>Whether this desktop supports notifications; null until that is known.</summary>
    public bool? IsAuthorized() => available;

    /// <summary>Finds out whether the desktop supports notifications.</summary>
    public async Task Authorize() => available = Desktop is { } desktop && await desktop.Available();

    public void ScheduleNotification(NotificationConfig config)
    {
        plan.Add(config);
        if (away is not null || Desktop is not { } desktop)
            return;
        away = CancellationTokenSource.CreateLinkedTokenSource(World.Outside);
        var (world, end) = (World, away.Token);
        Task.Run(() => ShowDue(desktop, world, end), CancellationToken.None).Unattended();
    }

    /// <summary>Cancels all reminders and removes the one on screen.</summary>
    public void ClearAllScheduledNotifications()
    {
        plan.Clear();
        away?.Cancel();
        away?.Dispose();
        away = null;
    }

    /// <summary>Returns the notification that the player has clicked, once only.</summary>
    public bool WasNotificationClicked(out int number)
    {
        var note = Interlocked.Exchange(ref clicked, null);
        number = note?.number ?? 0;
        return note is not null;
    }

    protected override void OnCreated() => Live.Value = this;

    /// <summary>Called when the game is open again: cancels the reminders that were scheduled for the closed game.</summary>
    public void CancelScheduled()
    {
        new ReminderPlan().Save(World.Options.DataFolder);
        if (Desktop is { } desktop)
            Task.Run(() => desktop.Schedule([])).Unattended();
    }

    /// <summary>Hands the reminders over to the desktop's scheduler.</summary>
    protected override void OnQuit()
    {
        var waiting = plan.Waiting;
        if (waiting.Count == 0 || Desktop is not { } desktop)
            return;
        plan.Save(World.Options.DataFolder);
        desktop.Schedule([.. waiting.Select(static reminder => reminder.time)]);
        ClearAllScheduledNotifications();
    }

    private async Task ShowDue(INotifications desktop, World world, CancellationToken end)
    {
        using var beat = new PeriodicTimer(TimeSpan.FromSeconds(Look));
        try
        {
            while (await beat.WaitForNextTickAsync(end))
                if (plan.TakeDue(world.Clock.Date) is { } due)
                    _ = Show(due).Unattended(world.Log);
        }
        catch (OperationCanceledException)
        {
            // The player is back.
        }

        async Task Show(NotificationConfig due)
        {
            if (!await desktop.Show(due.title, due.body, end))
                return;
            clicked = due;
            GameWindow.ComeForward();
        }
    }
}
