namespace Gridwise.Press.Kinds.KillerSudoku;

/// <summary>How large the cages of one size of Killer Sudoku get, and how much effort that is.</summary>
/// <param name="AtEasy">Most cells of a cage when the player chose Easy.</param>
/// <param name="AtHard">Most cells of a cage when the player chose Hard.</param>
/// <param name="Draws">How many layouts are drawn to choose one from.</param>
/// <param name="Changes">How often a layout is changed to bring it closer to what is wanted.</param>
/// <param name="Patience">How often cages of one size are tried before smaller ones.</param>
/// <param name="Least">The effort that a gentle board takes.</param>
/// <param name="Most">The effort that a demanding one takes.</param>
internal sealed record CageSizes(int AtEasy, int AtHard, int Draws, int Changes, int Patience, int Least, int Most)
{
    private static readonly CageSizes small = new(2, 4, 11, 10, 6, 32, 50), middle = new(2, 4, 5, 40, 5, 70, 130), large = new(2, 5, 2, 110, 4, 300, 800);

    public static CageSizes For(int side) => side switch { 4 => small, 6 => middle, _ => large };

    public double Wanted(double demand) => double.Lerp(Least, Most, demand);

    public double Hardness(double effort) => Math.Clamp((effort - Least) / (Most - Least), 0, 1);
}
