using Gridwise.Rules.Bridges;

namespace Gridwise.Puzzles.Bridges;

public sealed class BridgesKind : GameKind<PuzzleData_Bridges>
{
    public override IReadOnlyList<PuzzleType> Types => [PuzzleType.Bridges];

    public override IEnumerable<Sample<PuzzleData_Bridges>> Samples =>
        [
            new("Bridges", PuzzleType.Bridges, () => Begun(11, 0.6), static game => ((BridgesGame)game).Clicked_Cell(8 * 3 + 5)),
            new("Bridges, large", PuzzleType.Bridges, () => Begun(14, 0.5)),
        ];

    protected override bool Read(PuzzleData_Bridges model, PuzzleType type, ContentRow row, byte[]? save, int completion) =>
        model.Create(row.Int("Width"), row.Int("Height"), row.Bytes("Data"), save, completion);

    protected override GameScreen<PuzzleData_Bridges> BuildScreen(Node games) => BridgesScene.Build(games);

    protected override GameView<PuzzleData_Bridges> BuildMiniature(Node games) => BridgesScene.BuildMiniature(games);

    /// <summary>Islands are digits, with a plus if selected. Bridges are - and = if horizontal, and | and H if vertical.</summary>
    public override bool BuildHelp(Node board, IReadOnlyList<string[]> rows)
    {
        var cells = rows.SelectMany(static row => row).Select(static _ => new BridgesCell()).ToArray();
        var islands = new List<(byte X, byte Y)>();
        for (var cell = 0; cell < cells.Length; cell++)
        {
            var (x, y) = (cell % rows[0].Length, cell / rows[0].Length);
            if (!int.TryParse(rows[y][x], out var number))
                continue;
            cells[cell].SetupIsland(islands.Count, number);
            cells[cell].Highlight(rows[y][x][0] == '+');
            islands.Add(((byte)x, (byte)y));
        }
        var map = new IslandMap([.. islands]);
        var spans = new BridgeSpan[map.Lanes];
        for (var lane = 0; lane < spans.Length; lane++)
        {
            var (x, y) = map.Place(map[lane].Near);
            spans[lane] = new BridgeSpan
            {
                Bridges = (map[lane].Upright ? rows[y + 1][x] : rows[y][x + 1]) switch
                {
                    "-" or "|" => 1,
                    "=" or "H" => 2,
                    _ => 0,
                },
            };
        }
        board.Add<BridgesBoard>().Show(cells, rows[0].Length, rows.Count, map, spans);
        return true;
    }

    /// <summary>A puzzle with this fraction of its bridges built.</summary>
    private PuzzleData_Bridges Begun(int side, double share)
    {
        var model = Printed(PuzzleType.Bridges, side);
        while (model.Board.Count < share * model.TotalBridges && model.FindHint(new SeededRandom(1), out var lane, out var amount))
            model.JoinIslands(lane, amount);
        return model;
    }
}
