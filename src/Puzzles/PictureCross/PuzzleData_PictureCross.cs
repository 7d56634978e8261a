using Gridwise.Rules.PictureCross;

namespace Gridwise.Puzzles.PictureCross;

/// <summary>A puzzle of picture cross, with one or several colours: the solution, its clues and the player's marks.</summary>
public sealed class PuzzleData_PictureCross : PuzzleData
{
    /// <summary>The maximum width and height of the board.</summary>
    private const int LargestSide = 20;

    private static readonly Color BeyondPalette = new(1, 0, 0);

    private Color[]? picture;
    private int pictureWidth;
    private int pictureHeight;

    public string Title { get; private set; } = "";

    /// <summary>Whether the puzzle has several colours. Otherwise, filled cells have the colour of the player's ink.</summary>
    public bool ColorPuzzle { get; private set; }

    /// <summary>One byte per cell, by row and column; see <see cref="PictureCrossCell"/>.</summary>
    public byte[,] Pixels { get; private set; } = new byte[0, 0];

    /// <summary>The colours by palette index. The first two aren't colours, as they stand for an empty cell and the player's cross.</summary>
    public Color[]? Palette { get; private set; }

    public byte[][] row_Numbers { get; private set; } = [];
    public byte[][] column_Numbers { get; private set; } = [];

    /// <summary>For each row, the length and palette index of its runs. Null with one colour.</summary>
    public byte[][,]? row_Numbers_Color { get; private set; }
    public byte[][,]? column_Numbers_Color { get; private set; }

    /// <summary>Whether the content includes a picture of the solved puzzle.</summary>
    public bool HasPicture => picture is not null;

    /// <summary>Loads the puzzle from its content row, the saved marks and the completion value.</summary>
    public bool Create(string title, int width, int height, byte[]? stored, bool colorPuzzle, byte[]? save, byte[]? color, int completed)
    {
        if (width != height || width > LargestSide)
            return false;
        Title = title;
        ColorPuzzle = colorPuzzle;
        subType = colorPuzzle ? 3 : 0;
        (this.width, this.height) = ((short)width, (short)height);
        try
        {
            Pixels = PictureCrossContent.Read(width, height, stored, colorPuzzle, out var palette);
            Palette = palette?.Select(static entry => Color.Bytes(entry.Red, entry.Green, entry.Blue)).ToArray();
        }
        catch (InvalidDataException)
        {
            return false;
        }
        ReadPicture(color);
        TakeCompletion(completed);
        RestoreProgress(save);
        if (!Completed)
            SolveRings();
        row_Numbers = PictureCrossClues.Rows(Pixels, ColorPuzzle);
        column_Numbers = PictureCrossClues.Columns(Pixels, ColorPuzzle);
        row_Numbers_Color = ColorPuzzle ? PictureCrossClues.RowColors(Pixels) : null;
        column_Numbers_Color = ColorPuzzle ? PictureCrossClues.ColumnColors(Pixels) : null;
        needsSaving = false;
        return true;
    }

    public override byte[] GetSave() => PictureCrossSave.Write(Pixels, ColorPuzzle);

    protected override int CellBits => ColorPuzzle ? 8 : 2;

    protected override bool TryRestore(byte[] save) => PictureCrossSave.TryRead(save, Pixels, ColorPuzzle);

    public override void RemoteSaveChanged(byte[]? saveData, int completed, bool awarded)
    {
        base.RemoteSaveChanged(saveData, completed, awarded);
        if (!Completed)
            SolveRings();
    }

    /// <summary>Whether the player hasn't marked anything yet. Revealed cells don't count.</summary>
    public override bool IsBlank() => PictureCrossProgress.IsBlank(Pixels, ColorPuzzle, Difficulty);

    public bool IsFilled(int row, int column) => (Pixels[row, column] & PictureCrossCell.SolutionMask(ColorPuzzle)) != 0;

    public pixelstate RetrievePlayerPixel(int row, int column) => PictureCrossCell.PlayerState(Pixels[row, column], ColorPuzzle);

