using Gridwise.Press.Events.WordStack;
using Gridwise.Press.Words;
using Gridwise.Rules;
using Gridwise.Rules.Words;
using Gridwise.Rules.WordStack;

namespace Gridwise.Press.Events;

/// <summary>Prints events with four stacks of words, each about a different theme.</summary>
public sealed class PrintedWordStack : PrintedEvent
{
    private const int WordsAStack = 8;
    private const int ShortestWord = 3;
    private const int LongestWord = 6;
    private const int MostLetters = 40;
    private const int FewOpen = 3;

    /// <summary>The numbers of boxes and days for each stack.
    /// The first is uncovered quickly, and the last has five days, so that players who start late or miss a day can finish it.</summary>
    private static readonly (int Boxes, int Days)[] stacks = [(3, 2), (4, 2), (4, 2), (5, 5)];

    private static readonly string[] titles =
    [
        "Tumbling Words",
        "Piled High",
        "The Leaning Letters",
        "Words in a Heap",
        "Mind the Falling Letters",
        "A Tower of Words",
    ];

    private static readonly CachedData<Theme[]> themes = new(() =>
    {
        // Only use themes with enough words, including short ones.
        Theme[] fit =
        [
            .. WordStock.Themes.Where(static theme =>
                Short(theme).Count() >= WordsAStack + 4 && Short(theme).Select(static word => word.Length).Order().Take(WordsAStack).Sum() < MostLetters
            ),
        ];
        new SeededRandom(1).Mix<Theme>(fit);
        return fit;
    });

    public override PuzzleEventType Type => PuzzleEventType.WORDSTACK;

    public override DateOnly Since => EventSchedule.First;

    public override EventContent Print(int number)
    {
        var puzzles = stacks.Select((stack, place) => PrintStack(number * stacks.Length + place, stack.Boxes, stack.Days)).ToArray();
        return new(
            titles[number % titles.Length],
            "",
            "Boxes with letters hide in the puzzles of the special issues. Win them to uncover the stacks, and then pull the words out.",
            puzzles.Sum(static puzzle => puzzle.Boxes),
            StackPuzzle.Write(puzzles),
            "Word by word, all four stacks are gone."
        );
    }

    public static StackPuzzle PrintStack(int number, int boxes, int days)
    {
        var theme = themes.Value[number % themes.Value.Length];
        var random = new SeededRandom(number);
        var builder = new StackBuilder(random);
        // Most words should only be readable after others were removed. As some themes don't allow that, relax the condition with each attempt.
        for (var tries = 0; ; tries++)
        {
            var chosen = Choose(theme, random);
            if (chosen.Count < WordsAStack || builder.Build(chosen) is not { } words)
                continue;
            var cells = words.SelectMany(static word => word.Cells).ToArray();
            var puzzle = new StackPuzzle(theme.Title, boxes, days, cells.Max(static cell => cell.Column) + 1, cells.Max(static cell => cell.Row) + 1, words);
            if (puzzle.Stack() is var stack && chosen.Count(word => stack.Find(word).Any()) <= FewOpen + tries / 4 && StackBuilder.StaysClean(stack, chosen))
                return puzzle;
        }
    }

    private static IEnumerable<string> Short(Theme theme) => theme.SingleWords.Where(static word => word.Length <= LongestWord && !RudeWords.AreIn(word));

    /// <summary>Chooses words that aren't part of each other.</summary>
    private static List<string> Choose(Theme theme, SeededRandom random)
    {
        string[] words = [.. Short(theme)];
        random.Mix<string>(words);
        var chosen = new List<string>();
        foreach (var word in words)
        {
            var toCome = WordsAStack - 1 - chosen.Count;
            if (toCome < 0)
                break;
            if (chosen.Sum(static one => one.Length) + word.Length + toCome * ShortestWord > MostLetters)
                continue;
            if (!chosen.Exists(one => one.Contains(word, StringComparison.Ordinal) || word.Contains(one, StringComparison.Ordinal)))
                chosen.Add(word);
        }
        return chosen;
    }
}
