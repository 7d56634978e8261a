using Gridwise.Puzzles.Digits;
using Gridwise.Rules.CrossSum;

namespace Gridwise.Puzzles.CrossSum;

public sealed class CrossSumKind : GameKind<PuzzleData_CrossSum>
{
    public override IReadOnlyList<PuzzleType> Types => [PuzzleType.CrossSum];

    public override IEnumerable<Sample<PuzzleData_CrossSum>> Samples =>
        [
            new(
                "Cross sum",
                PuzzleType.CrossSum,
                () => Printed(PuzzleType.CrossSum, 3, PuzzleDifficulty.Medium).Begun(4),
                static game => ((CrossSumGame)game).Clicked_Cell(1)
            ),
        ];

    protected override bool Read(PuzzleData_CrossSum model, PuzzleType type, ContentRow row, byte[]? save, int completion) =>
        model.Create((ulong)(uint)row.Int("PuzzleA") << 32 | (uint)row.Int("PuzzleB"), save, completion);

    protected override GameScreen<PuzzleData_CrossSum> BuildScreen(Node games) => CrossSumScene.Build(games);

    protected override GameView<PuzzleData_CrossSum> BuildMiniature(Node games) => CrossSumScene.BuildMiniature(games);

    /// <summary>The signs are the digits, + - x / between the cells, and = before the totals.</summary>
    public override bool BuildHelp(Node board, IReadOnlyList<string[]> rows)
    {
        const int side = CrossSumContent.Side;
        var lines = new SumLine[2 * side];
        for (var line = 0; line < side; line++)
        {
            var at = 2 * line;
            lines[line] = new(side * line, side * line + 1, side * line + 2, Sign(rows[at][1]), Sign(rows[at][3]), int.Parse(rows[at][2 * side]));
            lines[side + line] = new(line, side + line, 2 * side + line, Sign(rows[1][at]), Sign(rows[3][at]), int.Parse(rows[2 * side][at]));
        }
        DigitDesk.BuildHelp(
            board,
            new CrossSumBoard { Lines = lines },
            [.. Enumerable.Range(0, side * side).Select(cell => DigitDesk.ReadCell<DigitSquare>(rows[cell / side * 2][cell % side * 2]))],
            side
        );
        return true;

        static Operator Sign(string sign) => (Operator)"+-x/".IndexOf(sign[0]);
    }
}
