namespace Gridwise.Rules.PicCrossColor;

public static partial class Solver
{
    /// <summary>Finds which clue each run of filled cells belongs to.</summary>
    public static partial class Matcher
    {
        public static List<PCmatch> Find(List<PCpixel> Pixels, List<rcVal> Values) => FindCore(Pixels, Values, out _);

        public static List<PCmatch> FindCore(List<PCpixel>? Pixels, List<rcVal> Values, out List<PCval>? valuesToFind) => throw new NotImplementedException();
    }
}
