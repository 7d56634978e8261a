namespace Gridwise.Press.Kinds.Futoshiki;

/// <summary>How many clues the boards of one size have, and how much effort they take.</summary>
/// <param name="Digits">The most digits that are given.</param>
/// <param name="Gentle">The number of clues on an easy board.</param>
/// <param name="Fewest">About the least number of clues that a board can have.</param>
/// <param name="Least">The effort for an easy board.</param>
/// <param name="Most">The effort for a hard board.</param>
internal sealed record SignCounts(int Digits, int Gentle, int Fewest, int Least, int Most)
{
    /// <summary>Boards below this demand may have needless clues.</summary>
    private const double Demanding = 0.67;

    public static SignCounts For(int side) =>
        side switch
        {
            4 => new(2, 9, 5, 20, 85),
            5 => new(2, 16, 10, 70, 235),
            6 => new(3, 26, 16, 200, 530),
            _ => new(4, 38, 23, 450, 1000),
        };

    /// <summary>The number of clues for a demand; 0 to remove all needless ones.</summary>
    public int Wanted(double demand) => demand >= Demanding ? 0 : Gentle - (int)((Gentle - Fewest) * demand / Demanding);

    public double Hardness(double effort, bool isBare) => Math.Clamp((effort - Least) / (Most - Least), 0, isBare ? 1 : Demanding - 0.01);
}
