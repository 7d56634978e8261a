using Gridwise.Press.Composer;
using Gridwise.Press.Covers;
using SkiaSharp;

namespace Gridwise.Year;

/// <summary>Publishes adverts that are broken in every possible way, except for the first of each day.</summary>
internal static class BrokenAdverts
{
    private static readonly byte[] Whole = new ShelfCover(Shelf.Mixed, 1).Paint();

    private static readonly byte[]?[] Pictures = [null, [], Whole[..(Whole.Length / 2)], "no picture"u8.ToArray(), Paint(20_000, 50)];

    /// <summary>Replaces yesterday's adverts by today's. On Mondays there are 500.</summary>
    public static void Publish(string feed, DateTime day)
    {
        var folder = Directory.CreateDirectory(Path.Combine(feed, "adverts")).FullName;
        foreach (var old in Directory.GetFiles(folder))
            File.Delete(old);
        string[] texts =
        [
            Text(day, """ "Title":"Today" """),
            Text(day, """ "Title":"Today", "For":["sudo"] """),
            Text(day, """ "Title":"Yesterday", "Duration":-1 """),
            Text(day, """ "Title":"Greedy", "Action":"[gift.card:COIN.500]" """),
            Text(day, """ "Title":"Lost", "Issue":987654, "Priority":9 """),
            Text(day, """ "Title":"Odd", "Formats":["billboard"] """),
            Text(day, "")[..60],
            "[]",
            "null",
        ];
        for (var i = 0; i < (day.DayOfWeek == DayOfWeek.Monday ? 500 : 10); i++)
        {
            var name = Path.Combine(folder, $"{day:MMdd}-{i}");
            if ((i == 0 ? Whole : Pictures[(i + day.Day) % Pictures.Length]) is { } picture)
                File.WriteAllBytes(name + (i % 2 == 0 ? ".png" : ".jpg"), picture);
            File.WriteAllText(name + ".json", texts[i % texts.Length]);
        }
    }

    private static string Text(DateTime day, string more) =>
        $$"""{"Published":2, "Start":"{{day:yyyy-MM-dd}}", "Duration":1, "Formats":["banner","interstitial","rewarded"], "Words":"Look!", "Action":"[open.hub:specials]"{{(more.Length > 0 ? "," : "")}}{{more}}}""";

    private static byte[] Paint(int width, int height)
    {
        using var picture = new SKBitmap(width, height);
        return picture.Encode(SKEncodedImageFormat.Png, 100).ToArray();
    }
}
