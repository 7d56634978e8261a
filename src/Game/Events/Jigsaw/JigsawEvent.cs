/*
 * Turns packed puzzle data into a picture cut into a grid, and keeps what the player has won and
 * placed. The grid size and image come from the puzzle data and must be read first. The cut and
 * the table then come from Deal for a fresh start, or from saved progress. Cut runs last on both
 * paths, as the picture is built from the image, the table and the edges together. WriteProgress
 * and Read must agree on the order of the saved values.
 */
using SkiaSharp;

namespace Gridwise.Events.Jigsaw;

/// <summary>A jigsaw: the player wins its pieces by solving puzzles, and puts them together.</summary>
public sealed class JigsawEvent : PieceEvent
{
    /// <summary>
    /// Columns and rows are a byte each, so their product needs its own limit: 32 by 32 gives 1024
    /// and passes, 33 by 32 gives 1056 and is refused.
    /// </summary>
    private const int MostPieces = 32 * 32;
    private const int LeastSide = 128;

    private byte[] image = [];
    /// <summary>
    /// One byte per piece, row by row. It is saved with the progress, and a loaded jigsaw uses the
    /// saved bytes instead of drawing new ones.
    /// </summary>
    private byte[] edges = [];
    private int columns;
    private int rows;

    public override PuzzleEventType Type => PuzzleEventType.JIGSAW;

    /// <summary>The pieces won so far, and their places.</summary>
    public JigsawTable Table { get; private set; } = new(1, 1);

    /// <summary>
    /// Null until Cut has run, so Deal or the loading of progress must come before any use.
    /// </summary>
    public JigsawPicture Picture { get; private set; } = null!;

    /// <summary>The piece that was won last.</summary>
    public int Awarded { get; private set; }

    /// <summary>
    /// Reading this decodes the picture if that hasn't happened yet.
    /// </summary>
    public override Texture? Souvenir => Picture.Photo;

    /// <summary>Creates a jigsaw with all pieces won, to show it without an event.</summary>
    public static JigsawEvent Sample(byte[] puzzleData)
    {
        var sample = new JigsawEvent();
        sample.DecompactPuzzleData(puzzleData);
        sample.Deal();
        // Just the table is filled. No event pieces are made for a sample.
        for (var piece = 0; piece < sample.Table.Count; piece++)
            sample.Table.Collect(piece);
        return sample;
    }

    public override bool Remember()
    {
        if (!GetData())
            return false;
        Deal();
        return true;
    }

    public override void Play() => PuzzleEvents.Instance?.Find<JigsawBoard>()?.Show(this);

    /// <summary>
    /// Uses the piece that PieceWon stored, and comes before the animation, which shows that same
    /// piece.
    /// </summary>
    public override void PrepareReveal(EventCard onCard) => ((JigsawSuggestion)onCard).SetAwardedPiece(Awarded);

    public override void DoRevealAnimation(EventCard onCard, Action onDone) => ((JigsawSuggestion)onCard).ShowAwardedPiece(onDone);

    public override void ShowWelcome() => Greet(Welcome.Length > 0 ? Welcome : StringTable.Get("event_jigsaw.welcome"));

    /// <summary>Paints a piece as a shape in its colour, centred in a square of this size.</summary>
    public void PaintLoosePiece(Painter painter, int index, float side)
    {
        // Steps through the grid by five, so that successive shapes come from different places:
        // with 24 pieces, indexes 0, 1 and 2 give pieces 1, 6 and 11.
        var id = (index * 5 + 1) % Table.Count;
        var middle = Table.CornerOf(id) + Table.Cell / 2;
        // The longer side of the cell fills the square, so tabs can reach beyond it. The canvas
        // origin must be the middle of the square, and the caller has to restore the canvas.
        painter.Canvas.Scale(side / Math.Max(Table.Cell.X, Table.Cell.Y));
        painter.Canvas.Translate(-middle.X, -middle.Y);
        painter.Canvas.DrawPath(Picture.Outline(id), painter.Fill(JigsawPieceTile.ColorOf(Table, id)));
    }

    /// <summary>Saves at once after the player has moved pieces.</summary>
    public void TableChanged()
    {
        if (Table.IsComplete)
            Complete();
        MarkAsDirty();
        SaveProgress();
    }

    /// <summary>Takes over an updated picture. The cut and the progress are kept.</summary>
    public override void EventDataUpdated(PuzzleEvent updatedVersion)
    {
        base.EventDataUpdated(updatedVersion);
        // GetData has to come before the comparisons, as it fills the other event's fields. A
        // different grid is ignored because the edges and the table fit just one size.
        if (
            updatedVersion is not JigsawEvent updated
            || !updated.GetData()
            || (updated.columns, updated.rows) != (columns, rows)
            || updated.image.AsSpan().SequenceEqual(image)
        )
            return;
        image = updated.image;
        Cut();
        UpdateCard();
    }

