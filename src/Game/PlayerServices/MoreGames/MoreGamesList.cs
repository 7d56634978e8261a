using System.Text.Json;
using Gridwise.Platform.Desktop;

namespace Gridwise.PlayerServices;

/// <summary>The publisher's list of games. All of the publisher's games read the same list, and each one's entry names the games to show there.</summary>
public sealed class MoreGamesList
{
    /// <summary>This game's id in the list.</summary>
    public const string GameId = App.BundleId;

    private const string English = "english";

    /// <summary>Limits for the number of games and the length of a text, so that they fit on the page.</summary>
    private const int MostGames = 24;
    private const int LongestText = 200;

    private static readonly JsonSerializerOptions Form = new() { PropertyNamingPolicy = JsonNamingPolicy.CamelCase };

    private readonly string language;
    private readonly List<string> faults = [];

    private MoreGamesList(Document document, string playersLanguage)
    {
        language = playersLanguage.ToLowerInvariant();
        Title = Words(document.Localisations) is [{ Length: > 0 and <= LongestText } title, ..] ? title : StringTable.Get("games_title");
        var all = (document.Games ?? [])
            .OfType<Entry>()
            .Where(static game => game.GameId is not null)
            .DistinctBy(static game => game.GameId)
            .ToDictionary(static game => game.GameId!);
        if (!all.TryGetValue(GameId, out var own))
        {
            faults.Add($"It has no entry \"{GameId}\" that names the games to show here.");
            return;
        }
        Revision = own.Google?.Revision ?? own.Revision ?? 0;
        var named = (own.Google?.DisplayedGameIds ?? own.DisplayedGameIds ?? []).OfType<string>().Distinct().ToList();
        faults.AddRange(named.Where(name => !all.ContainsKey(name)).Select(static name => $"There is no game \"{name}\", which is to be shown here."));
        var shown = named
            .Select(all.GetValueOrDefault)
            .OfType<Entry>()
            .Where(static game => game.Google?.Display ?? game.Display ?? true)
            .Select(game => (game, Seen: Show(game)))
            .Where(static pair => pair.Seen is not null);
        // Games available in the player's language come first.
        Games =
        [
            .. shown
                .OrderByDescending(pair => (pair.game.Google?.SupportedLanguages ?? pair.game.SupportedLanguages)?.Contains(language) == true)
                .Select(static pair => pair.Seen!)
                .Take(MostGames),
        ];
    }

    public string Title { get; }

    /// <summary>Incremented by the publisher when there is something new to see.</summary>
    public int Revision { get; }

    public IReadOnlyList<OtherGame> Games { get; } = [];

    /// <summary>Error messages for the entries that were skipped, or that have no name.</summary>
    public IReadOnlyList<string> Faults => faults;

    /// <summary>Null if the text is invalid, for example incomplete.</summary>
    public static MoreGamesList? Read(string text, string language, out string fault) =>
        HandwrittenJson.Read<Document>(text, out fault, Form) is { } document ? new MoreGamesList(document, language) : null;

    private OtherGame? Show(Entry game)
    {
        var words = Words(game.Google?.Localisations ?? game.Localisations);
        var icon = game.Google?.Icon ?? game.Icon;
        var fault =
            words.Any(static text => text?.Length > LongestText) ? "has a text that is too long"
            : !IsPlainName(icon) ? "needs the name of a picture beside the list as its icon"
            : WebBrowser.FindPage(game.GoogleStoreUrl) is null ? "needs a web page as its googleStoreUrl"
            : null;
        if (fault is null && Word(0).Length == 0)
            faults.Add($"{game.GameId} needs a name, the first of its strings.");
        if (fault is null)
            return new OtherGame(
                Word(0),
                Word(1),
                Word(2),
                icon!,
                game.Google?.IconVersion ?? game.IconVersion ?? 0,
                WebBrowser.FindPage(game.GoogleStoreUrl)!,
                game.Google?.Alert ?? game.Alert ?? false
            )
            {
                Id = game.GameId!,
                Program = InstalledPrograms.Find(game.GoogleBundleId),
            };
        faults.Add($"{game.GameId} {fault}.");
        return null;

        string Word(int place) => words.ElementAtOrDefault(place) ?? "";
    }

    private IReadOnlyList<string?> Words(Dictionary<string, Localisation?>? localisations) =>
        (localisations?.GetValueOrDefault(language) ?? localisations?.GetValueOrDefault(English))?.Strings ?? [];

    /// <summary>Whether the icon's name is safe as a file name, and can't lead to another folder.</summary>
    private static bool IsPlainName(string? name) =>
        name is { Length: > 0 and <= 100 }
        && char.IsAsciiLetterOrDigit(name[0])
        && name.All(static letter => char.IsAsciiLetterOrDigit(letter) || letter is '.' or '-' or '_');

    private sealed record Document(Dictionary<string, Localisation?>? Localisations, IReadOnlyList<Entry?>? Games);

    private sealed record Localisation(IReadOnlyList<string?>? Strings);

    /// <summary>A game's data, which can be overridden for one store.</summary>
    private record Facts
    {
        public bool? Display { get; init; }
        public bool? Alert { get; init; }
        public IReadOnlyList<string?>? SupportedLanguages { get; init; }
        public string? Icon { get; init; }
        public int? IconVersion { get; init; }
        public IReadOnlyList<string?>? DisplayedGameIds { get; init; }
        public Dictionary<string, Localisation?>? Localisations { get; init; }
        public int? Revision { get; init; }
    }

    private sealed record Entry : Facts
    {
        public string? GameId { get; init; }
        public string? GoogleStoreUrl { get; init; }
        public string? GoogleBundleId { get; init; }
        public Facts? Google { get; init; }
    }
}
