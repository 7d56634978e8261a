namespace Gridwise.Press.Events;

/// <summary>What an event is about.</summary>
/// <param name="Welcome">The line that makes curious.</param>
/// <param name="Instructions">What to do, in a sentence or two.</param>
/// <param name="Pieces">How many puzzles it takes.</param>
/// <param name="PuzzleData">The pieces, in the form of the kind.</param>
/// <param name="RevealDescription">What is told at the end.</param>
/// <param name="RevealImage">A PNG or JPEG picture to go with it, or null.</param>
public sealed record EventContent(string Title, string Welcome, string Instructions, int Pieces, byte[] PuzzleData, string RevealDescription, byte[]? RevealImage = null);
