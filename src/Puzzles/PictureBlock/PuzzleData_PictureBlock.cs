using System.Buffers.Binary;
using Gridwise.Rules.PictureBlock;

namespace Gridwise.Puzzles.PictureBlock;

/// <summary>A picture that is divided into rectangular blocks, each with a number, and the rectangles that the player has drawn.</summary>
public sealed partial class PuzzleData_PictureBlock : PuzzleData
{
    /// <summary>The number of lives for completing blocks by a long press.</summary>
    public const int AllLives = 4;

    private const int ShortestSave = 256;
    private const int SaveHead = 4;
    private const int DrawnBytes = 6;

    /// <summary>The percentage of the picture that is revealed at easy and at medium.</summary>
    private const int AtEasy = 60;
    private const int AtMedium = 35;

    /// <summary>How many blocks every difficulty leaves to the player.</summary>
    private const int FewestOpen = 3;

    public string Title { get; private set; } = "";

    public IReadOnlyList<Block> Blocks { get; private set; } = [];

    /// <summary>The player's rectangles that aren't confirmed yet, at most one for each block.</summary>
    public List<DrawnBlock> DrawnBlocks { get; } = [];

    /// <summary>Not saved, so all of them are available again after the puzzle has been reloaded.</summary>
    public int AutoCompleteLives { get; set; } = AllLives;

    /// <summary>Loads the puzzle from its content row and the player's save. False if the content is invalid.</summary>
    public bool Create(string title, int width, int height, byte[]? stored, byte[]? save, int completed)
    {
        if (width != height || !BlocksContent.TryRead(stored, width, out var colors, out var blocks))
            return false;
        Title = title;
        this.width = this.height = (short)width;
        var palette = Array.ConvertAll(colors, static color => Color.Bytes(color.Red, color.Green, color.Blue));
        Blocks = [.. blocks.Select(block => new Block(block, block.Color == BlocksContent.White ? Color.White : palette[block.Color]))];
        Clear();
        TakeCompletion(completed);
        RestoreProgress(save);
        return true;
    }

    /// <summary>The id of a block in saves, calculated from the position of its number.</summary>
    public static ushort GetID(int nx, int ny) => (ushort)(ny * 100 + nx + 101);

    public Block? GetBlock(int id) => Blocks.FirstOrDefault(block => block.ID == id);

    public DrawnBlock? GetDrawnBlockByID(int id) => DrawnBlocks.Find(drawn => drawn.ParentBlockID == id);

    /// <summary>Stores the player's rectangle for a block.</summary>
    public void StoreBlock(int id, BlockArea area)
    {
        var drawn = GetDrawnBlockByID(id);
        if (drawn?.Area == area)
            return;
        if (drawn is null)
            DrawnBlocks.Add(new((ushort)id, area));
        else
            drawn.Area = area;
        needsSaving = true;
        ComputeBlank();
    }

    public void DeleteBlock(int id)
    {
        if (DrawnBlocks.RemoveAll(drawn => drawn.ParentBlockID == id) == 0)
            return;
        needsSaving = true;
        ComputeBlank();
    }

    /// <summary>Confirms a rectangle if it is right. This can't be undone.</summary>
    public void LockedCorrectBlock(int id)
    {
        if (GetDrawnBlockByID(id) is not { } drawn || GetBlock(id) is not { } block || drawn.Area != block.Area)
            return;
        block.Completed = true;
        DrawnBlocks.Remove(drawn);
        needsSaving = true;
    }

    public void LockedCorrectBlocks() =>
        TakeHelp(() =>
        {
            var drawn = DrawnBlocks.Count;
            foreach (var id in DrawnBlocks.ConvertAll(static block => block.ParentBlockID))
                LockedCorrectBlock(id);
            return DrawnBlocks.Count < drawn;
        });

    /// <summary>Puts the confirmed blocks into the older step, in place of the rectangles that they cover.</summary>
    protected override byte[]? WithHelp(byte[] step, byte[] before, byte[] now)
    {
        var confirmed = Blocks.Where(static block => block.Completed).ToArray();
        return ChangeStep(step, now, () =>
        {
            foreach (var block in confirmed)
            {
                block.Completed = true;
                DrawnBlocks.RemoveAll(rectangle => rectangle.Area.Overlaps(block.Area));
            }
        });
    }

    public bool IsBlockCorrect(int id) => GetBlock(id) is { } block && (block.Completed || GetDrawnBlockByID(id)?.Area == block.Area);

    /// <summary>Whether every block was drawn correctly.</summary>
    public override bool IsCompleted() => Blocks.All(block => IsBlockCorrect(block.ID));

    /// <summary>Blocks of a single cell are always filled in, so they don't count as progress.</summary>
    public override bool IsBlank() => DrawnBlocks.Count == 0 && !Blocks.Any(static block => block is { Completed: true, Size: > 1 });

