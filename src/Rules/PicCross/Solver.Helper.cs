namespace Gridwise.Rules.PicCross;

public static partial class Solver
{
    /// <summary>Finds the next deduction on a line and tells how hard it is.</summary>
    public static partial class Helper
    {
        /// <summary>Makes the next deduction. The cells it changed are marked as altered. With the line's solution (true = filled) at hand, a line without mistakes gets none from it.</summary>
        public static bool Perform(List<PCpixel> pixels, List<int> values, bool advanced, IReadOnlyList<bool>? solution = null) => throw new NotImplementedException();

        /// <summary>How hard the next deduction is: 0 (there is none), 1 (the line is complete) to 3.</summary>
        public static int ComputeLevels(List<PCpixel> pixels, List<int> values, bool advanced, IReadOnlyList<bool>? solution = null) => throw new NotImplementedException();
    }
}
