namespace Gridwise.Rules.PictureCross;

public static partial class Solver
{
    /// <summary>A clue of the line, with the length and colour of its run.</summary>
    public sealed class PCval
    {
        public int index;
        public int value;
        public int color;
        public int earliestStart;
        public int latestStart;

        /// <summary>Whether a run completes this clue.</summary>
        public bool struck;

        /// <summary>The run that is linked to this clue.</summary>
        public PCmatch? match;
    }
}
