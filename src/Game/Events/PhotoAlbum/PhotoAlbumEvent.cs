using SkiaSharp;

namespace Gridwise.Events.PhotoAlbum;

/// <summary>A photo album: for each puzzle solved, the player takes a photograph.</summary>
public sealed class PhotoAlbumEvent : PieceEvent
{
    private const int ShortAlbum = 5;

    private readonly List<(string Title, Color Color)> pages = [];
    private readonly List<Photo> photos = [];
    private Photo? taken;

    public override PuzzleEventType Type => PuzzleEventType.PHOTOALBUM;

    public IReadOnlyList<(string Title, Color Color)> Pages => pages;

    /// <summary>The page that the player looked at last, or that of a newer photograph, counted from 0.</summary>
    public int LatestPage { get; set; }

    /// <summary>The number of pages with a photograph; null for a short album, whose card doesn't show it.</summary>
    public int? PagesVisited => pages.Count <= ShortAlbum ? null : photos.Where(static photo => photo.Collected).DistinctBy(static photo => photo.Page).Count();

    /// <summary>Paints a photograph as a small print, centred in a square of this size.</summary>
    public void PaintLoosePhoto(Painter painter, int index, float side)
    {
        const float high = 0.8f;
        const float margin = 0.07f;
        var paper = SKRect.Create(-side / 2, -side * high / 2, side, side * high);
        painter.Canvas.DrawRect(paper, painter.Fill(Theme.Paper));
        paper.Inflate(-side * margin, -side * margin);
        if (((Photo)Pieces[index * 5 % Pieces.Count]).SmallTexture is { } print)
            painter.Canvas.DrawImage(print.Image, paper, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
    }

    /// <summary>The photograph in a slot, or null if it isn't taken yet. Page and slot are counted from 0.</summary>
    public Photo? GetPhoto(int page, int slot) => photos.Find(photo => photo.Collected && photo.Page == page + 1 && photo.Slot == slot + 1);

    public override bool Remember()
    {
        if (!GetData())
            return false;
        photos.ForEach(Collect);
        return true;
    }

    public override void Play() => PuzzleEvents.Instance?.Find<PhotoAlbumViewer>()?.ShowPage(this, LatestPage);

    public override void ShowWelcome() => Greet(Welcome.Length > 0 ? Welcome : StringTable.Get("event_photos.welcome"));

    /// <summary>Lets the player take the photograph first, and then counts it on the card.</summary>
    public override void DoRevealAnimation(EventCard onCard, Action onDone)
    {
        if (taken is null || PuzzleEvents.Instance?.Camera is not { } camera)
            onDone();
        else
            camera.Show(taken, onDone);
    }

    public override void ShowingReveal() => PuzzleEvents.Instance?.Find<PhotoAlbumViewer>()?.ShowPage(this, LatestPage, true);

    /// <summary>Takes over updated pictures and texts. Photographs already taken stay taken.</summary>
    public override void EventDataUpdated(PuzzleEvent updatedVersion)
    {
        base.EventDataUpdated(updatedVersion);
        if (updatedVersion is not PhotoAlbumEvent updated || (updated.pages.Count, updated.photos.Count) != (pages.Count, photos.Count))
            return;
        pages.Clear();
        pages.AddRange(updated.pages);
        foreach (var better in updated.photos)
            photos.Find(photo => photo.Code == better.Code)?.CopyFrom(better);
    }

    protected override void DecompactPuzzleData(byte[] data)
    {
        using var reader = new BinaryReader(new MemoryStream(data));
        pages.Clear();
        photos.Clear();
        for (int count = reader.ReadUInt16(); count > 0; count--)
            pages.Add((reader.ReadString(), Color.Bytes(reader.ReadByte(), reader.ReadByte(), reader.ReadByte())));
        for (int count = reader.ReadUInt16(), index = 0; index < count; index++)
        {
            photos.Add(
                new(index)
                {
                    Page = reader.ReadUInt16(),
                    Slot = reader.ReadInt16(),
                    Description = reader.ReadString(),
                    Thumbnail = reader.ReadBytes(reader.ReadInt32()),
                    Image = reader.ReadBytes(reader.ReadInt32()),
                }
            );
        }
    }

    protected override bool Start(out Error reason)
    {
        reason = Error.Building_Error;
        return GetData() && MakePieces(photos.Count, out reason);
    }

    protected override EventPiece MakePiece(int index)
    {
        (photos[index].Collected, photos[index].PuzzleLocation) = (false, null);
        return photos[index];
    }

    protected override void PieceWon(EventPiece piece)
    {
        taken = (Photo)piece;
        LatestPage = Math.Max(0, taken.Page - 1);
        CheckForCompletion();
    }

    protected override void WriteProgress(BinaryWriter writer)
    {
        var done = photos.FindAll(static photo => photo.Collected);
        writer.Write((byte)done.Count);
        foreach (var photo in done)
            writer.Write(photo.Code);
        writer.Write((byte)(photos.Count - done.Count));
        foreach (var photo in photos.Where(static photo => !photo.Collected))
        {
            writer.Write(photo.Code);
            WritePlace(writer, photo.PuzzleLocation);
        }
    }

    protected override bool DecompactProgressData()
    {
        using var reader = new BinaryReader(new MemoryStream(ProgressData!));
        if (!ReadTaken(reader, out var codes))
            return false;
        Pieces = [.. photos];
        foreach (var photo in photos)
            photo.Collected = codes.Contains(photo.Code);
        ReadRest(() =>
        {
            for (int count = reader.ReadByte(); count > 0; count--)
            {
                var (code, place) = (reader.ReadByte(), ReadPlace(reader));
                if (photos.Find(photo => photo.Code == code) is { } photo)
                    photo.PuzzleLocation = place;
            }
        });
        PiecesAreRead();
        CheckForCompletion();
        return true;
    }

    protected override bool DecompactProgressData(byte[] newData)
    {
        using var reader = new BinaryReader(new MemoryStream(newData));
        if (!ReadTaken(reader, out var codes))
            return false;
        var news = photos.FindAll(photo => !photo.Collected && codes.Contains(photo.Code));
        news.ForEach(Collect);
        CheckForCompletion();
        return news.Count > 0;
    }

    private bool ReadTaken(BinaryReader reader, out byte[] codes)
    {
        codes = [];
        if (reader.ReadInt32() != (int)Type)
            return false;
        codes = reader.ReadBytes(reader.ReadByte());
        return true;
    }

    private void CheckForCompletion()
    {
        if (photos.Count > 0 && photos.TrueForAll(static photo => photo.Collected))
            Complete();
    }
}
