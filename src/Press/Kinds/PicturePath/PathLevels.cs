using Gridwise.Rules;
using Gridwise.Rules.PicturePath;

namespace Gridwise.Press.Kinds.PicturePath;

/// <summary>Cuts a picture once for each level, so that none is more work than the next.</summary>
/// <param name="colors">By cell.</param>
/// <param name="alike">The same with colors that a player could mix up as one.</param>
internal sealed class PathLevels(int side, int[] colors, int[] alike, PrintDesk desk)
{
    /// <summary>So many cells a side are cut anew until levels are well apart; small pictures more often.</summary>
    private const int MostCut = 45;

    /// <summary>The largest share of one number among those that Easy leaves: alone it would tell nothing but its color.</summary>
    private const double MostAlike = 0.7;

    /// <summary>From this share of the next level's work on, a reader can find it the other way round.</summary>
    private const double NearEasy = 0.5, NearHard = 0.7;

    private static readonly PuzzleDifficulty[] levels = [PuzzleDifficulty.Easy, PuzzleDifficulty.Medium, PuzzleDifficulty.Hard];

    /// <summary>The paths at Easy, Medium and Hard. Each leaves numbers of several sizes to the player, and at Hard they grow with the week.</summary>
    public PathCutter[] Cut()
    {
        var growth = (int)Math.Round(2 * desk.Demand);
        var medium = Cut(5, 7);
        var between = Effort(medium, 1);
        var easy = Best(4, 7, 0.4, cut => Effort(cut, 0) / between + (Sameness(cut) > MostAlike ? 1 : 0));
        var hard = Best(6, 8 + growth, double.Lerp(0.5, 0.3, desk.Demand), cut => between / Effort(cut, 2));
        // Where a cut comes too near, the one in the middle serves for two levels: it is easier the more of it is given.
        return [Effort(easy, 0) > NearEasy * between && Sameness(medium) <= MostAlike ? medium : easy, medium, between > NearHard * Effort(hard, 2) ? medium : hard];
    }

    private PathCutter Cut(int shortest, int longest) => new(side, colors, alike, shortest, longest, desk.Random);

    /// <summary>The first cut that is good enough, or else the best of a few.</summary>
    private PathCutter Best(int shortest, int longest, double enough, Func<PathCutter, double> flaws)
    {
        var best = Cut(shortest, longest);
        var fewest = flaws(best);
        for (var draws = 1; draws < MostCut / side && fewest > enough; draws++)
            if (Cut(shortest, longest) is var cut && flaws(cut) is var found && found < fewest) (best, fewest) = (cut, found);
        return best;
    }

    private static double Effort(PathCutter cut, int level) => cut.Effort(PathReveal.Longest(levels[level]));

    /// <summary>The share of the most frequent number among those that Easy leaves.</summary>
    private static double Sameness(PathCutter cut)
    {
        int[] left = [.. cut.Paths.Select(static path => path.Length).Where(static length => length > PathReveal.Longest(PuzzleDifficulty.Easy))];
        return left.Length == 0 ? 1 : left.CountBy(static length => length).Max(static number => number.Value) / (double)left.Length;
    }
}
