using System.Globalization;
using Gridwise.Press;
using Gridwise.Press.Database;
using Microsoft.Data.Sqlite;

namespace Gridwise.Player.Content;

/// <summary>Prints the months that the working copy lacks and merges them, on a background thread.</summary>
internal sealed class MonthFeed(World world, ContentFiles files, Action<IReadOnlyList<int>> arrived) : IDisposable
{
    /// <summary>The most missed months to print in one session. The next ones follow in the next session.</summary>
    private const int MostMissedMonths = 12;

    private readonly CancellationTokenSource ending = new();
    private Task work = Task.CompletedTask;
    private bool hasPrinted;

    /// <summary>Prints all missing months. Does nothing if that is still under way.</summary>
    public void KeepUp(DateTime today)
    {
        if (work.IsCompleted)
            work = Task.Run(() => PrintMissing(new DateOnly(today.Year, today.Month, 1)));
    }

    public void Dispose()
    {
        ending.Cancel();
        work.Wait();
        ending.Dispose();
    }

    private void PrintMissing(DateOnly thisMonth)
    {
        hasPrinted = false;
        try
        {
            files.RemoveDrafts();
            using var connection = files.OpenBeside();
            foreach (var month in Missing(connection, thisMonth))
            {
                if (HasCome(connection, month))
                    continue;
                var issues = PrintAndMerge(connection, month);
                files.MergeBegun(connection, files.BegunIssues().Intersect(issues));
                world.Post(() => arrived(issues));
                world.Log.Info($"Printed the issue of {month.ToString("MMMM yyyy", CultureInfo.InvariantCulture)}");
            }
        }
        catch (OperationCanceledException)
        {
            // The game is closing. The next start continues.
        }
        catch (Exception exception)
        {
            world.Log.Error("Printing the coming months", exception);
        }
        if (hasPrinted)
            PressCache.Clear();
    }

    /// <summary>Prints a month and merges it. If its file exists already, it is merged as it is, unless it is broken.</summary>
    private List<int> PrintAndMerge(SqliteConnection connection, DateOnly month)
    {
        var file = files.PrintedFile(month);
        if (File.Exists(file))
        {
            try
            {
                return ContentMerge.NewIssues(connection, file);
            }
            catch (SqliteException exception)
            {
                world.Log.Warn($"{Path.GetFileName(file)} is broken and printed again: {exception.Message}");
            }
        }
        MonthPrinter.Print(month.Year, month.Month, file, 1, ending.Token);
        hasPrinted = true;
        return HasCome(connection, month) ? [] : ContentMerge.NewIssues(connection, file);
    }

    /// <summary>Whether the month is in the working copy by now. A publisher's issue may have arrived meanwhile, and takes precedence.</summary>
    private static bool HasCome(SqliteConnection connection, DateOnly month) =>
        connection.Ask("SELECT COUNT(*) FROM Issue WHERE IssueID=?", IssueNumber.OfMonth(month)) is > 0L;

    /// <summary>The missing months: this one first, then the next, then those missed while nobody played, newest first.
    /// None before the oldest issue, in case the clock is years behind.</summary>
    private static IEnumerable<DateOnly> Missing(SqliteConnection connection, DateOnly thisMonth)
    {
        var printed = new HashSet<int>();
        using (var command = connection.Prepare("SELECT IssueID FROM Issue WHERE Date > 0"))
        using (var reader = command.ExecuteReader())
            while (reader.Read())
                printed.Add(reader.GetInt32(0));
        var first = printed.Count == 0 ? IssueNumber.OfMonth(thisMonth) : printed.Min();
        return [.. new[] { thisMonth, thisMonth.AddMonths(1) }.Where(IsMissing), .. Earlier().Where(IsMissing).Take(MostMissedMonths)];

        bool IsMissing(DateOnly month) => IssueNumber.OfMonth(month) >= first && !printed.Contains(IssueNumber.OfMonth(month));

        IEnumerable<DateOnly> Earlier()
        {
            for (var month = thisMonth.AddMonths(-1); IssueNumber.OfMonth(month) >= first; month = month.AddMonths(-1))
                yield return month;
        }
    }
}
