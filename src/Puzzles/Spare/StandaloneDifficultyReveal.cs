namespace Gridwise.Puzzles.Spare;

/// <summary>Reveals the cells of the difficulty in a game that runs without the magazine, with the usual animation.</summary>
public sealed class StandaloneDifficultyReveal : Singleton<StandaloneDifficultyReveal>
{
    // Set by the scene.
    public PuzzleScreen gameScreen { get; set; } = null!;
    public DifficultyWipe Wipe { get; set; } = null!;

    public void WipeOn_SpeedPlay()
    {
        if (gameScreen.CanDoDifficultyReveal())
            Wipe.Show(gameScreen.puzzleDifficulty, WipeOn_Done);
    }

    public void WipeOn_Done() => gameScreen.DoDifficultyReveal();
}
