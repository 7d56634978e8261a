using System.Diagnostics;
using System.Globalization;
using Gridwise.Year;

// Reads the magazine for 400 days as each kind of reader, tells how their purses did, and fails if anything was amiss.
// "dotnet run -c Release --project tests/Year -- 30 sundays" reads for 30 days as those whose name has the word.
CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
var days = args.Length > 0 ? int.Parse(args[0]) : 400;
var first = new DateTime(2026, 12, 27, 8, 0, 0);
var watch = Stopwatch.StartNew();
var readers = Habit.All.Where(habit => args.Length < 2 || habit.Name.Contains(args[1], StringComparison.OrdinalIgnoreCase)).Select(habit => (habit, Diary: Read(habit))).ToList();
var faults = 0;
foreach (var (habit, reading) in readers)
{
    try
    {
        var diary = await reading;
        var others = readers.Where(static other => !other.habit.Shows).Select(static other => other.Diary).ToList();
        if (habit.Shows && others.Count > 0) diary.Compare(await Task.WhenAll(others));
        diary.Print(habit.Name);
        faults += diary.Faults.Count;
    }
    catch (Exception exception)
    {
        Console.WriteLine($"\n{habit.Name}\n{exception}");
        faults++;
    }
}
Console.WriteLine($"{days} days in {watch.Elapsed.TotalMinutes:0.0} minutes, {faults} faults");
return faults == 0 ? 0 : 1;

// Each game lives on a thread of its own.
Task<Diary> Read(Habit habit)
{
    var done = new TaskCompletionSource<Diary>();
    new Thread(() =>
    {
        try
        {
            using var reader = new Reader(habit, first);
            reader.Read(first, days);
            done.SetResult(reader.Diary);
        }
        catch (Exception exception)
        {
            done.SetException(exception);
        }
    }).Start();
    return done.Task;
}