    /// <summary>The save contains the confirmed blocks, then the drawn ones. It is padded to a power of two, for compatibility.</summary>
    public override byte[] GetSave()
    {
        var completed = Blocks.Where(static block => block is { Completed: true, Size: > 1 }).ToArray();
        var length = ShortestSave;
        while (length < SaveHead + 2 * completed.Length + DrawnBytes * DrawnBlocks.Count)
            length *= 2;
        var save = new byte[length];
        var at = 0;
        WriteWord(completed.Length);
        WriteWord(DrawnBlocks.Count);
        foreach (var block in completed)
            WriteWord(block.ID);
        foreach (var drawn in DrawnBlocks)
        {
            WriteWord(drawn.ParentBlockID);
            foreach (var edge in (ReadOnlySpan<int>)[drawn.Area.Left, drawn.Area.Top, drawn.Area.Right, drawn.Area.Bottom])
                save[at++] = (byte)edge;
        }
        return save;

        void WriteWord(int value)
        {
            BinaryPrimitives.WriteUInt16LittleEndian(save.AsSpan(at), (ushort)value);
            at += 2;
        }
    }

    public override void ForceCompleted()
    {
        foreach (var block in Blocks)
            block.Completed = true;
        DrawnBlocks.Clear();
        Blank = false;
        Completed = needsSaving = true;
    }

    protected override void ClearLastMove() => Blocks.Last(static block => block.Size > 1).Completed = false;

    protected override void PrepareDifficulty()
    {
        var percentage = Difficulty switch
        {
            PuzzleDifficulty.Easy => AtEasy,
            PuzzleDifficulty.Medium => AtMedium,
            _ => 0,
        };
        if (percentage > 0)
            PrepareReveal(() => doDifficultyReveal(percentage));
    }

    /// <summary>The total includes the cells of the grid and of the blocks, so a finished board has about 50 %. Kept for comparable statistics.</summary>
    public override void GetProgressForAnalytics(out float filledPercentage, out float errorPercentage)
    {
        var total = (float)(width * height + Blocks.Where(static block => block.Size > 1).Sum(static block => block.Size));
        filledPercentage = DrawnBlocks.Sum(static drawn => drawn.Area.Size) * 100 / total;
        errorPercentage = DrawnBlocks.Where(drawn => !IsBlockCorrect(drawn.ParentBlockID)).Sum(static drawn => drawn.Area.Size) * 100 / total;
    }

    protected override void Clear()
    {
        DrawnBlocks.Clear();
        foreach (var block in Blocks)
            block.Completed = block.Size == 1;
    }

    protected override bool TryRestore(byte[] bytes)
    {
        ReadOnlySpan<byte> save = bytes;
        if (save.Length < SaveHead)
            return false;
        var (completed, drawn) = (BinaryPrimitives.ReadUInt16LittleEndian(save), BinaryPrimitives.ReadUInt16LittleEndian(save[2..]));
        if (save.Length < SaveHead + 2 * completed + DrawnBytes * drawn)
            return false;
        save = save[SaveHead..];
        for (; completed > 0; completed--, save = save[2..])
        {
            if (GetBlock(BinaryPrimitives.ReadUInt16LittleEndian(save)) is not { } block)
                return false;
            block.Completed = true;
        }
        for (; drawn > 0; drawn--, save = save[DrawnBytes..])
        {
            var area = new BlockArea(save[2], save[3], save[4], save[5]);
            if (GetBlock(BinaryPrimitives.ReadUInt16LittleEndian(save)) is not { Completed: false } block)
                return false;
            if (area.Right >= width || area.Bottom >= height || !area.Contains(block.NumberX, block.NumberY))
                return false;
            DrawnBlocks.Add(new(block.ID, area));
        }
        return true;
    }

    /// <summary>Confirms random blocks until they cover this percentage of the board.
    /// They are always the same for a puzzle, and a few are left to the player.</summary>
    private void doDifficultyReveal(int percentage)
    {
        var random = new SeededRandom(ID + 1000);
        var left = Blocks.Where(static block => !block.Completed).ToList();
        var covered = width * height - left.Sum(static block => block.Size);
        while (covered < width * height * percentage / 100 && left.Count > FewestOpen)
        {
            var next = random.Next(left.Count);
            left[next].Completed = true;
            covered += left[next].Size;
            left.RemoveAt(next);
        }
    }

    /// <summary>A block of the picture.</summary>
    public sealed class Block(NumberedBlock block, Color color)
    {
        public ushort ID { get; } = GetID(block.NumberX, block.NumberY);

        public BlockArea Area => block.Area;

        public int Size => block.Area.Size;

        public int NumberX => block.NumberX;

        public int NumberY => block.NumberY;

        public Color Color => color;

        /// <summary>Whether the block is finished, because it was revealed, confirmed or bought.</summary>
        public bool Completed { get; set; }
    }

    /// <summary>A rectangle that the player has drawn.</summary>
    public sealed class DrawnBlock(ushort parentBlockID, BlockArea area)
    {
        /// <summary>The id of the block whose number it contains.</summary>
        public ushort ParentBlockID => parentBlockID;

        public BlockArea Area { get; set; } = area;
    }
}
