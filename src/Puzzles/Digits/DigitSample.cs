namespace Gridwise.Puzzles.Digits;

/// <summary>Puts puzzles of digits under way, for the gallery.</summary>
public static class DigitSample
{
    /// <summary>With what its difficulty gives away, every so many digits written, and all marks noted.</summary>
    public static TModel Begun<TModel>(this TModel model, int every) where TModel : DigitPuzzle
    {
        model.Restart();
        model.PerformDifficultyReveal();
        var entry = new DigitCell();
        for (var cell = 0; cell < model.Width * model.Height; cell += every)
        {
            model.SetupCell(cell, entry);
            if (entry.Solution == 0 || entry.IsFixed()) continue;
            entry.PenNumber(entry.Solution, false);
            model.StoreCell(cell, entry);
        }
        model.computeAllPencilNumbers();
        return model;
    }
}
