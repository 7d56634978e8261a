using System.Globalization;
using Gridwise.Press.Kinds;
using Gridwise.Rules.CrossOut;
using Gridwise.Rules.Words;

namespace Gridwise.Press.Words;

/// <summary>The texts for all word games: answers with clues, themes with words, and sayings.</summary>
public static class WordStock
{
    /// <summary>The names used for <see cref="Kinds.PrintedKind.Stock"/>.</summary>
    public const string AnswersName = "answers";
    public const string ThemesName = "themes";

    /// <summary>The minimum length of a long answer. Readers notice when those are repeated.</summary>
    public const int LongAnswer = 8;

    /// <summary>The approximate number of themes used per month, by three kinds of puzzle.</summary>
    private const int ThemesPerMonth = 40;

    private static readonly CachedData<IReadOnlyList<ClueAnswer>> answers = new(() =>
        [.. Lines("clues").Select(fields => new ClueAnswer(fields[0], fields[1..]))]
    );

    private static readonly CachedData<IReadOnlyList<ClueAnswer>> plainAnswers = new(() =>
        [.. Answers.Where(answer => !answer.IsPhrase && Lexicon.Contains(answer.Letters, WordRank.Common))]
    );

    private static readonly CachedData<IReadOnlyList<Theme>> themes = new(() =>
        [.. Lines("themes").Select(fields => new Theme(fields[0], fields[1].Split(',', StringSplitOptions.TrimEntries)))]
    );

    private static readonly CachedData<Deck<Theme>> themeDeck = new(() => new(ThemesName, Themes, theme => theme.Title, ThemesPerMonth));

    private static readonly CachedData<IReadOnlyList<Saying>> sayings = new(() => [.. Lines("sayings").Select(fields => new Saying(fields[0], fields[1]))]);

    private static readonly CachedData<IReadOnlyList<PictureScene>> scenes = new(() =>
        [
            .. Lines("scenes")
                .Select(fields => new PictureScene(
                    int.Parse(fields[0], CultureInfo.InvariantCulture),
                    fields[1],
                    fields[2].Split(',', StringSplitOptions.TrimEntries)
                )),
        ]
    );

    private static readonly CachedData<IReadOnlyList<GridPattern>> patterns = new(() =>
        [
            .. Text("crossword-grids")
                .Split('=', StringSplitOptions.RemoveEmptyEntries)
                .Select(grid => new GridPattern(grid.Split('\n', StringSplitOptions.RemoveEmptyEntries)[1..])),
        ]
    );

    private static readonly CachedData<WordIndex> dictionary = new(() => AllWords(WordRank.Rare, 15));
    private static readonly CachedData<WordIndex> knownWords = new(() => AllWords(WordRank.Known, CrossOutContent.LargestSide));

    /// <summary>Common words, names and phrases, suitable for any page.</summary>
    public static IReadOnlyList<ClueAnswer> Answers => answers.Value;

    /// <summary>The answers that are common single words, for grids without clues.</summary>
    public static IReadOnlyList<ClueAnswer> PlainAnswers => plainAnswers.Value;

    /// <summary>All single words that the game accepts, including rare ones. The solution of a puzzle has to be unique among them.</summary>
    public static WordIndex Dictionary => dictionary.Value;

    /// <summary>Common words of up to seven letters, which players may consider as a solution.</summary>
    public static WordIndex KnownWords => knownWords.Value;

    public static IReadOnlyList<Theme> Themes => themes.Value;

    /// <summary>The deck with all themes. All kinds share it, so that a theme only returns after all others were used, whichever kind shows it.</summary>
    public static Deck<Theme> ThemeDeck => themeDeck.Value;

    /// <summary>Sayings to be found in puzzles.</summary>
    public static IReadOnlyList<Saying> Sayings => sayings.Value;

    /// <summary>Pictures with words that describe them.</summary>
    public static IReadOnlyList<PictureScene> Scenes => scenes.Value;

    /// <summary>Empty crossword grids. They are symmetric, and it was tested that these answers can fill them.</summary>
    public static IReadOnlyList<GridPattern> Patterns => patterns.Value;

    /// <summary>The holidays, each with its name, its dates and the titles of the cards reserved for it.</summary>
    public static IEnumerable<string[]> GreatDays => Lines("great-days");

    /// <summary>The words that Word Guess used in issues from before words were dealt in turn. These issues are published.</summary>
    public static IReadOnlyCollection<string> HiddenBefore =>
        Text("hidden-words").Split((char[])[' ', '\n'], StringSplitOptions.RemoveEmptyEntries).ToHashSet();

    internal static Stream Open(string name) =>
        typeof(WordStock).Assembly.GetManifestResourceStream(name) ?? throw new InvalidOperationException($"The press was built without {name}.");

    private static WordIndex AllWords(WordRank upTo, int longest)
    {
        var own = Answers
            .Where(static answer => !answer.IsPhrase)
            .Select(static answer => answer.Letters)
            .Concat(Themes.SelectMany(static theme => theme.SingleWords));
        return new(
            Enumerable
                .Range(3, longest - 2)
                .SelectMany(length => Lexicon.OfLength(length, upTo))
                .Concat(own.Where(word => word.Length <= longest && !Lexicon.Contains(word, upTo)).Distinct())
        );
    }

    private static string Text(string name)
    {
        using var reader = new StreamReader(Open($"words/{name}.txt"));
        return reader.ReadToEnd();
    }

    private static IEnumerable<string[]> Lines(string name) =>
        Text(name).Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(line => line.Split('|', StringSplitOptions.TrimEntries));
}
