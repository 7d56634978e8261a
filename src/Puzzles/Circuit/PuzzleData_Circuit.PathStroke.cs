using Gridwise.Rules.Circuit;

namespace Gridwise.Puzzles.Circuit;

public sealed partial class PuzzleData_Circuit
{
    /// <summary>The result of moving a stroke to a cell.</summary>
    public enum Step
    {
        /// <summary>The path can't go there.</summary>
        Refused,

        /// <summary>The path touches itself, so the player has to go back first.</summary>
        Waiting,

        Drawn,

        /// <summary>The path now connects both bulbs.</summary>
        Joined,
    }

    /// <summary>One stroke of the player. It extends, shortens, connects and cuts paths. Paths that it crosses are restored when it goes back.</summary>
    public sealed class PathStroke
    {
        private readonly PuzzleData_Circuit circuit;
        private readonly CellData[] snapshot;

        // The path that is being drawn, from its bulb to the pointer; and the part that was drawn earlier from the other bulb.
        private readonly List<int> activePath = [];
        private readonly List<int> touchingExisting = [];

        /// <summary>The position in the path where it has met the part from the other bulb. The pointer can go on along that part without cutting it.</summary>
        private int meeting = int.MaxValue;

        /// <summary>Starts a stroke with the path in this cell, or with a new one if there is a bulb. An empty cell starts no path.</summary>
        public PathStroke(PuzzleData_Circuit circuit, int cell)
        {
            this.circuit = circuit;
            (Cell, Number) = (cell, Cells[cell].PathID);
            snapshot = [.. Cells];
            if (!Cells[cell].Blank)
            {
                TakeUp(cell);
                foreach (var taken in activePath)
                    snapshot[taken].Clear();
                circuit.FixBrokenPath(Number);
            }
            var hangsOnStart = Cells[activePath.Count > 0 ? activePath[0] : cell].Start;
            touchingExisting.AddRange(
                circuit
                    .Bulbs(bulb => bulb.PathID == Number && bulb.Start != hangsOnStart && !bulb.Blank)
                    .Take(1)
                    .SelectMany(circuit.buildPath)
                    .Except(activePath)
            );
            Touch(cell);
            circuit.Changed();
        }

        /// <summary>The cell under the pointer.</summary>
        public int Cell { get; private set; }

        public int Number { get; }

        private CellData[] Cells => circuit.Player;

        private bool IsClosed => activePath.Count > 1 && Cells[activePath[^1]].StartEnd;

        /// <summary>Follows the pointer, including the cells between two pointer positions.</summary>
        public Step MoveTo(int target)
        {
            var (fromX, fromY, toX, toY) = (Cell % circuit.width, Cell / circuit.width, target % circuit.width, target / circuit.width);
            var steps = Math.Max(Math.Abs(toX - fromX), Math.Abs(toY - fromY));
            var result = Step.Drawn;
            for (var i = 1; i <= steps; i++)
            {
                var next = At(fromY, toY, i) * circuit.width + At(fromX, toX, i);
                result = next % circuit.width != Cell % circuit.width && next / circuit.width != Cell / circuit.width ? TouchAcross(next) : Touch(next);
                if (result == Step.Refused)
                    break;
                Cell = next;
            }
            return result;

            int At(int from, int to, int step) => (int)MathF.Floor(from + (to - from) * (float)step / steps + 0.5f);
        }

        /// <summary>Deletes the path that is being drawn.</summary>
        public void Delete()
        {
            foreach (var cell in activePath)
                Cells[cell].Clear();
            circuit.FixBrokenPath(Number);
            circuit.Changed();
        }

        /// <summary>Moves diagonally, through one of the two cells in between.</summary>
        private Step TouchAcross(int target)
        {
            ReadOnlySpan<int> ways =
            [
                Cell / circuit.width * circuit.width + target % circuit.width,
                target / circuit.width * circuit.width + Cell % circuit.width,
            ];
            foreach (var way in ways)
            {
                if (!Cells[way].Blank || Cells[way].StartEnd && Cells[way].PathID != Number)
                    continue;
                Touch(way);
                return Touch(target);
            }
            foreach (var way in ways)
                if (!Cells[way].StartEnd)
                    return Touch(way) == Step.Refused ? Step.Refused : Touch(target);
            return Step.Refused;
        }

