using Gridwise.Rules.PictureSweep;

namespace Gridwise.Puzzles.PictureSweep;

/// <summary>A puzzle of picture sweep: numbers that count the filled cells around them, and the player's marks. Cells are numbered row by row.</summary>
public sealed class PuzzleData_PictureSweep : PuzzleData
{
    /// <summary>The number of lives for marking a number's surroundings by a long press.</summary>
    public const int AllLives = 4;

    private byte[] Grid = [];
    private byte[] PlayerData = [];
    private Color[]? colors;

    public string Title { get; private set; } = "";

    /// <summary>Not saved, so all of them are available again after the puzzle has been reloaded.</summary>
    public int AutoCompleteLives { get; set; } = AllLives;

    /// <summary>Loads the puzzle from its content row and the player's save. False if the content is invalid.</summary>
    public bool Create(string title, int width, int height, byte[]? stored, byte[]? save, byte[]? color, int completed)
    {
        if (width is < 1 or > SweepCell.LargestSide || height != width || stored?.Length != width * height)
            return false;
        Title = title;
        (this.width, this.height) = ((short)width, (short)height);
        Grid = stored;
        PlayerData = new byte[Grid.Length];
        colors = ReadPicture(color);
        TakeCompletion(completed);
        RestoreProgress(save);
        return true;
    }

    // The printed puzzle

    public bool solution_IsCellFilledAtStart(int cell) => SweepCell.IsGiven(Grid[cell]);

    public bool solution_IsCellFilled(int cell) => SweepCell.IsFilled(Grid[cell]);

    /// <summary>The number of a cell; 0 if it has none.</summary>
    public int solution_GetNumber(int cell) => SweepCell.Number(Grid[cell]);

    /// <summary>The cell's colour in the finished picture. Without a picture, filled cells have the colour of the player's ink, and others are white.</summary>
    public Color GetPixelColor(int cell) => colors?[cell] ?? (solution_IsCellFilled(cell) ? GameSaveManager.InkColor : Color.White);

    // The visible marks

    public pixelstate RetreivePlayerPixel(int cell) => solution_IsCellFilledAtStart(cell) ? pixelstate.permfilled : (pixelstate)PlayerData[cell];

    public void StorePlayerPixel(int cell, pixelstate state)
    {
        if (PlayerData[cell] == (byte)state)
            return;
        PlayerData[cell] = (byte)state;
        needsSaving = true;
        if (state == pixelstate.blank)
            ComputeBlank();
        else
            Blank = false;
    }

    public bool IsFilled(int cell) => RetreivePlayerPixel(cell) is pixelstate.filled or pixelstate.permfilled;

    public bool IsCrossed(int cell) => RetreivePlayerPixel(cell) is pixelstate.crossed or pixelstate.permcrossed;

    /// <summary>Whether a cell can't be changed any more, not even by undo.</summary>
    public bool IsPermanent(int cell) => RetreivePlayerPixel(cell) is pixelstate.permfilled or pixelstate.permcrossed;

    public bool IsWrong(int cell) => solution_IsCellFilled(cell) ? IsCrossed(cell) : IsFilled(cell);

    /// <summary>Whether the player hasn't marked anything. Permanent marks don't count, as they were given.</summary>
    public override bool IsBlank() => !Array.Exists(PlayerData, static state => (pixelstate)state is pixelstate.crossed or pixelstate.filled);

    /// <summary>The cells that a number refers to, with their current marks.</summary>
    public SweepSquare getSurroundingCells(int cell) => SweepSquare.Around(cell, width, height, IsFilled, IsCrossed);

    /// <summary>Whether exactly the cells of the picture are filled.</summary>
    public override bool IsCompleted()
    {
        for (var cell = 0; cell < Grid.Length; cell++)
            if (IsFilled(cell) != solution_IsCellFilled(cell))
                return false;
        return true;
    }

    /// <summary>Crosses the cells that were left blank, as they are empty.</summary>
    public override void SetCompleted()
    {
        for (var cell = 0; cell < Grid.Length; cell++)
            if (RetreivePlayerPixel(cell) == pixelstate.blank)
                PlayerData[cell] = (byte)pixelstate.permcrossed;
        base.SetCompleted();
    }

    public override byte[] GetSave() => [.. PlayerData];

