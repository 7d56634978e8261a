using System.Globalization;
using Gridwise.Events;
using Gridwise.Player.Content;
using Gridwise.Player.Save;
using Gridwise.Rules;

namespace Gridwise.Year;

/// <summary>Records what a household played, earned and missed.</summary>
/// <param name="first">The household's first day.</param>
/// <param name="longestAbsence">The most days that may pass until a kind of puzzle appears again.</param>
internal sealed class Diary(DateTime first, int longestAbsence)
{
    /// <summary>The smallest number of an event that begins with the household or later, since each has the number of its first day.</summary>
    private readonly int firstEvent = int.Parse($"{first:yyyyMMdd}", CultureInfo.InvariantCulture);

    private readonly Dictionary<PuzzleType, DateTime> lastSeen = [];
    private readonly HashSet<int> won = [];
    private readonly List<(
        DateTime Day,
        int Coins,
        int Tokens,
        int Points,
        int Solved,
        int Refused,
        int Shows,
        int Events,
        double Start,
        double Took,
        (int Coins, int Tokens) Spent
    )> months = [];

    /// <summary>How long this month's starts took, in game time, which includes everything the game waits for, and in real time.</summary>
    private readonly List<(double Seconds, TimeSpan Took)> starts = [];

    public HashSet<(PuzzleType Type, int ID)> Solved { get; } = [];

    /// <summary>How often there weren't enough tokens for the next puzzle.</summary>
    public int Refused { get; set; }

    public int Shows { get; set; }

    public List<string> Faults { get; } = [];

    public void SawPage(DateTime day, PageDefinition page)
    {
        foreach (var type in page.Puzzles.Select(static puzzle => puzzle.Type).Distinct())
        {
            if (lastSeen.TryGetValue(type, out var before) && (day.Date - before).Days > longestAbsence)
                Faults.Add($"{type} stayed away from {before:d} to {day:d}");
            lastSeen[type] = day.Date;
        }
    }

    /// <summary>Reports an event that ends before all its pieces were collected, unless it had begun before the household's first day.</summary>
    public void SawEvent(PieceEvent held, DateTime day)
    {
        if (held.Pieces.Count > 0 && held.PiecesCollected == held.Pieces.Count)
            won.Add(held.ID);
        else if (held.ID >= firstEvent && held.EndDate.Date == day.Date && !won.Contains(held.ID))
            Faults.Add($"\"{held.Title}\" ends with {held.PiecesCollected} of {held.Pieces.Count} pieces");
    }

    public void Started(DateTime day, double seconds, TimeSpan took)
    {
        const double longest = 5;
        starts.Add((seconds, took));
        if (seconds > longest)
            Faults.Add($"The start of {day:d} took {seconds:0.0} s");
    }

    /// <summary>Keeps one entry a month, that of its last day.</summary>
    public void EndDay(DateTime day, Books books)
    {
        if (months.Count > 0 && months[^1].Day.Month == day.Month)
            months.RemoveAt(months.Count - 1);
        else
            starts.Clear();
        months.Add(
            (
                day,
                GameSaveManager.Coins,
                GameSaveManager.Tokens,
                GameSaveManager.Stats.XP,
                Solved.Count,
                Refused,
                Shows,
                won.Union(GameSaveManager.GetEventSaves().Where(static save => save.Value).Select(static save => save.Key)).Count(),
                starts.Select(static start => start.Seconds).DefaultIfEmpty().Max(),
                starts.Select(static start => start.Took.TotalSeconds).DefaultIfEmpty().Average(),
                books.Spent
            )
        );
    }

    /// <summary>Reports balances that grow much faster than the household spends them, since prices would lose their meaning.
    /// Ignores the first months, in which players gain levels quickly.</summary>
    public void JudgePurse()
    {
        const int early = 6;
        const int quarter = 3;
        const int fewCoins = 3000;
        const int fewTokens = 500;
        if (months.Count <= early + quarter)
            return;
        var (before, now) = (months[^(quarter + 1)], months[^1]);
        Judge("coins", now.Coins - before.Coins, now.Spent.Coins - before.Spent.Coins, fewCoins);
        Judge("tokens", now.Tokens - before.Tokens, now.Spent.Tokens - before.Spent.Tokens, fewTokens);

        void Judge(string currency, int gained, int spent, int few)
        {
            if (gained > Math.Max(few, spent / 3))
                Faults.Add($"The purse piles up: since {before.Day:d} it has gained {gained} {currency}, and spent {spent}");
        }
    }

    /// <summary>Watching every video may leave a household with more than the others, but not with so much that puzzles cost it nothing.</summary>
    public void Compare(IReadOnlyCollection<Diary> others)
    {
        const double most = 2;
        var mine = months[^1];
        var (coins, tokens) = (others.Max(static other => other.months[^1].Coins), others.Max(static other => other.months[^1].Tokens));
        if (mine.Coins > most * coins || mine.Tokens > most * tokens)
            Faults.Add($"Shows have led to {mine.Coins} coins and {mine.Tokens} tokens, where others have {coins} and {tokens} at most");
    }

    public void Print(string name)
    {
        Console.WriteLine($"\n{name}\nuntil         coins  tokens   points  solved  refused  shows  events  start   took");
        foreach (var month in months)
            Console.WriteLine(
                $"{month.Day:yyyy-MM-dd} {month.Coins, 8} {month.Tokens, 7} {month.Points, 7} {month.Solved, 7} {month.Refused, 8} "
                    + $"{month.Shows, 6} {month.Events, 7} {month.Start, 6:0.0} {month.Took, 6:0.00}"
            );
        foreach (var fault in Faults)
            Console.WriteLine($"FAULT: {fault}");
    }
}
