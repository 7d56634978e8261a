namespace Gridwise.Platform;

/// <summary>Desktop notifications, and a scheduler that starts the closed game.</summary>
public interface INotifications
{
    /// <summary>Whether notifications can be shown.</summary>
    Task<bool> Available();

    /// <summary>Shows a notification until it is clicked or closed. Cancelling removes it.</summary>
    /// <returns>True if it was clicked.</returns>
    Task<bool> Show(string title, string text, CancellationToken end);

    /// <summary>Has the closed game started at these local times, and replaces all earlier ones. An empty list cancels them.
    /// Doesn't wait for the desktop.</summary>
    void Schedule(IReadOnlyList<DateTime> times);
}