        private Step Touch(int cell)
        {
            if (Cells[cell].Locked || Cells[cell].StartEnd && Cells[cell].PathID != Number)
                return Step.Refused;
            var place = activePath.IndexOf(cell);
            if (place >= 0)
            {
                if (place == activePath.Count - 1 || place >= meeting)
                    return Step.Drawn;
                meeting = int.MaxValue;
                activePath.RemoveRange(place + 1, activePath.Count - place - 1);
                snapshot.CopyTo(Cells, 0);
                circuit.FixBrokenPath(Number);
                Plot();
                return Step.Drawn;
            }
            if (IsClosed)
                return Step.Refused;
            // The pointer may have moved on while the path was waiting for it to return.
            if (activePath.Count > 0 && Directions.To(activePath[^1], cell, circuit.width).From(activePath[^1], circuit.width, circuit.height) != cell)
                return Step.Waiting;
            var met = touchingExisting.IndexOf(cell);
            if (met >= 0)
            {
                meeting = activePath.Count;
                for (var i = met + 1; i < touchingExisting.Count; i++)
                    Cells[touchingExisting[i]].Clear();
                for (var i = met; i >= 0; i--)
                    activePath.Add(touchingExisting[i]);
            }
            else if (circuit.Sparks(activePath).Any())
                return Step.Waiting;
            else
                activePath.Add(cell);
            Plot();
            return IsClosed ? Step.Joined : Step.Drawn;
        }

        /// <summary>Continues an existing path from this cell. Of a complete path, it keeps the longer part, and leaves the rest to the other bulb.</summary>
        private void TakeUp(int cell)
        {
            Follow(cell, static data => data.InDir);
            activePath.Reverse();
            activePath.RemoveAt(activePath.Count - 1);
            var place = activePath.Count;
            Follow(cell, static data => data.OutDir);

            var isJoined = activePath.Count > 1 && Cells[activePath[0]].StartEnd && Cells[activePath[^1]].StartEnd;
            if (!Cells[cell].StartEnd)
            {
                if (isJoined ? place > activePath.Count / 2 : Cells[activePath[0]].StartEnd)
                    activePath.RemoveRange(place + 1, activePath.Count - place - 1);
                else
                    activePath.RemoveRange(0, place);
            }
            else if (!isJoined)
            {
                activePath.Clear();
                activePath.Add(cell);
                Cells[cell].Clear();
            }
            if (activePath[0] == cell)
                activePath.Reverse();
            CutOnwards();
        }

        /// <summary>Adds the cells of a path, starting with this one, up to its end or a bulb.</summary>
        private void Follow(int cell, Func<CellData, Direction> way)
        {
            for (var at = cell; at >= 0 && activePath.Count <= Cells.Length; at = way(Cells[at]).From(at, circuit.width, circuit.height))
            {
                activePath.Add(at);
                if (at != cell && Cells[at].StartEnd)
                    break;
            }
        }

        /// <summary>Makes the path end at the pointer.</summary>
        private void CutOnwards()
        {
            if (Cells[activePath[0]].End)
                Cells[activePath[^1]].InDir = Direction.NotSet;
            else
                Cells[activePath[^1]].OutDir = Direction.NotSet;
        }

        /// <summary>Writes the path to the board, and repairs the paths that it cuts.</summary>
        private void Plot()
        {
            var (columns, rows) = (circuit.width, circuit.height);
            var reversed = Cells[activePath[0]].End;
            var cut = new HashSet<int>();
            for (var i = 1; i < activePath.Count; i++)
            {
                var (from, to) = (activePath[i - 1], activePath[i]);
                var side = Directions.To(from, to, columns);
                if (reversed)
                    (Cells[from].InDir, Cells[to].OutDir) = (side, side.Opposite());
                else
                    (Cells[from].OutDir, Cells[to].InDir) = (side, side.Opposite());
                if (!Cells[to].StartEnd)
                    Cells[to].PathID = Number;
                foreach (var way in Directions.All)
                {
                    var near = way.From(to, columns, rows);
                    if (near >= 0 && Cells[near].PathID != Number && Cells[near].Contains(way.Opposite()))
                        cut.Add(Cells[near].PathID);
                }
            }
            CutOnwards();
            circuit.FixBrokenPath(Number);
            foreach (var path in cut)
                circuit.FixBrokenPath(path);
            circuit.Changed();
        }
    }

    private void Changed()
    {
        ComputeBlank();
        needsSaving = true;
    }
}
