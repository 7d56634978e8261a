using System.Buffers.Binary;
using Gridwise.Rules.PicturePath;

namespace Gridwise.Puzzles.PicturePath;

/// <summary>A picture that is divided into paths. The player sees their ends with their lengths. Each difficulty has different paths.
/// Cells are numbered row by row.</summary>
public sealed partial class PuzzleData_PicturePath : PuzzleData
{
    private const int ShortestSave = 256;

    /// <summary>How many paths every difficulty leaves to the player, if there are so many.</summary>
    private const int FewestOpen = 3;

    private byte[] compressedPuzzleData = [];
    private PathCell[] Grid = [];
    private Dictionary<int, int[]> solution = [];

    public string Title { get; private set; } = "";

    /// <summary>The colour of cells without a path.</summary>
    public Color BackgroundColor { get; private set; } = Color.White;

    private Color[] palette = [];

    /// <summary>The difficulty whose paths are loaded.</summary>
    private PuzzleDifficulty laidFor;

    /// <summary>Whether the player knows that all paths up to then were right.</summary>
    public bool LockedCells { get; set; }

    /// <summary>The finished paths that aren't confirmed yet.</summary>
    public List<int[]> ActivePaths { get; } = [];

    /// <summary>The unfinished lines.</summary>
    public List<int[]> IncompletePaths { get; } = [];

    /// <summary>The ids of the confirmed paths. Paths of a single cell are always confirmed, and aren't included.</summary>
    public List<int> CompletedPaths { get; } = [];

    /// <summary>Loads the puzzle from its content row and the player's save. False if the content is invalid.</summary>
    public bool Create(string title, int width, int height, byte[]? stored, byte[]? save, int completed)
    {
        if (stored is null)
            return false;
        Title = title;
        (this.width, this.height) = ((short)width, (short)height);
        compressedPuzzleData = stored;
        TakeCompletion(completed);
        if (!buildGrid())
            return false;
        RestoreProgress(save);
        return true;
    }

    public PathCell GetCellData(int cell) => Grid[cell];

    public Color GetColor(int cell) => Grid[cell].Path == 0 ? BackgroundColor : palette[Grid[cell].Color];

    /// <summary>The cells of a path in the solution, from one end to the other.</summary>
    public int[] PathOf(int id) => solution[id];

    public bool IsSingle(int cell) => Grid[cell].Number == 1;

    /// <summary>Whether a cell belongs to a finished or confirmed path.</summary>
    public bool IsFilled(int cell) => IsSingle(cell) || CompletedPaths.Contains(Grid[cell].Path) || FindActivePath(cell) is not null;

    public int[]? FindActivePath(int cell) => ActivePaths.Find(path => path.Contains(cell));

    public int[]? FindIncompletePathContainingCell(int cell) => IncompletePaths.Find(path => path.Contains(cell));

    public void StoreActivePath(int[] path) => Store(ActivePaths, path);

    public void StoreIncompletePath(int[] path) => Store(IncompletePaths, path);

    public void DeletePath(int[] path)
    {
        if (!ActivePaths.Remove(path) && !IncompletePaths.Remove(path))
            return;
        needsSaving = true;
        ComputeBlank();
    }

    public bool IsCorrect(int[] path) => path.Length == Grid[path[0]].Number && path.All(cell => Grid[cell].Path == Grid[path[0]].Path);

    /// <summary>Confirms a path of the solution, even if the player hasn't drawn it.</summary>
    public void CompletedPath(int id)
    {
        ActivePaths.RemoveAll(path => Grid[path[0]].Path == id && IsCorrect(path));
        if (CompletedPaths.Contains(id))
            return;
        CompletedPaths.Add(id);
        Blank = false;
        needsSaving = true;
    }

    /// <summary>Confirms all paths that are right.</summary>
    public void LockedCorrectCells()
    {
        foreach (var path in ActivePaths.FindAll(IsCorrect))
            CompletedPath(Grid[path[0]].Path);
        LockedCells = true;
        needsSaving = true;
    }

    /// <summary>Whether every cell of the picture is covered, even if the paths differ from the solution.</summary>
    public override bool IsCompleted() => Enumerable.Range(0, Grid.Length).All(cell => Grid[cell].Path == 0 || IsFilled(cell));

    public override bool IsBlank() => CompletedPaths.Count + ActivePaths.Count + IncompletePaths.Count == 0;

    /// <summary>The save contains the difficulty, the ids of the confirmed paths, the finished paths with an id and their cells,
    /// and the cells of unfinished lines. It is padded to a power of two, for compatibility.</summary>
    public override byte[] GetSave()
    {
        var joined = ActivePaths.Sum(static path => 3 + 2 * path.Length);
        var length = ShortestSave;
        while (length < 8 + 2 * CompletedPaths.Count + joined + IncompletePaths.Sum(static path => 1 + 2 * path.Length))
            length *= 2;
        var save = new byte[length];
        var at = 0;
        save[at++] = (byte)Difficulty;
        save[at++] = (byte)(LockedCells ? 1 : 0);
        Word(CompletedPaths.Count);
        foreach (var id in CompletedPaths)
            Word(id);
        Word(ActivePaths.Count);
        var ids = new HashSet<int>();
        foreach (var path in ActivePaths)
        {
            // A wrong path connects the ends of different ones, so find an id that isn't used yet.
            int[] own = [Grid[path[0]].Path, Grid[path[^1]].Path];
            Word(own.Concat(solution.Keys).First(ids.Add));
            Cells(path);
        }
        Word(IncompletePaths.Count);
        foreach (var path in IncompletePaths)
            Cells(path);
        return save;

        void Word(int value)
        {
            BinaryPrimitives.WriteUInt16LittleEndian(save.AsSpan(at), (ushort)value);
            at += 2;
        }

        void Cells(int[] path)
        {
            save[at++] = (byte)path.Length;
            foreach (var cell in path)
                (save[at++], save[at++]) = ((byte)(cell % width), (byte)(cell / width));
        }
    }

