namespace Gridwise.Puzzles.Framework;

/// <summary>A notice that tells whether there are any errors, but not where.</summary>
public sealed class ErrorNotice : Toast
{
    // Set by the scene.
    public Icon Sign { get; set; } = null!;

    public void Show(bool anyErrors)
    {
        (Sign.Picture, Sign.Color) = anyErrors ? ("eye", Theme.Action) : ("tick", Theme.Collect);
        Show(StringTable.Get(anyErrors ? "Puzzle_full" : "Puzzle_errors.none"));
    }

    /// <summary>Shows what is left to do.</summary>
    public void ShowTask(string words)
    {
        (Sign.Picture, Sign.Color) = ("pencil", Theme.Action);
        Show(words);
    }
}
