using Gridwise.Press.Kinds;
using Gridwise.Rules.ChargeUp;

namespace Gridwise.Press.Tests;

public sealed class CarParkTests
{
    [Theory]
    [InlineData(8)]
    [InlineData(11)]
    [InlineData(14)]
    public void Every_car_park_has_one_solution_and_hints_lead_to_it(int rows)
    {
        var kind = PrintedKinds.Find("chargeup")!;
        for (var seed = 0; seed < 40; seed++)
        {
            var row = kind.Print(kind.Sizes.Single(size => size.Side == rows), PrintContext.ForOne(seed, seed % 5 / 4.0)).Columns.ToDictionary();
            var columns = (int)(long)row["Width"]!;
            var park = ChargeUpContent.Read((byte[])row["Data"]!, columns * rows);
            var search = new CarSearch(park, columns);
            Assert.Equal([string.Concat(park.Select(static type => type == CellType.Car ? 'C' : '.'))], search.Solutions());

            var solver = new CampsiteSolver();
            var player = park.Select(static type => type == CellType.Charger ? (byte)type : (byte)0).ToArray();
            for (var steps = 0; player.Contains((byte)0); steps++)
            {
                solver.Setup(park, search.Rows, search.Columns);
                solver.SetGrid(player);
                var hint = solver.ComputeMove(CampsiteSolver.HighestLevel);
                Assert.True(hint is not null && steps < 200, $"The helper is stuck after {steps} steps, seed {seed}");
                for (var cell = 0; cell < hint.Length; cell++)
                    if (hint[cell] != CampsiteSolver.Unchanged)
                        player[cell] = hint[cell];
            }
            Assert.Equal(park, player.Select(static type => (CellType)type));
        }
    }

    /// <summary>Finds all ways to park by trying every side of each charger.</summary>
    private sealed class CarSearch
    {
        private readonly int columns;
        private readonly int[] chargers;
        private readonly char[] cars;
        private readonly CellType[] park;
        private readonly HashSet<string> found = [];

        public CarSearch(CellType[] park, int columns)
        {
            (this.park, this.columns) = (park, columns);
            cars = [.. Enumerable.Repeat('.', park.Length)];
            chargers = [.. Enumerable.Range(0, park.Length).Where(cell => park[cell] == CellType.Charger)];
            Rows = [.. Enumerable.Range(0, park.Length / columns).Select(y => Enumerable.Range(0, columns).Count(x => park[y * columns + x] == CellType.Car))];
            Columns = [.. Enumerable.Range(0, columns).Select(x => Enumerable.Range(0, Rows.Length).Count(y => park[y * columns + x] == CellType.Car))];
        }

        public int[] Rows { get; }

        public int[] Columns { get; }

        /// <summary>Returns at most two solutions.</summary>
        public IEnumerable<string> Solutions()
        {
            Search(chargers, [.. Rows], [.. Columns]);
            return found;
        }

        private void Search(int[] without, int[] rows, int[] inColumns)
        {
            if (without.Length == 0)
                found.Add(new(cars));
            if (without.Length == 0 || found.Count > 1)
                return;
            var places = without
                .Select(charger =>
                    Around(charger)
                        .Where(cell => Math.Abs(cell % columns - charger % columns) + Math.Abs(cell / columns - charger / columns) == 1 && IsFree(cell))
                        .ToArray()
                )
                .ToArray();
            var reached = places.SelectMany(static cells => cells).Distinct().ToArray();
            if (Enumerable.Range(0, rows.Length).Any(y => reached.Count(cell => cell / columns == y) < rows[y]))
                return;
            if (Enumerable.Range(0, columns).Any(x => reached.Count(cell => cell % columns == x) < inColumns[x]))
                return;
            var tightest = Array.IndexOf(places, places.MinBy(static cells => cells.Length)!);
            foreach (var cell in places[tightest])
            {
                cars[cell] = 'C';
                rows[cell / columns]--;
                inColumns[cell % columns]--;
                Search([.. without.Where((_, i) => i != tightest)], rows, inColumns);
                cars[cell] = '.';
                rows[cell / columns]++;
                inColumns[cell % columns]++;
            }

            bool IsFree(int cell) =>
                park[cell] != CellType.Charger && rows[cell / columns] > 0 && inColumns[cell % columns] > 0 && Around(cell).All(near => cars[near] == '.');
        }

        /// <summary>Returns the cell and its neighbours, diagonal ones included.</summary>
        private IEnumerable<int> Around(int cell) =>
            from y in Enumerable.Range(cell / columns - 1, 3)
            from x in Enumerable.Range(cell % columns - 1, 3)
            where x >= 0 && x < columns && y >= 0 && y < Rows.Length
            select y * columns + x;
    }
}
