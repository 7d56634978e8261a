using Gridwise.Platform;

namespace Gridwise.PlayerServices;

/// <summary>Shows notes on the player's desktop at their time: while the game is open, and by way of the desktop when it is closed.</summary>
public sealed class MobileNotifications : Component
{
    /// <summary>Seconds from one look at the clock to the next. A minimised game has no frames that could look.</summary>
    private const int Look = 2;

    private static readonly LiveComponent<MobileNotifications> Live = new();
    private static readonly WorldLocal<INotifications?> Platform = new();

    private readonly ReminderPlan plan = new();
    private CancellationTokenSource? away;
    private bool? available;
    private NotificationConfig? clicked;

    public static MobileNotifications? Instance => Live.Value;

    /// <summary>The desktop that the game runs on; null where nobody looks.</summary>
    public static INotifications? Desktop { get => Platform.Value; set => Platform.Value = value; }

    public IReadOnlyList<NotificationConfig> Scheduled => plan.Waiting;

    /// <summary>Whether this desktop shows notes; null until it has been asked.</summary>
    public bool? IsAuthorized() => available;

    /// <summary>Asks the desktop.</summary>
    public async Task Authorize() => available = Desktop is { } desktop && await desktop.Available();

    public void ScheduleNotification(NotificationConfig config)
    {
        plan.Add(config);
        if (away is not null || Desktop is not { } desktop) return;
        away = CancellationTokenSource.CreateLinkedTokenSource(World.Outside);
        var (world, end) = (World, away.Token);
        Task.Run(() => ShowDue(desktop, world, end), CancellationToken.None).Unattended();
    }

    /// <summary>Nothing more comes, and what shows goes.</summary>
    public void ClearAllScheduledNotifications()
    {
        plan.Clear();
        away?.Cancel();
        away?.Dispose();
        away = null;
    }

    /// <summary>The note that has brought the player back. It is told of once.</summary>
    public bool WasNotificationClicked(out int number)
    {
        var note = Interlocked.Exchange(ref clicked, null);
        number = note?.number ?? 0;
        return note is not null;
    }

    protected override void OnCreated() => Live.Value = this;

    /// <summary>The game has the player's eye again: whatever a closed one had left to say is settled.</summary>
    public void TakeOver()
    {
        new ReminderPlan().Save(World.Options.DataFolder);
        if (Desktop is { } desktop) Task.Run(() => desktop.Schedule([])).Unattended();
    }

    /// <summary>From now on the desktop has to wake the game.</summary>
    protected override void OnQuit()
    {
        var waiting = plan.Waiting;
        if (waiting.Count == 0 || Desktop is not { } desktop) return;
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
                if (plan.TakeDue(world.Clock.Date) is { } due) Show(due).Unattended(world.Log);
        }
        catch (OperationCanceledException)
        {
            // The player is back.
        }

        async Task Show(NotificationConfig due)
        {
            if (!await desktop.Show(due.title, due.body, end)) return;
            clicked = due;
            GameWindow.ComeForward();
        }
    }
}
