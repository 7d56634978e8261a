namespace Gridwise.Platform;

/// <summary>What the player's desktop does for us: it shows short notes, and wakes a closed game.</summary>
public interface INotifications
{
    /// <summary>Whether notes can be shown here.</summary>
    Task<bool> Available();

    /// <summary>Shows a note until it is pressed or closed, or until the end, which takes it away.</summary>
    /// <returns>True when it was pressed.</returns>
    Task<bool> Show(string title, string text, CancellationToken end);

    /// <summary>Has the closed game woken at these times, in the player's own time; none: never more. Nobody waits for it.</summary>
    void Schedule(IReadOnlyList<DateTime> times);
}