    public override void ForceCompleted()
    {
        if (Difficulty != laidFor)
            buildGrid();
        ActivePaths.Clear();
        IncompletePaths.Clear();
        foreach (var (id, path) in solution)
            if (path.Length > 1)
                CompletedPath(id);
        LockedCells = true;
        Blank = false;
        Completed = needsSaving = true;
    }

    protected override void ClearLastMove() => CompletedPaths.Remove(CompletedPaths.MaxBy(id => solution[id].Length));

    public override void Restart()
    {
        buildGrid();
        LockedCells = false;
        base.Restart();
    }

    protected override void PrepareDifficulty()
    {
        var longest = PathReveal.Longest(Difficulty);
        if (longest > 0)
            PrepareReveal(() => Fill(longest));
    }

    /// <summary>Ignores paths of a single cell, as they are filled from the start. Of an unfinished line, only its number counts.</summary>
    public override void GetProgressForAnalytics(out float filledPercentage, out float errorPercentage)
    {
        int[] cells = [.. Enumerable.Range(0, Grid.Length).Where(cell => !IsSingle(cell))];
        filledPercentage = cells.Count(cell => IsFilled(cell) || IncompletePaths.Exists(path => path[0] == cell)) * 100f / Math.Max(1, cells.Length);
        errorPercentage = ActivePaths.Where(path => !IsCorrect(path)).Sum(static path => path.Length) * 100f / Math.Max(1, cells.Length);
    }

    /// <summary>Loads the paths of the current difficulty.</summary>
    private bool buildGrid()
    {
        if (!PathContent.TryRead(compressedPuzzleData, width, height, Difficulty, out var ground, out var colors, out Grid))
            return false;
        BackgroundColor = ColorOf(ground);
        palette = Array.ConvertAll(colors, ColorOf);
        laidFor = Difficulty;
        solution = Enumerable
            .Range(0, Grid.Length)
            .Where(cell => Grid[cell].Path != 0)
            .GroupBy(cell => (int)Grid[cell].Path)
            .ToDictionary(static path => path.Key, path => path.OrderBy(cell => Grid[cell].Position).ToArray());
        return solution.Count > 0;

        static Color ColorOf(PaletteColor color) => Color.Bytes(color.Red, color.Green, color.Blue);
    }

    protected override void Clear()
    {
        CompletedPaths.Clear();
        ActivePaths.Clear();
        IncompletePaths.Clear();
    }

    private void Store(List<int[]> paths, int[] path)
    {
        paths.Add(path);
        Blank = false;
        needsSaving = true;
    }

    /// <summary>Confirms all paths up to this length, except for the longest paths of the puzzle, so that even the smallest one leaves something to draw.</summary>
    private void Fill(int longest)
    {
        var left = solution.OrderByDescending(static path => path.Value.Length).Take(FewestOpen).Select(static path => path.Key).ToList();
        foreach (var (id, path) in solution)
            if (path.Length > 1 && path.Length <= longest && !left.Contains(id))
                CompletedPaths.Add(id);
    }

    protected override bool TryRestore(byte[] save)
    {
        if (save.Length < 8 || save[0] > (byte)PuzzleDifficulty.Hard)
            return false;
        Difficulty = (PuzzleDifficulty)save[0];
        if (Difficulty != laidFor)
            buildGrid();
        LockedCells |= save[1] != 0;
        var at = 2;
        if (!Word(save, out var count) || save.Length < at + 2 * count)
            return false;
        for (; count > 0; count--)
        {
            Word(save, out var id);
            if (!solution.ContainsKey(id))
                return false;
            CompletedPaths.Add(id);
        }
        for (var joined = true; ; joined = false)
        {
            if (!Word(save, out count))
                return false;
            for (; count > 0; count--)
            {
                if (joined && !Word(save, out _) || ReadPath() is not { } path)
                    return false;
                if (!path.Any(IsFilled))
                    (joined ? ActivePaths : IncompletePaths).Add(path);
            }
            if (!joined)
                return true;
        }

        bool Word(ReadOnlySpan<byte> bytes, out int value)
        {
            value = at + 2 <= bytes.Length ? BinaryPrimitives.ReadUInt16LittleEndian(bytes[at..]) : 0;
            at += 2;
            return at <= bytes.Length;
        }

        int[]? ReadPath()
        {
            if (at >= save.Length)
                return null;
            var path = new int[save[at++]];
            if (path.Length == 0 || save.Length < at + 2 * path.Length)
                return null;
            for (var i = 0; i < path.Length; i++, at += 2)
            {
                path[i] = save[at + 1] * width + save[at];
                if (save[at] >= width || save[at + 1] >= height || i > 0 && !AreNeighbors(path[i - 1], path[i]))
                    return null;
            }
            return path;
        }
    }

    public bool AreNeighbors(int cell, int other) => Math.Abs(cell % width - other % width) + Math.Abs(cell / width - other / width) == 1;
}
