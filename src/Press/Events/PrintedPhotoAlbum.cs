using Gridwise.Rules;
using SkiaSharp;

namespace Gridwise.Press.Events;

/// <summary>Prints photo albums. Each has three or four pages, which tell small stories in six photographs.</summary>
public sealed class PrintedPhotoAlbum : PrintedEvent
{
    private const string Events = "albums/events.txt";
    private const int PhotosAPage = 6;
    private const int ThumbnailWidth = 124;
    private const int ThumbnailHeight = 80;
    private const int Width = 768;
    private const int Height = 480;

    public override PuzzleEventType Type => PuzzleEventType.PHOTOALBUM;

    public override DateOnly Since => EventSchedule.First;

    protected override IReadOnlyList<int[]> Months => [.. EventFiles.Lines(Events).Select(static fields => ReadMonths(fields.ElementAtOrDefault(2)))];

    public override EventContent Print(int number)
    {
        var events = EventFiles.Lines(Events).ToArray();
        var (title, pages) = (events[number % events.Length][0], events[number % events.Length][1].Split(',', StringSplitOptions.TrimEntries));
        var albums = EventFiles.Lines("albums/albums.txt").ToDictionary(static fields => fields[0]);
        using var data = new MemoryStream();
        using var writer = new BinaryWriter(data);
        writer.Write((ushort)pages.Length);
        foreach (var page in pages)
        {
            writer.Write(albums[page][1]);
            foreach (var part in albums[page][2].Split(','))
                writer.Write(byte.Parse(part));
        }
        writer.Write((ushort)(pages.Length * PhotosAPage));
        for (var page = 0; page < pages.Length; page++)
        {
            var captions = albums[pages[page]][3].Split(';', StringSplitOptions.TrimEntries);
            for (var slot = 0; slot < PhotosAPage; slot++)
            {
                var picture = EventFiles.Bytes($"albums/{pages[page]}-{slot + 1}.jpg");
                writer.Write((ushort)(page + 1));
                writer.Write((short)(slot + 1));
                writer.Write(captions[slot]);
                Write(Resize(picture, ThumbnailWidth, ThumbnailHeight));
                Write(Resize(picture, Width, Height));
            }
        }
        writer.Flush();
        return new(
            title,
            "",
            "Photographs hide in the puzzles of the special issues. Solve a puzzle with a photograph on it, and take the picture for your album.",
            pages.Length * PhotosAPage,
            data.ToArray(),
            $"The album is full: {string.Join("; ", pages.Select(page => albums[page][1]))}.",
            Resize(EventFiles.Bytes($"albums/{pages[^1]}-{PhotosAPage}.jpg"), Width, Height)
        );

        void Write(byte[] bytes)
        {
            writer.Write(bytes.Length);
            writer.Write(bytes);
        }
    }

    private static byte[] Resize(byte[] picture, int width, int height)
    {
        using var whole = SKBitmap.Decode(picture);
        using var small = whole.Resize(new SKImageInfo(width, height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        using var data = small.Encode(SKEncodedImageFormat.Jpeg, 80);
        return data.ToArray();
    }
}
