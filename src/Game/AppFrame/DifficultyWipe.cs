using System.Collections;

namespace Gridwise.AppFrame;

/// <summary>The sheet that slides over a board while the cells that the difficulty gives away are filled in.</summary>
public sealed class DifficultyWipe : Component
{
    private const float StaysCovered = 0.6f;

    private Routine? going;

    // Set by the scene.
    public Tween Sheet { get; set; } = null!;
    public Icon Sign { get; set; } = null!;
    public Text Words { get; set; } = null!;

    /// <summary>Covers the board, calls back, and uncovers it again.</summary>
    public void Show(PuzzleDifficulty difficulty, Action covered)
    {
        Sign.Picture = difficulty == PuzzleDifficulty.Medium ? "medium" : "easy";
        Words.Value = StringTable.Of(difficulty);
        Node.Active = true;
        Sheet.Set(false);
        // One that still runs for the game before would switch this one off.
        going?.Stop();
        going = Run(CoverAndGo(covered));
    }

    private IEnumerator CoverAndGo(Action covered)
    {
        Sheet.Open();
        yield return Wait.While(() => Sheet.IsPlaying);
        World.Guard("Filling in the difficulty's cells", covered);
        yield return Wait.Seconds(StaysCovered);
        Sheet.Close();
        yield return Wait.While(() => Sheet.IsPlaying);
        Node.Active = false;
    }
}
