namespace Gridwise.PlayerServices;

/// <summary>A reminder to come.</summary>
/// <param name="number">Tells which one was pressed. Nothing else comes back from the desktop.</param>
/// <param name="time">In the player's own time, wherever he is by then.</param>
/// <param name="repeats">Comes again after so long; never, by default.</param>
public sealed record NotificationConfig(int number, string title, string body, DateTime time, TimeSpan repeats = default);
