using Gridwise.Press.Kinds;

namespace Gridwise.Press.Pictures;

/// <summary>The stock of pictures, shared by all kinds that hide a picture. In its files, a line "= Title" precedes each picture.</summary>
public static class PictureStock
{
    /// <summary>The name used for <see cref="PrintedKind.Stock"/>.</summary>
    public const string Name = "pictures";

    private const string TitleMark = "= ";

    /// <summary>The files that name what the pictures show: those that share their subject with others, and the rest.
    /// All other files contain pictures.</summary>
    private const string SubjectsFile = Name + "/subjects.txt";
    private const string AnswersFile = Name + "/answers.txt";

    private static readonly Lazy<IReadOnlyList<StockPicture>> all = new(() =>
    {
        var assembly = typeof(PictureStock).Assembly;
        return
        [
            .. assembly
                .GetManifestResourceNames()
                .Where(static name => name.StartsWith(Name + "/", StringComparison.Ordinal) && name is not (SubjectsFile or AnswersFile))
                .Order(StringComparer.Ordinal)
                .SelectMany(static name => Read(Text(name))),
        ];
    });

    private static readonly Lazy<Dictionary<string, string>> subjects = new(static () => NamesIn(SubjectsFile));
    private static readonly Lazy<Dictionary<string, string>> answers = new(static () => NamesIn(AnswersFile));

    private static readonly Lazy<Dictionary<int, Deck<StockPicture>>> decks = new(() =>
        All.GroupBy(static picture => picture.Side)
            .ToDictionary(
                static pictures => pictures.Key,
                static pictures => new Deck<StockPicture>($"{Name} {pictures.Key}", pictures, SubjectOf, PerMonth(pictures.Key), pictures.Key, static picture =>
                    picture.Title
                )
            )
    );

    public static IReadOnlyList<StockPicture> All => all.Value;

    /// <summary>The deck with all pictures of one size. All kinds share it, so that a picture only returns after all others were used,
    /// whichever kind shows it.</summary>
    public static Deck<StockPicture> Deck(int side) => decks.Value[side];

    /// <summary>The subject of a picture. If it isn't shared with other pictures, that is the title.</summary>
    public static string SubjectOf(StockPicture picture) => subjects.Value.GetValueOrDefault(picture.Title, picture.Title);

    /// <summary>What the picture with this title shows. Null for a publisher's own pictures.</summary>
    public static string? AnswerTo(string title) => subjects.Value.GetValueOrDefault(title) ?? answers.Value.GetValueOrDefault(title);

    public static IReadOnlyList<StockPicture> Read(string text)
    {
        var pictures = new List<StockPicture>();
        var lines = text.Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        for (var line = 0; line < lines.Length; )
        {
            var (title, head) = (lines[line][TitleMark.Length..], lines[line + 1]);
            var side = int.Parse(head.AsSpan(0, head.IndexOf(' ')));
            pictures.Add(StockPicture.Read(title, head, lines.AsSpan(line + 2, side)));
            line += 2 + side;
        }
        return pictures;
    }

    public static string Write(IEnumerable<StockPicture> pictures) =>
        string.Concat(pictures.SelectMany(picture => picture.Write().Prepend(TitleMark + picture.Title)).Select(line => line + "\n"));

    /// <summary>Reads lines such as "camel | Ship of the desert | Two humps", and returns the name for each title.</summary>
    private static Dictionary<string, string> NamesIn(string file) =>
        Text(file)
            .Split('\n', StringSplitOptions.RemoveEmptyEntries)
            .Select(static line => line.Split('|', StringSplitOptions.TrimEntries))
            .SelectMany(static entries => entries.Skip(1), static (entries, title) => (title, entries[0]))
            .ToDictionary();

    private static string Text(string name)
    {
        using var reader = new StreamReader(typeof(PictureStock).Assembly.GetManifestResourceStream(name)!);
        return reader.ReadToEnd();
    }

    /// <summary>The maximum number of pictures per month. Half of all pictures have 15 x 15 cells, and only picture-cross uses 12 x 12.</summary>
    private static int PerMonth(int side) =>
        side switch
        {
            12 => 6,
            15 => 34,
            20 => 20,
            _ => 16,
        };
}
