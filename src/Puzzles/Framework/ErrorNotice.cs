namespace Gridwise.Puzzles.Framework;

/// <summary>Tells for a moment whether there are errors on the board, but not where.</summary>
public sealed class ErrorNotice : PassingNotice
{
    // Set by the scene.
    public Icon Sign { get; set; } = null!;

    public void Show(bool anyErrors)
    {
        (Sign.Picture, Sign.Color) = anyErrors ? ("eye", Theme.Action) : ("tick", Theme.Collect);
        Show(StringTable.Get(anyErrors ? "Puzzle_full" : "Puzzle_errors.none"));
    }
}
