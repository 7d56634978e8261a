namespace Gridwise.Puzzles.Slides;

/// <summary>Creates started slide puzzles for the gallery.</summary>
public static class SlideSample
{
    /// <summary>Reveals the letters of the difficulty, and places every n-th letter.</summary>
    public static TModel Begun<TModel>(this TModel model, int every)
        where TModel : SlidePuzzle
    {
        model.Restart();
        model.PerformDifficultyReveal();
        for (var cell = 0; cell < model.Grid.Solution.Length; cell += every)
            if (model.Grid.IsLetter(cell) && !model.IsFixed(cell))
                model.SetPlayerCell(cell, model.FindSolution(cell));
        return model;
    }

    /// <summary>Fills the grid, with two letters of a line swapped.</summary>
    public static TModel Mixed<TModel>(this TModel model)
        where TModel : SlidePuzzle
    {
        model.Begun(1);
        var cells = Enumerable.Range(0, model.Grid.Solution.Length).Where(cell => model.Grid.IsLetter(cell) && !model.IsFixed(cell)).ToArray();
        var (one, two) = cells
            .SelectMany(one => cells.Select(two => (one, two)))
            .First(pair =>
                model.Grid.Leads(model.GetPlayerData(pair.one), pair.two)
                && model.Grid.Leads(model.GetPlayerData(pair.two), pair.one)
                && !model.Grid.NeededAt(pair.one).Equals(model.Grid.NeededAt(pair.two))
            );
        var (first, second) = (model.GetPlayerData(one), model.GetPlayerData(two));
        model.SetPlayerCell(one, second);
        model.SetPlayerCell(two, first);
        return model;
    }
}
