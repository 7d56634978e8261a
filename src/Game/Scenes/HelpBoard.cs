using SkiaSharp;

namespace Gridwise.Scenes;

/// <summary>Draws the small example boards in the help pages from lines of characters.</summary>
public static class HelpBoard
{
    private const float Largest = 76;
    private const float LargestOfSmall = 100;
    private const float Smallest = 40;

    /// <summary>Whether the board is still legible at this width.</summary>
    public static bool FitsIn(IReadOnlyList<string> lines, float width)
    {
        var board = Read(lines);
        return width / (board.Rows.Max(row => row.Length) + (board.RowClues.Count == 0 ? 0 : board.RowClues.Max(clue => clue.Length))) >= Smallest;
    }

    /// <summary>Draws a board in the middle of the column. Returns its bottom edge.</summary>
    public static float Build(Node page, IReadOnlyList<string> lines, float left, float top, float width)
    {
        var board = Read(lines);
        var columns = board.Rows.Max(row => row.Length);
        var rows = board.Rows.Count;
        var sideClues = board.RowClues.Count == 0 ? 0 : board.RowClues.Max(clue => clue.Length);
        var topClues = board.ColumnClues.Count == 0 ? 0 : board.ColumnClues.Max(clue => clue.Length);
        var cell = Math.Min(columns + sideClues < 4 ? LargestOfSmall : Largest, width / (columns + sideClues));
        var node = Node.At("Board", page, left + (width - (columns + sideClues) * cell) / 2, top, (columns + sideClues) * cell, (rows + topClues) * cell);
        var asPlayed = BuildAsPlayed(node, board, sideClues * cell, topClues * cell);
        node.Add<Shape>(shape =>
            shape.Paint = (painter, _) =>
            {
                if (asPlayed)
                    Clues(painter, board, sideClues * cell, topClues * cell, cell);
                else
                    Paint(painter, board, columns, sideClues, topClues, cell);
            }
        );
        return top + node.Rect.Height;
    }

    private sealed class Board
    {
        public string Kind = "";
        public readonly List<string[]> Rows = [];
        public readonly List<string[]> RowClues = [];
        public readonly List<string[]> ColumnClues = [];
        public readonly List<string> Cages = [];
        public readonly Dictionary<char, string> Totals = [];
        public readonly Dictionary<char, Color> Colours = [];
    }

