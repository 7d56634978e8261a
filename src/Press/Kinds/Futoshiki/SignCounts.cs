namespace Gridwise.Press.Kinds.Futoshiki;

/// <summary>How many signs and digits boards of one size show, and how that makes them harder.</summary>
/// <param name="Digits">The most digits that are printed.</param>
/// <param name="Gentle">Signs and digits of a gentle board.</param>
/// <param name="Fewest">About the fewest a board can do with.</param>
/// <param name="FewestRounds">In how many rounds the easiest boards are solved.</param>
/// <param name="MostRounds">About the most rounds a board takes.</param>
internal sealed record SignCounts(int Digits, int Gentle, int Fewest, int FewestRounds, int MostRounds)
{
    /// <summary>Up to here a board may show more than it needs.</summary>
    private const double Demanding = 0.67;

    public static SignCounts For(int side) => side switch
    {
        4 => new(2, 9, 5, 2, 8),
        5 => new(2, 16, 10, 5, 14),
        6 => new(3, 26, 16, 9, 21),
        _ => new(4, 38, 23, 12, 29),
    };

    /// <summary>How many signs and digits a board has for a demand; 0 for none that could be left out.</summary>
    public int Wanted(double demand) => demand >= Demanding ? 0 : Gentle - (int)((Gentle - Fewest) * demand / Demanding);

    public double Hardness(int clues, int rounds, bool isBare)
    {
        var bareness = Math.Clamp((double)(Gentle - clues) / (Gentle - Fewest), 0, 1);
        var length = Math.Clamp((double)(rounds - FewestRounds) / (MostRounds - FewestRounds), 0, 1);
        return isBare ? Demanding + (1 - Demanding) * length : (Demanding - 0.01) * (2 * bareness + length) / 3;
    }
}
