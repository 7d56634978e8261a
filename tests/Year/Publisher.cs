namespace Gridwise.Year;

/// <summary>Publishes something every other day, in turn: a survey in the currency panel, one that opens by itself, and a letter with a gift.
/// A page that pays for visits is always available.</summary>
internal sealed class Publisher(string feed)
{
    public const string Page = "https://example.org/club";
    public const string PagePays = "COIN.25";

    private const int FirstLetter = 10_000;

    /// <summary>For each published gift or survey, the field its ledger entry must contain and the day it was published.</summary>
    private readonly List<(string Field, DateTime Day)> published = [];

    private int days;

    public void Publish(DateTime day)
    {
        Write("offers", "club", $$"""{"Published":2, "Title":"Our club", "Pays":"{{PagePays}}", "Page":"{{Page}}"}""");
        if (++days % 2 == 0)
            return;
        var number = days / 2;
        published.Add((number % 3 < 2 ? Ask($"wishes{number}", isDaily: number % 3 == 0) : Give(FirstLetter + number), day));
    }

    /// <summary>Records a visit to the publisher's page.</summary>
    public void NoteVisit(DateTime day) => published.Add((";dtapjoy", day));

    /// <summary>Returns what was published before that day and has no ledger entry.</summary>
    public IEnumerable<string> FindUnpaid(Books books, DateTime day) =>
        published
            .Where(thing => thing.Day < day)
            .CountBy(static thing => thing.Field)
            .Where(thing => books.Count(thing.Key) < thing.Value)
            .Select(static thing => thing.Key);

    private string Ask(string name, bool isDaily)
    {
        Write(
            "offers",
            name,
            $$"""{"Published":2, "Title":"Two minutes", "Pays":"{{(isDaily ? "TOKEN.5" : "COIN.25")}}", "Daily":{{(isDaily ? "true" : "false")}}, "Questions":[{"Ask":"More?", "Answers":["Sudoku", "Kakuro"]}, {"Ask":"Else?"}]}"""
        );
        return $";isurvey.{name};";
    }

    private string Give(int letter)
    {
        Write(
            "notices/device_all",
            $"{letter}",
            $$"""{"ID":{{letter}}, "PublishStatus":2, "container":{"Height":420}, "title":{"Message":"A present"}, "content":{"Description":"For you", "button":{"Message":"Collect", "Action":"[gift.currency:COIN.25]"} }, "control":{"allowDelete":true, "announce":true} }"""
        );
        return $";iletter{letter};";
    }

    private void Write(string list, string name, string text)
    {
        var file = Path.Combine(Directory.CreateDirectory(Path.Combine(feed, list)).FullName, $"{name}.json");
        if (!File.Exists(file))
            File.WriteAllText(file, text);
    }
}
