namespace Gridwise.Press.Kinds.Futoshiki;

/// <summary>How many signs and digits boards of one size show, and how much effort they are.</summary>
/// <param name="Digits">The most digits that are printed.</param>
/// <param name="Gentle">Signs and digits of a gentle board.</param>
/// <param name="Fewest">About the fewest a board can do with.</param>
/// <param name="Least">The effort that a gentle board takes.</param>
/// <param name="Most">The effort that a demanding one takes.</param>
internal sealed record SignCounts(int Digits, int Gentle, int Fewest, int Least, int Most)
{
    /// <summary>Up to here a board may show more than it needs.</summary>
    private const double Demanding = 0.67;

    public static SignCounts For(int side) => side switch
    {
        4 => new(2, 9, 5, 20, 85),
        5 => new(2, 16, 10, 70, 235),
        6 => new(3, 26, 16, 200, 530),
        _ => new(4, 38, 23, 450, 1000),
    };

    /// <summary>How many signs and digits a board has for a demand; 0 for none that could be left out.</summary>
    public int Wanted(double demand) => demand >= Demanding ? 0 : Gentle - (int)((Gentle - Fewest) * demand / Demanding);

    public double Hardness(double effort, bool isBare) => Math.Clamp((effort - Least) / (Most - Least), 0, isBare ? 1 : Demanding - 0.01);
}
