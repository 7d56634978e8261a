/*
 * Writes a small publisher's feed into a folder, from which a game under test can read it. Publish
 * writes pictures and JSON files directly, through its local function Put. PublishEvents first
 * prints the events into a database and then publishes that database into the same folder.
 */
using Gridwise.Press.Composer;
using Gridwise.Press.Covers;
using Gridwise.Press.Database;
using Gridwise.Press.Events;
using Gridwise.Press.Publishing;
using SkiaSharp;

namespace Gridwise.Tour;

/// <summary>Publishes examples of everything that a publisher's feed can contain.</summary>
internal static class Feed
{
    private const int EventDays = 30;

    /// <summary>Publishes an advert in two formats, a survey, an offer and other games.</summary>
    public static void Publish(string folder)
    {
        var picture = new ShelfCover(Shelf.Mixed, 2).Paint();
        Put("adverts/garden.jpg", picture);
        Put(
            "adverts/garden.json",
            """{"Published":2,"Formats":["interstitial","banner"],"Title":"Garden week","Words":"Sixty new pictures, and every one of them in bloom.","Button":"Take a look","Action":"[open.hub:specials]"}"""
        );
        Put(
            "offers/wishes.json",
            """{"Published":2,"Title":"Two minutes for your magazine","Pays":"TOKEN.20","Questions":[{"Ask":"What would you like more of?","Answers":["Sudoku","Crosswords","Pictures"]},{"Ask":"What do you miss?"}]}"""
        );
        Put("offers/club.json", """{"Published":2,"Title":"Our garden club","Pays":"COIN.250","Page":"https://example.org/club"}""");
        // The file names must match the "icon" entries in the list of games below.
        Put("moregames/foxolet.jpg", Icon(Shelf.Mixed, 3));
        Put("moregames/mossaby.jpg", Icon(Shelf.Mixed, 4));
        Put(
            "moregames/moregames.json",
            """
            {"games":[{"gameId":"gridwise","displayedGameIds":["foxolet","mossaby"],"revision":1},
            {"gameId":"foxolet","icon":"foxolet.jpg","googleStoreUrl":"https://example.org/foxolet","localisations":{"english":{"strings":["Foxolet","Lead the fox home, word by word.","A new path every day"]}}},
            {"gameId":"mossaby","icon":"mossaby.jpg","googleStoreUrl":"https://example.org/mossaby","localisations":{"english":{"strings":["Mossaby"]}},"alert":true}]}
            """
        );

        // Creates the folders in the name if need be, and replaces an existing file. Content must
        // be a byte array or a string, as anything else fails at the cast.
        void Put(string name, object content)
        {
            var path = Path.Combine(folder, name);
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            if (content is byte[] bytes)
                File.WriteAllBytes(path, bytes);
            else
                File.WriteAllText(path, (string)content);
        }
    }

    /// <summary>Publishes one event of each kind, all held at once. Their start days differ, as an event is identified by its start day.</summary>
    public static void PublishEvents(string folder, DateTime today)
    {
        // The database lies in the published folder itself, and the time of day is dropped from
        // the start date.
        var (database, first) = (Path.Combine(folder, "events_1.db"), DateOnly.FromDateTime(today));
        // The block closes the database before PublishedFolder reads it.
        using (var content = new ContentWriter(database))
        {
            // Each kind starts one day before the previous one, and all end on the same day. For
            // 20 December 2026, the first starts on that day, the second on the 19th, and both end
            // on 19 January 2027.
            EventPrinter.Print(
                PrintedEvent.All.Select(
                    (kind, index) => new ScheduledEvent(kind.Type, first.AddDays(-index), first.AddDays(EventDays), "COIN.250;FH.15", kind.Print(1))
                ),
                content
            );
            content.Complete();
        }
        PublishedFolder.Publish(database, folder, today, today, null);
    }

    /// <summary>Returns the middle of a cover, as a square icon.</summary>
    private static byte[] Icon(Shelf shelf, int place)
    {
        using var cover = SKBitmap.Decode(new ShelfCover(shelf, place).Paint());
        var side = Math.Min(cover.Width, cover.Height);
        using var middle = new SKBitmap(side, side);
        // Cuts equal strips from the top and bottom. A cover of 600 by 800 gives a side of 600,
        // starting 100 below the top.
        cover.ExtractSubset(middle, SKRectI.Create(0, (cover.Height - side) / 2, side, side));
        // Encoded while the cover is still alive, since a subset shares the pixels of its source
        // bitmap.
        return middle.Encode(SKEncodedImageFormat.Jpeg, 90).ToArray();
    }
}
