namespace Gridwise.Press.Events;

/// <summary>The content of an event.</summary>
/// <param name="Welcome">A line that introduces the event and makes the player curious.</param>
/// <param name="Instructions">The instructions, in one or two sentences.</param>
/// <param name="Pieces">The number of pieces, each won with one puzzle.</param>
/// <param name="PuzzleData">The data of the pieces, in the format of the event's kind.</param>
/// <param name="RevealDescription">The text shown at the end.</param>
/// <param name="RevealImage">A PNG or JPEG picture for the end, or null.</param>
public sealed record EventContent(
    string Title,
    string Welcome,
    string Instructions,
    int Pieces,
    byte[] PuzzleData,
    string RevealDescription,
    byte[]? RevealImage = null
);
