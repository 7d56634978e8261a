using System.Collections;

namespace Gridwise.Engine;

/// <summary>A running routine: a sequence of steps with waits in between, which belongs to a component.</summary>
public sealed class Routine
{
    private readonly Stack<IEnumerator> calls = new();
    private object? waitingFor;
    private readonly World world;
    private long waitingSince;
    private double since;
    private double unscaledSince;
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

    /// <summary>Whether the routine has finished, was stopped or has failed.</summary>
    public bool Done { get; private set; }

    internal bool WantsEndOfFrame => waitingFor == Wait.EndOfFrame;

    public void Stop()
    {
        if (Done)
            return;
        Done = true;
        if (!stepping)
            CloseCalls();
    }

    /// <summary>Ends all nested calls, innermost first, so that their finally blocks run.</summary>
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

    internal bool IsDue(Clock clock) =>
        clock.Frame > waitingSince
        && waitingFor switch
        {
            null => true,
            Wait wait => wait.IsOver(clock, since, unscaledSince),
            Routine other => other.Done,
            Task task => task.IsCompleted,
            _ => true,
        };

    /// <summary>Runs the routine up to its next wait.</summary>
    internal void Step()
    {
        stepping = true;
        world.KeepFrameRate();
        try
        {
            // If the task has failed or was cancelled, its exception ends the routine.
            if (waitingFor is Task task)
                task.GetAwaiter().GetResult();
            while (!Done && calls.TryPeek(out var steps))
            {
                if (!steps.MoveNext())
                {
                    calls.Pop();
                    (steps as IDisposable)?.Dispose();
                    continue;
                }
                if (Done)
                    break;
                if (steps.Current is IEnumerator call)
                {
                    calls.Push(call);
                    continue;
                }
                if (steps.Current is Routine { Done: true })
                    continue;
                waitingFor = steps.Current;
                waitingSince = world.Clock.Frame;
                since = world.Clock.Now;
                unscaledSince = world.Clock.UnscaledNow;
                // Have the end of the task post work, which ends a rest of the window.
                if (waitingFor is Task { IsCompleted: false } work)
                    work.GetAwaiter().OnCompleted(static () => { });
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
            // A routine that stops itself or destroys its object continues until its next wait, and only ends here.
            stepping = false;
            if (Done)
                CloseCalls();
        }
    }
}
