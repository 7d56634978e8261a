namespace Gridwise.Rules.Sudoku;

/// <summary>The cells that a line and a block have in common, and the other cells of each.</summary>
internal sealed record Crossing(byte[] Shared, byte[] Line, byte[] Block)
{
    public static Crossing[] All(SudokuShape shape) =>
        [
            .. from line in shape.Houses.Take(2 * shape.Side)
            from block in shape.Houses.Skip(2 * shape.Side)
            where line.Intersect(block).Any()
            select new Crossing(Bytes(line.Intersect(block)), Bytes(line.Except(block)), Bytes(block.Except(line))),
        ];

    private static byte[] Bytes(IEnumerable<int> cells) => [.. cells.Select(cell => (byte)cell)];
}
