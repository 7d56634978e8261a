namespace Gridwise.Rules.PictureCross;

/// <summary>Solves a row or column by logic like a player, without searching or guessing. It supports boards with one and with several colours.</summary>
public static partial class Solver
{
    /// <summary>Creates the clues with the first and last cell where each can start. These are found by packing all clues to the left and to the right.
    /// Runs of different colours may touch.</summary>
    public static List<PCval> computePCvals(List<rcVal> Values, int startPixel, int endPixel)
    {
        var clues = new List<PCval>(Values.Count);
        var position = startPixel;
        for (var index = 0; index < Values.Count; index++)
        {
            var clue = Values[index];
            clues.Add(
                new PCval
                {
                    index = index,
                    value = clue.value,
                    color = clue.color,
                    earliestStart = position,
                }
            );
            position += clue.value;
            if (index + 1 < Values.Count && Values[index + 1].color == clue.color)
                position++;
        }
        var end = endPixel;
        for (var index = clues.Count - 1; index >= 0; index--)
        {
            if (index + 1 < clues.Count && clues[index + 1].color == clues[index].color)
                end--;
            end -= clues[index].value;
            clues[index].latestStart = end;
        }
        return clues;
    }
}
