namespace Gridwise.Games.Framework;

/// <summary>The view of one page with its tiles.</summary>
public sealed class DailyPage : Component;
