namespace Gridwise.Events;

/// <summary>The medal for a finished event, with its texts and pictures.</summary>
public sealed record PuzzleEventAward(int ID, PuzzleEventType Type, int Graphic, string Title, string Description, byte[]? Icon, byte[]? Image);
