namespace Gridwise.Puzzles.Digits;

/// <summary>Creates started puzzles for the gallery.</summary>
public static class DigitSample
{
    /// <summary>Reveals the cells of the difficulty, writes a digit into every n-th cell, and adds all pencil marks.</summary>
    public static TModel Begun<TModel>(this TModel model, int every)
        where TModel : DigitPuzzle
    {
        model.Restart();
        model.PerformDifficultyReveal();
        var entry = new DigitCell();
        for (var cell = 0; cell < model.Width * model.Height; cell += every)
        {
            model.SetupCell(cell, entry);
            if (entry.Solution == 0 || entry.IsFixed())
                continue;
            entry.PenNumber(entry.Solution, false);
            model.StoreCell(cell, entry);
        }
        model.computeAllPencilNumbers();
        return model;
    }
}
