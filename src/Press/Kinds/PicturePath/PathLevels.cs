using Gridwise.Rules;
using Gridwise.Rules.PicturePath;

namespace Gridwise.Press.Kinds.PicturePath;

/// <summary>Divides a picture into paths for each difficulty, and makes sure that none takes more effort than the next.</summary>
/// <param name="colors">The color of each cell.</param>
/// <param name="alike">The same, but with one color for all those that players could confuse.</param>
internal sealed class PathLevels(int side, int[] colors, int[] alike, PrintContext desk)
{
    /// <summary>Divided by the side length, this is how often a division is tried to get difficulties that differ enough.
    /// Small pictures get more attempts.</summary>
    private const int MostCut = 45;

    /// <summary>The largest share that one number may have among those left at Easy.
    /// If nearly all were the same, they would tell nothing but their color.</summary>
    private const double MostAlike = 0.7;

    /// <summary>If a difficulty takes more than this share of the next one's effort, players may find it the harder one.</summary>
    private const double NearEasy = 0.5;
    private const double NearHard = 0.7;

    private static readonly PuzzleDifficulty[] levels = [PuzzleDifficulty.Easy, PuzzleDifficulty.Medium, PuzzleDifficulty.Hard];

    /// <summary>The divisions for Easy, Medium and Hard. Each leaves paths of several lengths to the player,
    /// and at Hard they grow longer towards Sunday.</summary>
    public PathCutter[] Cut()
    {
        var growth = (int)Math.Round(2 * desk.Demand);
        var medium = Cut(5, 7);
        var between = Effort(medium, 1);
        var easy = Best(4, 7, 0.4, cut => Effort(cut, 0) / between + (Sameness(cut) > MostAlike ? 1 : 0));
        var hard = Best(6, 8 + growth, double.Lerp(0.5, 0.3, desk.Demand), cut => between / Effort(cut, 2));
        // If Easy or Hard doesn't differ enough, it uses the paths of Medium, as long as the easier difficulty still reveals more of them.
        if (Effort(easy, 0) > NearEasy * between && Sameness(medium) <= MostAlike && Effort(medium, 0) < between)
            easy = medium;
        if (between > NearHard * Effort(hard, 2) && between < Effort(medium, 2))
            hard = medium;
        return [easy, medium, hard];
    }

    private PathCutter Cut(int shortest, int longest) => new(side, colors, alike, shortest, longest, desk.Random);

    /// <summary>Returns the first division that is good enough, or else the best of a few.</summary>
    private PathCutter Best(int shortest, int longest, double enough, Func<PathCutter, double> flaws)
    {
        var best = Cut(shortest, longest);
        var fewest = flaws(best);
        for (var draws = 1; draws < MostCut / side && fewest > enough; draws++)
            if (Cut(shortest, longest) is var cut && flaws(cut) is var found && found < fewest)
                (best, fewest) = (cut, found);
        return best;
    }

    private static double Effort(PathCutter cut, int level) => cut.Effort(PathReveal.Longest(levels[level]));

    /// <summary>How frequent the most common number is among those left at Easy, as a share.</summary>
    private static double Sameness(PathCutter cut)
    {
        int[] left = [.. cut.Paths.Select(static path => path.Length).Where(static length => length > PathReveal.Longest(PuzzleDifficulty.Easy))];
        return left.Length == 0 ? 1 : left.CountBy(static length => length).Max(static number => number.Value) / (double)left.Length;
    }
}
