using Gridwise.Press.Words;
using Gridwise.Rules;
using Gridwise.Rules.LinkWords;
using Gridwise.Rules.Words;

namespace Gridwise.Press.Kinds.LinkWords;

/// <summary>Crossing words on one theme. Some of their letters are given; the others are listed below the grid, and fit in only one way.</summary>
public sealed class PrintedLinkWords : CardKind<Theme>
{
    private const int Width = 9;
    private const int Height = 8;

    /// <summary>Shorter words would be revealed completely by the easier difficulties.</summary>
    private const int ShortestWord = 4;

    private const int Ending = 3;
    private const int LongWord = 8;

    private const int FewestWords = 6;
    private const int MostWords = 12;
    private const int Candidates = 14;

    /// <summary>How often a theme's words are laid out before another theme is used.</summary>
    private const int Layouts = 40;

    /// <summary>How many letters the player has to place on the easiest page. The hardest page has as many as fit.</summary>
    private const int FewestLetters = 17;

    /// <summary>A puzzle may have this many fewer letters to place if more of them would fit in several ways.</summary>
    private const int Spared = 3;

    /// <summary>If the proof takes more steps than this, the puzzle is too hard for players, too.</summary>
    private const int MostTries = 40;

    /// <summary>The easy difficulty has to leave at least one in this many letters to the player.</summary>
    private const int LeftShare = 3;

    public override PuzzleType Type => PuzzleType.LinkWords;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, Width)];

    public override string Stock => WordStock.ThemesName;

    protected override Deck<Theme> DeckOf(PrintedSize size) => WordStock.ThemeDeck;

    /// <summary>Rejects themes that have only long words, which leave no room for others, and those whose words all end alike, as in BIOLOGY,
    /// so that letters fit in many ways.</summary>
    protected override bool Suits(Theme theme, PrintedSize size, double demand) =>
        Suited(theme).Count() >= Candidates
        && Suited(theme).Count(static word => word.Length < LongWord) > 1
        && Suited(theme).DistinctBy(static word => word[^Ending..]).Skip(1).Any();

    protected override PrintedPuzzle? Print(Theme theme, PrintedSize size, PrintContext desk)
    {
        for (var tries = 0; tries < Layouts; tries++)
        {
            if (Lay(theme, desk.Random) is not { } pattern)
                continue;
            var most = (int)Math.Round(double.Lerp(FewestLetters, LinkWordsContent.MostLetters, desk.Demand));
            if (PrintLetters(pattern.Grid, pattern.Letters, most, desk.Random) is { } cells)
                return Set(theme, pattern.Grid, cells, desk.Random);
        }
        return null;
    }

    private static IEnumerable<string> Suited(Theme theme) => theme.SingleWords.Where(static word => word.Length is >= ShortestWord and <= Width);

    private static (GridPattern Grid, string Letters)? Lay(Theme theme, SeededRandom random)
    {
        string[] words = [.. Suited(theme)];
        random.Mix<string>(words);
        var laid = WordLayout.Lay([.. words.DistinctBy(WordStem.Of).Take(MostWords)], Width, Height, random, 6);
        if (laid.Count < FewestWords)
            return null;
        var letters = new char[Width * Height];
        Array.Fill(letters, '#');
        foreach (var word in laid)
        {
            for (var place = 0; place < word.Word.Length; place++)
                letters[(word.Y + (word.Across ? 0 : place)) * Width + word.X + (word.Across ? place : 0)] = word.Word[place];
        }
        // Remove empty rows and columns.
        var (width, height) = (laid.Max(static word => word.Right) + 1, laid.Max(static word => word.Bottom) + 1);
        string[] rows = [.. letters.Chunk(Width).Take(height).Select(row => new string(row, 0, width))];
        return (new([.. rows.Select(static row => string.Concat(row.Select(static letter => letter == '#' ? '#' : '.')))]), string.Concat(rows));
    }

    /// <summary>Reveals letters, as lowercase, until the others fit in only one way. Null if the easy difficulty would leave too few.</summary>
    private static string? PrintLetters(GridPattern grid, string letters, int most, SeededRandom random)
    {
        var isOpen = letters.Select(char.IsAsciiLetterUpper).ToArray();
        var proof = new WordWeave(WordStock.Dictionary, grid.Runs, letters.Length);
        var supply = new int[26];
        foreach (var letter in letters.Where(char.IsAsciiLetterUpper))
            supply[letter - 'A']++;
        var open = isOpen.Count(static open => open);
        while (open > most)
            PrintOne(NextWord().Cells);
        while (true)
        {
            var ways = proof.FindTwo(cell => isOpen[cell] ? WordWeave.AnyLetter : 1u << letters[cell] - 'A', supply, MostTries);
            if (ways?.Count == 1)
                break;
            // Reveal a letter that differs between the two solutions; if the search was given up, reveal two others.
            if (ways is not null)
                PrintOne([.. Enumerable.Range(0, letters.Length).Where(cell => isOpen[cell] && ways[0][cell] != ways[1][cell])]);
            else
                for (var more = 0; more < 2; more++)
                    PrintOne(NextWord().Cells);
            if (open < FewestLetters - Spared)
                return null;
        }
        var atEasy = LeftAt(PuzzleDifficulty.Easy);
        var atMedium = LeftAt(PuzzleDifficulty.Medium);
        // Each difficulty that costs coins has to reveal more than the next one.
        if (atEasy * LeftShare < open || atEasy == atMedium || atMedium == open)
            return null;
        return string.Concat(
            letters.Select(
                (letter, cell) =>
                    letter == '#' ? LinkWordsContent.NoSquare
                    : isOpen[cell] ? letter
                    : char.ToLowerInvariant(letter)
            )
        );

        int LeftAt(PuzzleDifficulty level) =>
            isOpen.Index().Count(cell => cell.Item && !LinkWordsReveal.IsGiven(level, cell.Index, [.. grid.Runs.Where(run => run.Cells.Contains(cell.Index))]));

        // The word with the fewest revealed letters, with some randomness.
        WordRun NextWord() =>
            grid
                .Runs.Where(run => run.Cells.Any(cell => isOpen[cell]))
                .MinBy(run => run.Cells.Count(cell => !isOpen[cell]) * 8.0 / run.Cells.Count + random.Next(4))!;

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
        return new(
            [
                new("Title", theme.Title),
                new("Width", (long)grid.Width),
                new("Height", (long)grid.Height),
                new("Grid", LinkWordsContent.Write(cells, grid.Width, new(letters), words)),
            ],
            theme.Title,
            hardness
        )
        {
            Describe = () =>
                new()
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
