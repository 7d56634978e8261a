using System.Globalization;
using Gridwise.Press.Kinds;
using Gridwise.Rules.CrossOut;
using Gridwise.Rules.Words;

namespace Gridwise.Press.Words;

/// <summary>What the magazine's word games are made from: answers with their clues, themes with their words, and sayings.</summary>
public static class WordStock
{
    /// <summary>What <see cref="Kinds.PrintedKind.Stock"/> calls the answers and the themes.</summary>
    public const string AnswersName = "answers", ThemesName = "themes";

    /// <summary>Words of so many letters are remembered when they return.</summary>
    public const int LongAnswer = 8;

    /// <summary>About how many themes a month takes: three kinds hide their words.</summary>
    private const int ThemesPerMonth = 40;

    private static readonly LaidOut<IReadOnlyList<ClueAnswer>> answers = new(() =>
        [.. Lines("clues").Select(fields => new ClueAnswer(fields[0], fields[1..]))]);

    private static readonly LaidOut<IReadOnlyList<ClueAnswer>> plainAnswers = new(() =>
        [.. Answers.Where(answer => !answer.IsPhrase && Lexicon.Contains(answer.Letters, WordRank.Common))]);

    private static readonly LaidOut<IReadOnlyList<Theme>> themes = new(() =>
        [.. Lines("themes").Select(fields => new Theme(fields[0], fields[1].Split(',', StringSplitOptions.TrimEntries)))]);

    private static readonly LaidOut<Deck<Theme>> themeDeck = new(() => new(ThemesName, Themes, theme => theme.Title, ThemesPerMonth));

    private static readonly LaidOut<IReadOnlyList<Saying>> sayings = new(() =>
        [.. Lines("sayings").Select(fields => new Saying(fields[0], fields[1]))]);

    private static readonly LaidOut<IReadOnlyList<PictureScene>> scenes = new(() =>
        [.. Lines("scenes").Select(fields => new PictureScene(int.Parse(fields[0], CultureInfo.InvariantCulture), fields[1], fields[2].Split(',', StringSplitOptions.TrimEntries)))]);

    private static readonly LaidOut<IReadOnlyList<GridPattern>> patterns = new(() =>
        [.. Text("crossword-grids").Split('=', StringSplitOptions.RemoveEmptyEntries).Select(grid => new GridPattern(grid.Split('\n', StringSplitOptions.RemoveEmptyEntries)[1..]))]);

    private static readonly LaidOut<WordIndex> dictionary = new(() => AllWords(WordRank.Rare, 15)), knownWords = new(() => AllWords(WordRank.Known, CrossOutContent.LargestSide));

    /// <summary>Everyday words, names and phrases, fit for any page.</summary>
    public static IReadOnlyList<ClueAnswer> Answers => answers.Value;

    /// <summary>The answers that are single words and known to everybody, for grids without clues.</summary>
    public static IReadOnlyList<ClueAnswer> PlainAnswers => plainAnswers.Value;

    /// <summary>All single words that the game accepts, the rare ones too. A puzzle's solution has to be the only one among these.</summary>
    public static WordIndex Dictionary => dictionary.Value;

    /// <summary>Words of up to seven letters that players know, and could take for the solution.</summary>
    public static WordIndex KnownWords => knownWords.Value;

    public static IReadOnlyList<Theme> Themes => themes.Value;

    /// <summary>The themes, dealt to all kinds from one deck: whichever kind shows a theme, it doesn't return before the others have been seen.</summary>
    public static Deck<Theme> ThemeDeck => themeDeck.Value;

    /// <summary>Sentences worth finding out.</summary>
    public static IReadOnlyList<Saying> Sayings => sayings.Value;

    /// <summary>Pictures with what comes to mind at their sight.</summary>
    public static IReadOnlyList<PictureScene> Scenes => scenes.Value;

    /// <summary>Empty crossword grids, all symmetric and tried with these answers.</summary>
    public static IReadOnlyList<GridPattern> Patterns => patterns.Value;

    /// <summary>Each with its name, its dates and the titles that are kept for it.</summary>
    public static IEnumerable<string[]> GreatDays => Lines("great-days");

    /// <summary>The words that Word Guess has hidden in issues from before they were dealt in turn. Players have these issues.</summary>
    public static IReadOnlyCollection<string> HiddenBefore => Text("hidden-words").Split((char[])[' ', '\n'], StringSplitOptions.RemoveEmptyEntries).ToHashSet();

    internal static Stream Open(string name) =>
        typeof(WordStock).Assembly.GetManifestResourceStream(name) ?? throw new InvalidOperationException($"The press was built without {name}.");

    private static WordIndex AllWords(WordRank upTo, int longest)
    {
        var own = Answers.Where(static answer => !answer.IsPhrase).Select(static answer => answer.Letters).Concat(Themes.SelectMany(static theme => theme.SingleWords));
        return new(Enumerable.Range(3, longest - 2).SelectMany(length => Lexicon.OfLength(length, upTo)).Concat(own.Where(word => word.Length <= longest && !Lexicon.Contains(word, upTo)).Distinct()));
    }

    private static string Text(string name)
    {
        using var reader = new StreamReader(Open($"words/{name}.txt"));
        return reader.ReadToEnd();
    }

    private static IEnumerable<string[]> Lines(string name) =>
        Text(name).Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(line => line.Split('|', StringSplitOptions.TrimEntries));
}
