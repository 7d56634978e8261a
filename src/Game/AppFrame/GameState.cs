namespace Gridwise.AppFrame;

/// <summary>What the game is showing now, and its clock.</summary>
public sealed partial class GameState : Component
{
    private static readonly WorldLocal<GameState?> Live = new();

    public static GameState? instance => Live.Value is { Destroyed: false } live ? live : null;

    /// <summary>Whether the player has pressed nothing for so many seconds.</summary>
    public static bool BeenIdle(float seconds) => true;

    public void Hidden_Puzzle(PuzzleType type, int id) { }

    public void Hidden_Issue(int id) { }

    public void Hidden_Snippet(int date) { }
}