    public void StorePlayerPixel(int row, int column, pixelstate state, byte fillColorIndex)
    {
        ref var cell = ref Pixels[row, column];
        var mark = ColorPuzzle && state == pixelstate.filled ? fillColorIndex : (int)state;
        var marked = (byte)(cell & PictureCrossCell.SolutionMask(ColorPuzzle) | mark);
        var changed = marked != cell;
        if (ColorPuzzle ? state != pixelstate.blank : changed)
            Blank = false;
        if (!changed)
            return;
        cell = marked;
        needsSaving = true;
    }

    /// <summary>The colour with which the player has filled a cell, and its palette index.</summary>
    public Color RetrievePlayerFillColor(int row, int column, out byte fcIndex) => PaletteColor(fcIndex = (byte)(Pixels[row, column] & 0x0F));

    public Color RetrieveSolutionColor(int row, int column, out byte fcIndex) =>
        PaletteColor(fcIndex = (byte)PictureCrossCell.SolutionColor(Pixels[row, column]));

    /// <summary>Marks a cell as in the solution.</summary>
    public void permResolvePixel(int x, int y) => Pixels[y, x] = PictureCrossCell.Resolved(Pixels[y, x], ColorPuzzle);

    /// <summary>The cell's colour in the finished picture.</summary>
    public Color GetPixelColor(int row, int column)
    {
        if (picture is null)
        {
            if (RetrievePlayerPixel(row, column) == pixelstate.crossed)
                return Color.White;
            return ColorPuzzle ? RetrievePlayerFillColor(row, column, out _) : GameSaveManager.InkColor;
        }
        // If the picture has several pixels per cell, use the lowest one, by counting its rows from the bottom.
        var x = Math.Min(column * pictureWidth / Width, pictureWidth - 1);
        var y = Math.Min((Height - 1 - row) * pictureHeight / Height, pictureHeight - 1);
        return picture[(pictureHeight - 1 - y) * pictureWidth + x];
    }

    public override void ForceCompleted()
    {
        ResolveRings(Math.Max(Width, Height));
        Blank = false;
        Completed = true;
        needsSaving = true;
    }

    protected override void ClearLastMove()
    {
        // Choose the cell closest to the centre, as the difficulty reveals the outer ones.
        var cell = Enumerable
            .Range(0, Width * Height)
            .Where(cell => IsFilled(cell / Width, cell % Width))
            .MinBy(cell => Math.Abs(cell / Width * 2 + 1 - Height) + Math.Abs(cell % Width * 2 + 1 - Width));
        Pixels[cell / Width, cell % Width] &= PictureCrossCell.SolutionMask(ColorPuzzle);
    }

    protected override void PrepareDifficulty()
    {
        var rings = PictureCrossReveal.Rings(Difficulty);
        if (rings > 0)
            PrepareReveal(() => ResolveRings(rings));
    }

    public override void GetProgressForAnalytics(out float filledPercentage, out float errorPercentage) =>
        (filledPercentage, errorPercentage) = PictureCrossProgress.Measure(Pixels, ColorPuzzle, Difficulty);

    private Color PaletteColor(int index) => Palette is { } colors && index < colors.Length ? colors[index] : BeyondPalette;

    /// <summary>Reveals the outer cells of the difficulty if they are missing, because the game was closed before. The player can't draw there.</summary>
    private void SolveRings()
    {
        if (!DifficultyRevealAvailable)
            ResolveRings(PictureCrossReveal.Rings(Difficulty));
    }

    private void ResolveRings(int rings) => PictureCrossReveal.Apply(Pixels, ColorPuzzle, rings);

    protected override void Clear()
    {
        var solution = PictureCrossCell.SolutionMask(ColorPuzzle);
        for (var row = 0; row < Height; row++)
        for (var column = 0; column < Width; column++)
            Pixels[row, column] &= solution;
    }

    private void ReadPicture(byte[]? encoded)
    {
        picture = null;
        if (encoded is null)
            return;
        using var texture = Texture.FromBytes(encoded);
        if (texture is null)
            return;
        (pictureWidth, pictureHeight) = (texture.Width, texture.Height);
        picture = texture.GetPixels();
    }
}
