using System.Collections.Concurrent;
using System.Diagnostics;
using Gridwise.Platform;

namespace Gridwise.Load;

/// <summary>The response times in one part of the test.</summary>
internal sealed class AnswerTimes
{
    private readonly ConcurrentBag<(string Question, double Time)> answers = [];
    private readonly ConcurrentDictionary<string, int> refusals = [];
    private int unanswered;

    public int Count => answers.Count;

    /// <summary>The number of requests without a response. The game repeats these later.</summary>
    public int Unanswered => unanswered;

    /// <summary>The requests that the server has rejected, which should never happen.</summary>
    public IReadOnlyDictionary<string, int> Refusals => refusals;

    /// <summary>Returns false if there was no response.</summary>
    public async Task<bool> Note(string question, Func<Task> ask)
    {
        var asked = Stopwatch.GetTimestamp();
        try
        {
            await ask();
            answers.Add((question, Stopwatch.GetElapsedTime(asked).TotalMilliseconds));
            return true;
        }
        catch (ServerException problem)
        {
            if (problem.OutOfReach)
                Interlocked.Increment(ref unanswered);
            else
                refusals.AddOrUpdate($"{question}: {problem.Reason}", 1, static (_, count) => count + 1);
            return false;
        }
    }

    public string Tell(string? question = null)
    {
        var times = answers.Where(answer => question is null || answer.Question == question).Select(static answer => answer.Time).Order().ToList();
        return times.Count == 0 ? "      -       -" : $"{times[times.Count / 2], 7:0.0} {times[times.Count * 99 / 100], 7:0}";
    }

    public IEnumerable<string> Questions => answers.Select(static answer => answer.Question).Distinct().Order();

    public int CountOf(string question) => answers.Count(answer => answer.Question == question);
}
