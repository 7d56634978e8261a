using System.Collections;

namespace Gridwise.Engine;

/// <summary>A routine that was started: steps with waits between them, owned by a component.</summary>
public sealed class Routine
{
    private readonly Stack<IEnumerator> calls = new();
    private object? waitingFor;
    private readonly World world;
    private long waitingSince;
    private double since, unscaledSince;
    private bool stepping;

    internal Routine(World world, Component owner, IEnumerator steps)
    {
        this.world = world;
        Owner = owner;
        Name = steps.GetType().Name;
        calls.Push(steps);
    }

    internal Component Owner { get; }

    internal string Name { get; }

    /// <summary>True once the routine has run to its end, was stopped, or failed.</summary>
    public bool Done { get; private set; }

    internal bool WantsEndOfFrame => waitingFor == Wait.EndOfFrame;

    public void Stop()
    {
        if (Done) return;
        Done = true;
        if (!stepping) CloseCalls();
    }

    /// <summary>What the steps close in a finally block is closed, the innermost first.</summary>
    private void CloseCalls()
    {
        while (calls.TryPop(out var call))
        {
            try
            {
                (call as IDisposable)?.Dispose();
            }
            catch (Exception exception)
            {
                world.Log.Error($"{Owner}, routine {Name}, end", exception);
            }
        }
    }

    internal bool IsDue(Clock clock) => clock.Frame > waitingSince && waitingFor switch
    {
        null => true,
        Wait wait => wait.IsOver(clock, since, unscaledSince),
        Routine other => other.Done,
        Task task => task.IsCompleted,
        _ => true,
    };

    /// <summary>Runs to the next wait.</summary>
    internal void Step()
    {
        stepping = true;
        world.Stir();
        try
        {
            // A task that failed, or was given up, ends the routine with its reason.
            if (waitingFor is Task task) task.GetAwaiter().GetResult();
            while (!Done && calls.TryPeek(out var steps))
            {
                if (!steps.MoveNext())
                {
                    calls.Pop();
                    (steps as IDisposable)?.Dispose();
                    continue;
                }
                if (Done) break;
                if (steps.Current is IEnumerator call)
                {
                    calls.Push(call);
                    continue;
                }
                if (steps.Current is Routine { Done: true }) continue;
                waitingFor = steps.Current;
                waitingSince = world.Clock.Frame;
                since = world.Clock.Now;
                unscaledSince = world.Clock.UnscaledNow;
                // What ends on another thread wakes a game that rests.
                if (waitingFor is Task { IsCompleted: false } work) work.GetAwaiter().OnCompleted(static () => { });
                return;
            }
            Done = true;
        }
        catch (Exception exception)
        {
            Done = true;
            world.Log.Error($"{Owner}, routine {Name}", exception);
        }
        finally
        {
            // Steps that stop themselves, or end their own object, still run to their next wait.
            stepping = false;
            if (Done) CloseCalls();
        }
    }
}
