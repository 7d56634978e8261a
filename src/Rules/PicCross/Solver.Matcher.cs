namespace Gridwise.Rules.PicCross;

public static partial class Solver
{
    /// <summary>Finds which clue each run of filled cells belongs to.</summary>
    public static partial class Matcher
    {
        public static List<PCmatch> Find(List<PCpixel> Pixels, List<int> Values) => FindCore(Pixels, Values, out _);

        public static List<PCmatch> FindCore(List<PCpixel>? Pixels, List<int> Values, out List<PCval>? valuesToFind) => throw new NotImplementedException();
    }
}
