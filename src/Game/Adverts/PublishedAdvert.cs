using System.Text.Json;
using System.Text.Json.Serialization;
using Gridwise.Platform;

namespace Gridwise.Adverts;

/// <summary>An advert from the publisher's feed. Its picture has the same file name.</summary>
public sealed class PublishedAdvert
{
    /// <summary>The length limits for the texts.</summary>
    private const int LongestTitle = 80;
    private const int LongestWords = 200;
    private const int LongestButton = 30;

    private const double HighestWorth = 1000;
    private const double ShortestRest = 60;
    private const int MostDoublings = 3;

    private static readonly JsonSerializerOptions Form = new() { Converters = { new JsonStringEnumConverter(allowIntegerValues: false) } };

    private List<string[]> commands = [];
    private int failures;

    /// <summary>0 for nobody yet, 1 for testers, anything else for everybody.</summary>
    public int Published { get; init; }

    /// <summary>The first day on which it is shown; null for no limit.</summary>
    [JsonConverter(typeof(WrittenDay))]
    public DateTime? Start { get; init; }

    /// <summary>The number of days for which it is shown; null for no limit.</summary>
    public int? Duration { get; init; }

    public IReadOnlyList<AdFormat> Formats { get; init; } = [];

    /// <summary>Adverts with the highest priority are shown first. The magazine's own have 1.</summary>
    public int Priority { get; init; } = 1;

    public string Title { get; init; } = "";

    public string Words { get; init; } = "";

    /// <summary>The text of the button; if empty, a default is used.</summary>
    public string Button { get; init; } = "";

    [JsonIgnore]
    public string ButtonWords => Button.Length > 0 ? Text.Escape(Button) : StringTable.Get("show_look");

    /// <summary>The command that the button runs, in the same format as in a notice.</summary>
    public string Action { get; init; } = "";

    /// <summary>Codes of kinds of puzzle. If the player has agreed to targeted adverts, only those who like one of these kinds see it.</summary>
    public IReadOnlyList<string> For { get; init; } = [];

    /// <summary>What the publisher earns by a showing, in dollars.</summary>
    public double Worth { get; init; }

    /// <summary>The id of the issue whose cover is used as the picture; 0 for a picture of its own.</summary>
    public int Issue { get; init; }

    /// <summary>The name of the advert's file in the feed.</summary>
    [JsonIgnore]
    public string Name { get; private set; } = "";

    /// <summary>The advert in the form in which it is chosen and shown.</summary>
    [JsonIgnore]
    public Advert Advert { get; private set; } = null!;

    /// <summary>After its picture couldn't be loaded, it isn't tried again before this time.</summary>
    [JsonIgnore]
    public double RestsUntil { get; private set; }

    /// <param name="fault">Why the advert is invalid, or a mistake that doesn't prevent its use.</param>
    public static PublishedAdvert? Read(string name, string text, out string fault)
    {
        if (HandwrittenJson.Read<PublishedAdvert>(text, out fault, Form) is not { } read)
            return null;
        if (read.FindFault() is { Length: > 0 } wrong)
        {
            fault = wrong;
            return null;
        }
        if (fault.Length == 0)
            fault = Firebase_Database.FindFault(read.Published);
        read.Name = name;
        read.Advert = new Advert(new MoreGameOffer.Offer(read.Title, read.Words, null, "star", read.Open), read.Priority, read.Worth, read);
        return read;
    }

    /// <summary>Called when its picture couldn't be loaded. Delays the next attempt with exponential backoff,
    /// so that adverts that do work get their turn.</summary>
    public void Failed(double now) => RestsUntil = now + ShortestRest * (1 << Math.Min(MostDoublings, failures++));

    /// <summary>Called when its picture was loaded. Earlier failures no longer count.</summary>
    public void Succeeded() => failures = 0;

    public bool IsHeld(DateTime now) =>
        Firebase_Database.IsFor(Published) && (Start is not { } start || now >= start && (Duration is not { } days || now < start.AddDays(days)));

    /// <summary>Whether the player has solved enough puzzles of one of its kinds.</summary>
    public bool Suits(int solved) => For.Any(code => GameSaveManager.Stats.GetPuzzleCount(PuzzleDataManager.GetPuzzleType(code, out _)) >= solved);

    private string FindFault()
    {
        if (Start is { Year: < 2000 or > 9000 } || Duration is < 1 or > 1000 || Duration is not null && Start is null)
            return "Its Start is no day, or its Duration no number of days from there.";
        if (Formats is not { Count: > 0 })
            return "It needs Formats: banner, interstitial or rewarded.";
        if (Title is not { Length: > 0 and <= LongestTitle } || Words is not { Length: <= LongestWords } || Button is not { Length: <= LongestButton })
            return "Its Title, Words or Button are missing or too long.";
        if (Worth is < 0 or > HighestWorth)
            return $"Its Worth is no amount up to {HighestWorth}.";
        if (For is null || For.Any(static code => code is null || PuzzleDataManager.GetPuzzleType(code, out _) == PuzzleType.Undefined))
            return "For names a kind of puzzle that there isn't.";
        if (Action is { Length: 0 } && Issue != 0)
            return "";
        commands = Actions.Read(Action ?? "") ?? [];
        return commands.Count == 0 || !commands.TrueForAll(Actions.OnlyLeads)
            ? "Its Action has to lead somewhere, and may do nothing else."
            : Actions.FindFault(Action!);
    }

    private void Open()
    {
        foreach (var command in commands)
            GameState.instance?.ReceivedPayload("Advert.Clicked", command[0], command[1]);
        if (commands.Count == 0 && PuzzleDataManager.instance?.GetIssueUsingDBID(Issue) is { } issue)
            MoreGameOffer.About(issue).Open();
    }
}
