namespace Gridwise.Rules.PicCross;

/// <summary>Reasons about one row or column of a one-colour board, as a player would: no search and no guess.</summary>
public static partial class Solver
{
    /// <summary>The clues with the first and last cell at which each can start when all are packed to the left and to the right.</summary>
    public static List<PCval> computePCvals(List<int> Values, int startPixel, int endPixel)
    {
        var clues = new List<PCval>(Values.Count);
        var position = startPixel;
        for (var index = 0; index < Values.Count; index++)
        {
            clues.Add(new PCval { index = index, value = Values[index], earliestStart = position });
            position += Values[index] + 1;
        }
        var end = endPixel;
        for (var index = clues.Count - 1; index >= 0; index--)
        {
            clues[index].latestStart = end - clues[index].value;
            end = clues[index].latestStart - 1;
        }
        return clues;
    }
}