    private static Board Read(IReadOnlyList<string> lines)
    {
        var board = new Board { Kind = lines[0].Trim() };
        var inCages = false;
        foreach (var line in lines.Skip(1))
        {
            var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0)
                continue;
            if (words[0] == "cages")
                inCages = true;
            else if (words[0] == "total")
                board.Totals[words[1][0]] = words[2];
            else if (words[0] == "color")
                board.Colours[words[1][0]] = Color.Hex(words[2]);
            else if (words[0] == "columns")
                board.ColumnClues.AddRange(words.Skip(1).Select(clue => clue.Split(',')));
            else if (inCages)
                board.Cages.Add(string.Concat(words));
            else if (Array.IndexOf(words, "|") is var bar and >= 0)
            {
                board.RowClues.Add([.. words.Take(bar).SelectMany(clue => clue.Split(','))]);
                board.Rows.Add(words[(bar + 1)..]);
            }
            else
                board.Rows.Add(words);
        }
        return board;
    }

    private static void Paint(Painter painter, Board board, int columns, int sideClues, int topClues, float cell)
    {
        var canvas = painter.Canvas;
        var (left, top) = (sideClues * cell, topClues * cell);
        var rows = board.Rows.Count;
        canvas.DrawRect(left, top, columns * cell, rows * cell, painter.Fill(Theme.Paper));
        for (var y = 0; y < rows; y++)
        for (var x = 0; x < board.Rows[y].Length; x++)
            Cell(painter, board, board.Rows[y][x], left + x * cell, top + y * cell, cell);
        for (var x = 0; x <= columns; x++)
            Line(painter, left + x * cell, top, left + x * cell, top + rows * cell, IsThick(board, x, columns, true));
        for (var y = 0; y <= rows; y++)
            Line(painter, left, top + y * cell, left + columns * cell, top + y * cell, IsThick(board, y, rows, false));
        Clues(painter, board, left, top, cell);
        Cages(painter, board, left, top, cell);
    }

    /// <summary>Lets the game draw a board that consists of more than digits and letters. False if there is no such game.</summary>
    private static bool BuildAsPlayed(Node node, Board board, float left, float top)
    {
        if (PuzzleKinds.All.FirstOrDefault(kind => Kinds.Of(kind.Types[0]).Sign == board.Kind) is not { } game)
            return false;
        return game.BuildHelp(Node.At(board.Kind, node, left, top, node.Rect.Width - left, node.Rect.Height - top), board.Rows);
    }

    private static void Cell(Painter painter, Board board, string sign, float x, float y, float cell)
    {
        var written = sign[0] == '+';
        var value = sign.TrimStart('+', ':');
        if (value is "" or ".")
            return;
        if (written)
            painter.Canvas.DrawRect(x, y, cell, cell, painter.Fill(Theme.Chosen.Fade(0.35f)));
        if (board.Kind.StartsWith("picture", StringComparison.Ordinal))
        {
            if (value == "x")
                Words(painter, "×", x, y, cell, cell * 0.8f, Theme.InkFaint, Face.Figtree600);
            else
                painter.Canvas.DrawRect(
                    x + 1,
                    y + 1,
                    cell - 2,
                    cell - 2,
                    painter.Fill(board.Colours.GetValueOrDefault(value[0], written ? GameSaveManager.InkColor : Theme.Ink))
                );
        }
        // Leave the corner free for the sum of a cage.
        else if (sign[0] == ':')
            Words(painter, string.Join(' ', value.AsEnumerable()), x, y + cell * 0.1f, cell, cell * 0.36f, Theme.InkSoft, Face.PatrickHand);
        else
            Words(painter, value, x, y, cell, cell * 0.66f, written ? GameSaveManager.InkColor : Theme.Ink, written ? Face.PatrickHand : Face.Figtree700);
    }

    private static void Clues(Painter painter, Board board, float left, float top, float cell)
    {
        for (var y = 0; y < board.RowClues.Count; y++)
        for (var i = 0; i < board.RowClues[y].Length; i++)
            Clue(board.RowClues[y][i], left - (board.RowClues[y].Length - i) * cell, top + y * cell);
        for (var x = 0; x < board.ColumnClues.Count; x++)
        for (var i = 0; i < board.ColumnClues[x].Length; i++)
            Clue(board.ColumnClues[x][i], left + x * cell, top - (board.ColumnClues[x].Length - i) * cell);

        void Clue(string clue, float x, float y)
        {
            var color = char.IsLetter(clue[0]) && board.Colours.TryGetValue(clue[0], out var own) ? own : Theme.Ink;
            Words(painter, clue.TrimStart([.. board.Colours.Keys]), x, y, cell, cell * 0.55f, color, Face.Figtree700);
        }
    }

    private static void Cages(Painter painter, Board board, float left, float top, float cell)
    {
        var told = new HashSet<char>();
        for (var y = 0; y < board.Cages.Count; y++)
        {
            for (var x = 0; x < board.Cages[y].Length; x++)
            {
                var cage = board.Cages[y][x];
                if (cage == '.')
                    continue;
                var (x0, y0, x1, y1) = (left + x * cell + 7, top + y * cell + 7, left + (x + 1) * cell - 7, top + (y + 1) * cell - 7);
                // Continue the line into the next square of the same cage.
                var (fromX, toX) = (Same(x - 1, y) ? x0 - 7 : x0, Same(x + 1, y) ? x1 + 7 : x1);
                var (fromY, toY) = (Same(x, y - 1) ? y0 - 7 : y0, Same(x, y + 1) ? y1 + 7 : y1);
                if (!Same(x, y - 1))
                    Edge(fromX, y0, toX, y0);
                if (!Same(x, y + 1))
                    Edge(fromX, y1, toX, y1);
                if (!Same(x - 1, y))
                    Edge(x0, fromY, x0, toY);
                if (!Same(x + 1, y))
                    Edge(x1, fromY, x1, toY);
                if (told.Add(cage))
                    Words(painter, board.Totals.GetValueOrDefault(cage, ""), x0, y0 - 2, cell * 0.42f, cell * 0.3f, Theme.Action, Face.Figtree700);

                bool Same(int otherX, int otherY) =>
                    otherY >= 0 && otherY < board.Cages.Count && otherX >= 0 && otherX < board.Cages[otherY].Length && board.Cages[otherY][otherX] == cage;
            }
        }

        void Edge(float x0, float y0, float x1, float y1)
        {
            var line = painter.Stroke(Theme.Action, 3);
            line.StrokeCap = SKStrokeCap.Round;
            painter.Canvas.DrawLine(x0, y0, x1, y1, line);
        }
    }

    private static void Words(Painter painter, string words, float x, float y, float cell, float size, Color color, Face face) =>
        painter.Write(words, new SKRect(x, y, x + cell, y + cell), size, color, face);

    private static void Line(Painter painter, float x0, float y0, float x1, float y1, bool thick) =>
        painter.Canvas.DrawLine(x0, y0, x1, y1, painter.Stroke(thick ? Theme.Ink : Theme.InkFaint, thick ? 5 : 2));

    private static bool IsThick(Board board, int line, int count, bool column)
    {
        if (line == 0 || line == count)
            return true;
        if (board.Kind is not ("sudoku" or "killer"))
            return board.Kind.StartsWith("picture", StringComparison.Ordinal) && line % 5 == 0;
        var block = count switch
        {
            4 => 2,
            6 => column ? 3 : 2,
            _ => 3,
        };
        return line % block == 0;
    }
}
