using Gridwise.Press.Words;
using Gridwise.Rules;
using Gridwise.Rules.LinkWords;
using Gridwise.Rules.Words;

namespace Gridwise.Press.Kinds.LinkWords;

/// <summary>Linked words of one theme. Some of their letters are printed; the others wait below, and fit in one way alone.</summary>
public sealed class PrintedLinkWords : CardKind<Theme>
{
    private const int Width = 9, Height = 8;

    /// <summary>Shorter words would be given away whole by an easier start.</summary>
    private const int ShortestWord = 4;

    private const int Ending = 3, LongWord = 8;

    private const int FewestWords = 6, MostWords = 12, Candidates = 14;

    /// <summary>So often a theme's words are laid out before another one comes.</summary>
    private const int Layouts = 40;

    /// <summary>How many letters wait on the gentlest page; the most demanding one has all that there is room for.</summary>
    private const int FewestLetters = 17;

    /// <summary>A page may have so many fewer, where more could be placed in several ways.</summary>
    private const int Spared = 3;

    /// <summary>What takes longer to prove would be too hard for a player as well.</summary>
    private const int MostTries = 40;

    /// <summary>An easy start leaves at least one in so many of them.</summary>
    private const int LeftShare = 3;

    public override PuzzleType Type => PuzzleType.LinkWords;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, Width)];

    public override string Stock => WordStock.ThemesName;

    protected override Deck<Theme> DeckOf(PrintedSize size) => WordStock.ThemeDeck;

    /// <summary>Long words leave no room for others, and where all end alike, as in BIOLOGY, their letters fit in many ways.</summary>
    protected override bool Suits(Theme theme, PrintedSize size, double demand) =>
        Suited(theme).Count() >= Candidates && Suited(theme).Count(static word => word.Length < LongWord) > 1 && Suited(theme).DistinctBy(static word => word[^Ending..]).Skip(1).Any();

    protected override PrintedPuzzle? Print(Theme theme, PrintedSize size, PrintDesk desk)
    {
        for (var tries = 0; tries < Layouts; tries++)
        {
            if (Lay(theme, desk.Random) is not { } pattern) continue;
            var most = (int)Math.Round(double.Lerp(FewestLetters, LinkWordsContent.MostLetters, desk.Demand));
            if (PrintLetters(pattern.Grid, pattern.Letters, most, desk.Random) is { } cells) return Set(theme, pattern.Grid, cells, desk.Random);
        }
        return null;
    }

    private static IEnumerable<string> Suited(Theme theme) => theme.SingleWords.Where(static word => word.Length is >= ShortestWord and <= Width);

    private static (GridPattern Grid, string Letters)? Lay(Theme theme, SeededRandom random)
    {
        string[] words = [.. Suited(theme)];
        random.Mix<string>(words);
        var laid = WordLayout.Lay([.. words.DistinctBy(WordStem.Of).Take(MostWords)], Width, Height, random, 6);
        if (laid.Count < FewestWords) return null;
        var letters = new char[Width * Height];
        Array.Fill(letters, '#');
        foreach (var word in laid)
        {
            for (var place = 0; place < word.Word.Length; place++) letters[(word.Y + (word.Across ? 0 : place)) * Width + word.X + (word.Across ? place : 0)] = word.Word[place];
        }
        // Rows and columns that stay empty are left out.
        var (width, height) = (laid.Max(static word => word.Right) + 1, laid.Max(static word => word.Bottom) + 1);
        string[] rows = [.. letters.Chunk(Width).Take(height).Select(row => new string(row, 0, width))];
        return (new([.. rows.Select(static row => string.Concat(row.Select(static letter => letter == '#' ? '#' : '.')))]), string.Concat(rows));
    }

    /// <summary>Prints letters until the others can be placed in one way alone: those as small letters. Null when an easier start would leave too few.</summary>
    private static string? PrintLetters(GridPattern grid, string letters, int most, SeededRandom random)
    {
        var isOpen = letters.Select(char.IsAsciiLetterUpper).ToArray();
        var proof = new WordWeave(WordStock.Dictionary, grid.Runs, letters.Length);
        var supply = new int[26];
        foreach (var letter in letters.Where(char.IsAsciiLetterUpper)) supply[letter - 'A']++;
        var open = isOpen.Count(static open => open);
        while (open > most) PrintOne(NextWord().Cells);
        while (true)
        {
            var ways = proof.FindTwo(cell => isOpen[cell] ? WordWeave.AnyLetter : 1u << letters[cell] - 'A', supply, MostTries);
            if (ways?.Count == 1) break;
            // A letter that tells the two ways apart, or some that leave fewer ways.
            if (ways is not null) PrintOne([.. Enumerable.Range(0, letters.Length).Where(cell => isOpen[cell] && ways[0][cell] != ways[1][cell])]);
            else for (var more = 0; more < 2; more++) PrintOne(NextWord().Cells);
            if (open < FewestLetters - Spared) return null;
        }
        var left = isOpen.Index().Count(cell => cell.Item && !LinkWordsReveal.IsGiven(PuzzleDifficulty.Easy, cell.Index, [.. grid.Runs.Where(run => run.Cells.Contains(cell.Index))]));
        return left * LeftShare < open ? null : string.Concat(letters.Select((letter, cell) => letter == '#' ? LinkWordsContent.NoSquare : isOpen[cell] ? letter : char.ToLowerInvariant(letter)));

        // The one with the fewest printed letters, or nearly so.
        WordRun NextWord() => grid.Runs.Where(run => run.Cells.Any(cell => isOpen[cell])).MinBy(run => run.Cells.Count(cell => !isOpen[cell]) * 8.0 / run.Cells.Count + random.Next(4))!;

        void PrintOne(IReadOnlyList<int> cells)
        {
            int[] still = [.. cells.Where(cell => isOpen[cell])];
            isOpen[still[random.Next(still.Length)]] = false;
            open--;
        }
    }

    private PrintedPuzzle Set(Theme theme, GridPattern grid, string cells, SeededRandom random)
    {
        var letters = cells.Where(char.IsAsciiLetterUpper).ToArray();
        do random.Mix<char>(letters);
        while (RudeWords.AreInEither(new(letters)));
        var words = grid.Runs.Select(run => string.Concat(run.Cells.Select(cell => char.ToUpperInvariant(cells[cell]))));
        var hardness = Math.Clamp((double)(letters.Length - FewestLetters + 1) / (LinkWordsContent.MostLetters - FewestLetters + 1), 0, 1);
        return new([new("Title", theme.Title), new("Width", (long)grid.Width), new("Height", (long)grid.Height), new("Grid", LinkWordsContent.Write(cells, grid.Width, new(letters), words))], theme.Title, hardness)
        {
            Describe = () => new()
            {
                ["size"] = grid.Width,
                ["height"] = grid.Height,
                ["title"] = theme.Title,
                ["solution"] = cells.ToUpperInvariant(),
                ["given"] = cells,
                ["letters"] = new string(letters),
            },
        };
    }
}
