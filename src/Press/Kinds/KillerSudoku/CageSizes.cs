namespace Gridwise.Press.Kinds.KillerSudoku;

/// <summary>The sizes of cages in grids of one size, and the effort that the grids take.</summary>
/// <param name="AtEasy">The most cells in a cage at the Easy difficulty.</param>
/// <param name="AtHard">The most cells in a cage at the Hard difficulty.</param>
/// <param name="Draws">How many divisions into cages are generated to choose from.</param>
/// <param name="Changes">How often a division is changed to bring its effort closer to the wanted one.</param>
/// <param name="Patience">How many attempts are made before the size limit drops by one.</param>
/// <param name="Least">The effort for an easy board.</param>
/// <param name="Most">The effort for a hard board.</param>
internal sealed record CageSizes(int AtEasy, int AtHard, int Draws, int Changes, int Patience, int Least, int Most)
{
    private static readonly CageSizes small = new(2, 4, 11, 10, 6, 32, 50);
    private static readonly CageSizes middle = new(2, 4, 5, 40, 5, 70, 130);
    private static readonly CageSizes large = new(2, 5, 2, 110, 4, 300, 800);

    public static CageSizes For(int side) =>
        side switch
        {
            4 => small,
            6 => middle,
            _ => large,
        };

    public double Wanted(double demand) => double.Lerp(Least, Most, demand);

    public double Hardness(double effort) => Math.Clamp((effort - Least) / (Most - Least), 0, 1);
}