    protected override bool TryRestore(byte[] save)
    {
        if (save.Length != PlayerData.Length || Array.Exists(save, static state => (pixelstate)state is > pixelstate.permfilled or pixelstate.colored))
            return false;
        save.CopyTo(PlayerData, 0);
        return true;
    }

    public override void ForceCompleted()
    {
        for (var cell = 0; cell < Grid.Length; cell++)
            PlayerData[cell] = (byte)(solution_IsCellFilled(cell) ? pixelstate.filled : pixelstate.crossed);
        Blank = false;
        Completed = true;
        needsSaving = true;
    }

    protected override void ClearLastMove() =>
        PlayerData[Array.FindLastIndex(Grid, static cell => SweepCell.IsFilled(cell) && !SweepCell.IsGiven(cell))] = (byte)pixelstate.blank;

    protected override void Clear() => Array.Clear(PlayerData);

    protected override void PrepareDifficulty()
    {
        var squares = SweepReveal.Squares(Difficulty, width);
        if (squares > 0)
            PrepareReveal(() => revealTop(squares));
    }

    public override void GetProgressForAnalytics(out float filledPercentage, out float errorPercentage)
    {
        int toFill = 0;
        int filled = 0;
        int errors = 0;
        for (var cell = 0; cell < Grid.Length; cell++)
        {
            if (solution_IsCellFilledAtStart(cell))
                continue;
            if (solution_IsCellFilled(cell))
                toFill++;
            if (PlayerData[cell] == (byte)pixelstate.filled)
                filled++;
            if (!IsPermanent(cell) && IsWrong(cell))
                errors++;
        }
        (filledPercentage, errorPercentage) = toFill == 0 ? (0, 0) : (filled * 100f / toFill, errors * 100f / toFill);
    }

    /// <summary>Solves this many numbers for the player. Of those that are certain, it always takes the one that makes most others certain.
    /// They are always the same for a puzzle.</summary>
    private void revealTop(int amount)
    {
        int[] numbers = [.. Enumerable.Range(0, Grid.Length).Where(cell => solution_GetNumber(cell) > 0)];
        new SeededRandom(ID).Mix<int>(numbers);
        for (; amount > 0; amount--)
        {
            var best = (Open: Array.Empty<int>(), State: pixelstate.blank, Opens: int.MinValue);
            foreach (var cell in numbers)
            {
                if (Certain(cell) is not { } state)
                    continue;
                int[] open = [.. getSurroundingCells(cell).Cells.Where(near => RetreivePlayerPixel(near) == pixelstate.blank)];
                // Don't reveal the whole picture, which could happen if it is small.
                if (state == pixelstate.permfilled && !HasMoreThan(open))
                    continue;
                int[] touched = [.. numbers.Where(other => Math.Abs(other / width - cell / width) <= 2 && Math.Abs(other % width - cell % width) <= 2)];
                var before = touched.Count(number => Certain(number) is not null);
                Mark(open, state);
                var opens = touched.Count(number => Certain(number) is not null) - before;
                Mark(open, pixelstate.blank);
                if (opens > best.Opens)
                    best = (open, state, opens);
            }
            Mark(best.Open, best.State);
        }

        void Mark(int[] cells, pixelstate state)
        {
            foreach (var cell in cells)
                PlayerData[cell] = (byte)state;
        }

        // What a number makes certain for all open cells around it.
        pixelstate? Certain(int cell)
        {
            var (square, number) = (getSurroundingCells(cell), solution_GetNumber(cell));
            return square.Open == 0 ? null
                : square.Fills(number) ? pixelstate.permfilled
                : square.Crosses(number) ? pixelstate.permcrossed
                : null;
        }
    }

    private bool HasMoreThan(int[] cells) =>
        Enumerable.Range(0, Grid.Length).Any(cell => solution_IsCellFilled(cell) && !IsFilled(cell) && !cells.Contains(cell));

    /// <summary>Reads the colour of each cell. It is that of the top left pixel in the cell's area.</summary>
    private Color[]? ReadPicture(byte[]? encoded)
    {
        if (encoded is null)
            return null;
        using var texture = Texture.FromBytes(encoded);
        if (texture is null)
            return null;
        var pixels = texture.GetPixels();
        return
        [
            .. Enumerable
                .Range(0, Grid.Length)
                .Select(cell => pixels[texture.Height * (cell / width) / height * texture.Width + texture.Width * (cell % width) / width]),
        ];
    }
}
