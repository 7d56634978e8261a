namespace Gridwise.Puzzles.Spare;

/// <summary>Reveals the cells of the difficulty in a game that runs without the magazine, with the usual animation.</summary>
public sealed class StandaloneDifficultyReveal : Singleton<StandaloneDifficultyReveal>
{
    public required PuzzleScreen gameScreen { get; init; }
    public required DifficultyWipe Wipe { get; init; }

    public void WipeOn_SpeedPlay()
    {
        if (gameScreen.CanDoDifficultyReveal())
            Wipe.Show(gameScreen.puzzleDifficulty, WipeOn_Done);
    }

    public void WipeOn_Done() => gameScreen.DoDifficultyReveal();
}
