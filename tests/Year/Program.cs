using System.Diagnostics;
using System.Globalization;
using System.Runtime.InteropServices;
using Gridwise.Year;

CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;

// Without these handlers, a signal would only stop the servers in this process, not the program.
using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, static _ => Environment.Exit(1));
using var ended = PosixSignalRegistration.Create(PosixSignal.SIGTERM, static _ => Environment.Exit(1));
var days = 400;
if (args.Length > 0 && !int.TryParse(args[0], out days))
{
    Console.WriteLine(
        $"""
        Simulates households that play every day, prints their balances, and fails if anything goes wrong.

          400          for 400 days
          30 sundays   for 30 days, and only households whose name contains this word

        {string.Join('\n', Habit.All.Select(static habit => habit.Name))}
        """
    );
    return 2;
}
var first = new DateTime(2026, 12, 27, 8, 0, 0);
var watch = Stopwatch.StartNew();
var habits = Habit.All.Where(habit => args.Length < 2 || habit.Name.Contains(args[1], StringComparison.OrdinalIgnoreCase)).ToList();
using var months = new PrintedMonths();
using var memory = new MemoryCheck(habits, days);
var households = habits.Select(habit => (habit, Diary: Live(habit))).ToList();
var faults = 0;
foreach (var (habit, living) in households)
{
    try
    {
        var diary = await living;
        var others = households.Where(static other => !other.habit.Shows).Select(static other => other.Diary).ToList();
        if (habit.Shows && others.Count > 0)
            diary.Compare(await Task.WhenAll(others));
        diary.JudgePurse();
        diary.Print(habit.Name);
        faults += diary.Faults.Count;
    }
    catch (Exception exception)
    {
        Console.WriteLine($"\n{habit.Name}\n{exception}");
        faults++;
    }
}
if (!memory.Print())
    faults++;
Console.WriteLine(
    $"{days} days in {watch.Elapsed.TotalMinutes:0.0} minutes and {Environment.CpuUsage.TotalTime.TotalMinutes:0.0} of the processor, {faults} faults"
);
return faults == 0 ? 0 : 1;

// Runs each household on its own thread.
Task<Diary> Live(Habit habit)
{
    var done = new TaskCompletionSource<Diary>();
    new Thread(() =>
    {
        try
        {
            done.SetResult(LiveThrough(habit));
        }
        catch (Exception exception)
        {
            done.SetException(exception);
        }
    }).Start();
    return done.Task;
}

Diary LiveThrough(Habit habit)
{
    try
    {
        using var household = new Household(habit, months, first);
        household.Live(first, days, memory.Rest);
        return household.Diary;
    }
    finally
    {
        memory.Leave();
    }
}
