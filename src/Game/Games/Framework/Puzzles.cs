namespace Gridwise.Games.Framework;

/// <summary>All game screens, by the kind of puzzle they play, with the header they share.</summary>
public sealed class Puzzles : Component
{
    /// <summary>The screen that plays a kind of puzzle, or null.</summary>
    public PuzzleScreen? Find(PuzzleType type) => null;

    public void ReadyAllScreens() { }

    public void ReadyComplete() { }

    public void TurnOffMenuMorePanel() { }
}
