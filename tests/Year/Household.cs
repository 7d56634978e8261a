using System.Diagnostics;

namespace Gridwise.Year;

/// <summary>Plays one game for many days, on one or more computers.</summary>
internal sealed class Household : IDisposable
{
    /// <summary>Which of two computers play on which day.</summary>
    private static readonly int[][] turns =
    [
        [0],
        [1],
        [0, 1],
        [1, 0],
    ];

    /// <summary>A time limit for everything that a game or the server should do soon, even on a busy machine.</summary>
    public static readonly TimeSpan Patience = TimeSpan.FromMinutes(5);

    private readonly string folder = Directory.CreateTempSubdirectory("gridwise-year-").FullName;
    private readonly Habit habit;
    private readonly PrintedMonths months;
    private readonly Books books = new();
    private readonly YearServer? server;
    private readonly Publisher? publisher;
    private readonly List<Reader> readers = [];

    /// <summary>Visits to the publisher's page that are still to be paid for.</summary>
    private int visits;

    private bool hasEnded;

    public Household(Habit habit, PrintedMonths months, DateTime first)
    {
        (this.habit, this.months) = (habit, months);
        Diary = new Diary(first, habit.SundaysOnly ? 11 * 7 : 7);
        if (habit.Server)
        {
            server = new YearServer(Path.Combine(folder, "server"));
            server.Follow(first);
            server.Begin();
            publisher = new Publisher(server.Feed);
        }
        for (var i = 0; i < habit.Computers; i++)
            AddComputer(first);
    }

    public Diary Diary { get; }

    public void Dispose()
    {
        foreach (var reader in readers)
            reader.Dispose();
        server?.Dispose();
        if (hasEnded && Diary.Faults.Count == 0)
            Directory.Delete(folder, true);
        else
            Console.WriteLine($"What \"{habit.Name}\" played on is in {folder}");
    }

    /// <param name="rest">Called at the end of each day, before the computers are switched off.</param>
    public void Live(DateTime first, int days, Action<int> rest)
    {
        for (var day = 0; day < days; day++)
        {
            var date = first.AddDays(day);
            if (!habit.SundaysOnly || date.DayOfWeek == DayOfWeek.Sunday)
                LiveThrough(date, day);
            rest(day);
            if (!habit.Server && date.DayOfWeek != DayOfWeek.Sunday)
                continue;
            foreach (var reader in readers)
                reader.Close();
        }
        if (server is not null)
            BuyComputer(first.AddDays(days));
        hasEnded = true;
    }

    private void LiveThrough(DateTime date, int day)
    {
        List<Reader> players = habit.Computers > 1 ? [.. turns[day % turns.Length].Select(turn => readers[turn])] : readers;
        server?.Follow(date);
        foreach (var player in players)
            Wake(player, date);
        // The server may have been stopped since the evening.
        server?.Begin();
        publisher?.Publish(date);
        var isAway = habit.AwayEvery > 0 && day % habit.AwayEvery == habit.AwayEvery - 1;
        // Pays only on days when the server stays on. Otherwise a payment could be lost with its disk before the player collects it.
        for (; visits > 0 && !isAway; visits--)
        {
            publisher!.NoteVisit(date);
            server!.Pay(Publisher.PagePays);
        }
        if (isAway)
            server!.Stop();
        foreach (var player in players)
        {
            if (player.Read(date))
                visits++;
            books.Copy();
        }
        // Computers only agree once all of them have been connected.
        if (!isAway && players.Count == readers.Count)
            Check(players);
        Diary.EndDay(date, books);
    }

    /// <summary>Checks that nothing done on any computer was lost, and that nothing was paid twice.</summary>
    private void Check(List<Reader> players)
    {
        for (var watch = Stopwatch.StartNew(); ; )
        {
            var faults = players.Select(player => player.Check(books)).OfType<string>().ToList();
            if (faults.Count == 0)
                return;
            if (watch.Elapsed > Patience)
                throw new InvalidOperationException(string.Join('\n', faults));
            Thread.Sleep(10);
        }
    }

    /// <summary>Adds a computer that knows nothing except what the server holds.</summary>
    private void BuyComputer(DateTime date)
    {
        server!.Follow(date);
        server.Begin();
        AddComputer(date);
        foreach (var reader in readers)
            Wake(reader, date);
        Check(readers);
        Diary.Faults.AddRange(publisher!.FindUnpaid(books, date.AddDays(-7)).Select(static thing => $"The ledger lacks \"{thing}\""));
    }

    private void Wake(Reader reader, DateTime date)
    {
        if (!habit.Press)
            months.Deliver(date, reader.Folder);
        reader.Wake(date);
    }

    private void AddComputer(DateTime date)
    {
        var computer = Directory.CreateDirectory(Path.Combine(folder, $"computer{readers.Count}")).FullName;
        if (!habit.Press)
            months.Deliver(date, computer);
        server?.Join(computer);
        readers.Add(new Reader(habit, Diary, computer, server?.Address, date));
    }
}
