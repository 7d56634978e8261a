/*
 * Tests the campsite solver on small boards written as text, one for each rule it knows and some
 * that it must refuse. A board's first line is its size, each row ends with its number of tents,
 * and the last line holds the numbers for the columns.
 */
using Gridwise.Rules.ChargeUp;

namespace Gridwise.Rules.Tests;

public sealed class CampsiteSolverTests
{
    /// <summary>Each campsite needs one rule. The expected text shows the changed cells: 1 is grass, 2 a tent, 3 a tree that has its tent.</summary>
    [Theory]
    [InlineData(0, "3x3  ???0  ?T?1  ???0  010", "1-1 --- ---")]
    [InlineData(1, "3x2  T?.0  ?..1  100", "-1- ---")]
    [InlineData(1, "4x1  ?TT?2  1001", "2332")]
    [InlineData(3, "5x3  ?..T?1  T.?T?1  ?.?T?2  10102", "---32 ----- -----")]
    [InlineData(4, "4x4  T??.1  ??T?1  ??T?1  T??.1  1111", "---- -1-- ---- ----")]
    [InlineData(5, "3x3  ?T?1  ?T?1  ?T?1  102", "-32 --1 -32")]
    public void The_easiest_rule_that_finds_anything_gives_the_hint(int level, string campsite, string expected)
    {
        var solver = new CampsiteSolver();
        Assert.True(solver.Setup(campsite.Replace("  ", "\n")));
        // Finding nothing one level lower proves that the hint comes from the rule of this level.
        // Level 0 has nothing below it.
        if (level > 0)
            Assert.Null(solver.ComputeMove(level - 1));
        var hint = solver.ComputeMove(CampsiteSolver.HighestLevel);
        // The hint is one flat list of cells, row after row, so the spaces in the expected text
        // go. In "?TT?2" two open cells must hold two tents, which gives "2332".
        Assert.Equal(expected.Replace(" ", ""), string.Concat(hint!.Select(static type => type == CampsiteSolver.Unchanged ? "-" : type.ToString())));
    }

    [Theory]
    [InlineData("2x1\nT.1\n10", true)]
    [InlineData("2x1\nT^1\n10", false)]
    [InlineData("2x1\nT1\n10", false)]
    [InlineData("2x2\nT.1\n10", false)]
    [InlineData("", false)]
    public void Only_a_text_that_adds_up_is_a_campsite(string text, bool sound) => Assert.Equal(sound, new CampsiteSolver().Setup(text));
}