    protected override void DecompactPuzzleData(byte[] data)
    {
        using var reader = new BinaryReader(new MemoryStream(data));
        (columns, rows) = (reader.ReadByte(), reader.ReadByte());
        image = reader.ReadBytes(reader.ReadInt32());
        // Reads the image's size without decoding its pixels. An unreadable image has no size and
        // fails here too.
        if (columns * rows is 0 or > MostPieces || SKBitmap.DecodeBounds(image) is not { Width: >= LeastSide, Height: >= LeastSide })
            throw new InvalidDataException("It has no picture, or no pieces.");
    }

    protected override bool Start(out Error reason)
    {
        reason = Error.Building_Error;
        if (!GetData())
            return false;
        // The table must exist before its count is used to make the pieces.
        Deal();
        return MakePieces(Table.Count, out reason);
    }

    protected override void PieceWon(EventPiece piece)
    {
        Awarded = piece.Index;
        Table.Collect(piece.Index);
    }

    /// <summary>
    /// Piece numbers aren't written: Read takes them from the order, so Pieces must be sorted by
    /// index.
    /// </summary>
    protected override void WriteProgress(BinaryWriter writer)
    {
        writer.Write((ushort)Table.Count);
        writer.Write((ushort)edges.Length);
        writer.Write(edges);
        foreach (var piece in Pieces)
        {
            writer.Write(piece.Collected);
            if (piece.Collected)
                writer.Write(Table.GetPieceSaveData(piece.Index));
            else
                WritePlace(writer, piece.PuzzleLocation);
        }
    }

    protected override bool DecompactProgressData()
    {
        if (!Read(ProgressData!, out var saved, out var words, out var places))
            return false;
        // Fields change after Read has succeeded, so a refused save leaves the current state as it
        // was.
        edges = saved;
        Table = new(columns, rows);
        Table.Restore(words);
        Cut();
        Pieces = [.. words.Select((word, index) => new EventPiece(index) { Collected = word is not null, PuzzleLocation = places[index] })];
        PiecesAreRead();
        return true;
    }

    protected override bool DecompactProgressData(byte[] newData)
    {
        if (!Read(newData, out _, out var words, out _))
            return false;
        // Another save can add won pieces but takes none away. Its cut is ignored, and the current
        // one stays.
        foreach (var piece in Pieces.Where(piece => !piece.Collected && words[piece.Index] is not null))
            Collect(piece);
        if (!Table.Merge(words))
            return false;
        if (Table.IsComplete)
            Complete();
        return true;
    }

    /// <param name="data">The saved progress.</param>
    /// <param name="saved">The saved cut.</param>
    /// <param name="words">The saved place of each piece; null for one that isn't won yet.</param>
    /// <param name="places">The puzzles on which those pieces lie.</param>
    private bool Read(byte[] data, out byte[] saved, out uint?[] words, out FoundPuzzleLocation?[] places)
    {
        using var reader = new BinaryReader(new MemoryStream(data));
        var count = columns * rows;
        (saved, words, places) = ([], new uint?[count], new FoundPuzzleLocation?[count]);
        if (reader.ReadInt32() != (int)Type || reader.ReadUInt16() != count)
            return false;
        saved = reader.ReadBytes(reader.ReadUInt16());
        // Also catches data that ends early, as ReadBytes then returns fewer bytes than asked for.
        if (saved.Length != count)
            return false;
        // A lambda can't capture out parameters. These locals refer to the same arrays, so filling
        // them fills the results; entries that aren't reached stay null.
        var (won, open) = (words, places);
        ReadRest(() =>
        {
            for (var i = 0; i < count; i++)
            {
                if (reader.ReadBoolean())
                    won[i] = reader.ReadUInt32();
                else
                    open[i] = ReadPlace(reader);
            }
        });
        return true;
    }

    /// <summary>
    /// Seeds the cut with the event's ID, and replaces the table with a new one, so earlier
    /// progress in it is dropped.
    /// </summary>
    private void Deal()
    {
        edges = JigsawGenerator.GenerateEdges(new SeededRandom(ID), columns, rows);
        Table = new(columns, rows);
        Cut();
    }

    /// <summary>
    /// Outlines are computed when the picture is created, so a change of image, table or edges
    /// needs a new one.
    /// </summary>
    private void Cut() => Picture = new(image, Table, edges);
}
