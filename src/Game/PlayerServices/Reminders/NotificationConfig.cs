namespace Gridwise.PlayerServices;

/// <summary>A scheduled reminder.</summary>
/// <param name="number">Identifies the reminder that was clicked. The desktop returns nothing else.</param>
/// <param name="time">Local time, in whatever time zone the player is then.</param>
/// <param name="repeats">The interval at which it repeats; zero for never.</param>
public sealed record NotificationConfig(int number, string title, string body, DateTime time, TimeSpan repeats = default);
