using System.Collections;

namespace Gridwise.Engine;

/// <summary>What a routine can wait for; null waits for the next frame.</summary>
public abstract class Wait
{
    /// <summary>Goes on after this frame has been drawn.</summary>
    public static readonly Wait EndOfFrame = new EndOfFrameWait();

    /// <summary>Goes on after so many seconds of the game's time.</summary>
    public static Wait Seconds(float seconds) => new TimeWait(seconds, false);

    /// <summary>Goes on after so many seconds, whatever the time scale.</summary>
    public static Wait RealSeconds(float seconds) => new TimeWait(seconds, true);

    /// <summary>Goes on in the first frame in which this holds.</summary>
    public static Wait Until(Func<bool> condition) => new ConditionWait(condition);

    /// <summary>Goes on in the first frame in which this no longer holds.</summary>
    public static Wait While(Func<bool> condition) => new ConditionWait(() => !condition());

    /// <summary>Whether a wait that began at these times, scaled and not, is over.</summary>
    internal abstract bool IsOver(Clock clock, double since, double unscaledSince);

    private sealed class EndOfFrameWait : Wait
    {
        internal override bool IsOver(Clock clock, double since, double unscaledSince) => true;
    }

    private sealed class TimeWait(float seconds, bool unscaled) : Wait
    {
        internal override bool IsOver(Clock clock, double since, double unscaledSince) => (unscaled ? clock.UnscaledNow - unscaledSince : clock.Now - since) >= seconds - 1e-6;
    }

    private sealed class ConditionWait(Func<bool> condition) : Wait
    {
        internal override bool IsOver(Clock clock, double since, double unscaledSince) => condition();
    }
}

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
        try
        {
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

/// <summary>Runs the routines of a world in the order they were started.</summary>
public sealed class RoutineRunner(World world)
{
    private readonly List<Routine> running = [];

    internal Routine Start(Component owner, IEnumerator steps)
    {
        var routine = new Routine(world, owner, steps);
        if (!owner.Node.ActiveInTree || owner.IsEnding)
        {
            world.Log.Warn($"{owner} is not active and can't run {routine.Name}.");
            routine.Stop();
            return routine;
        }
        running.Add(routine);
        (owner.Routines ??= []).Add(routine);
        routine.Step();
        return routine;
    }

    /// <summary>How many routines are under way.</summary>
    public int Count => running.Count;

    internal void RunDue() => Run(false);

    internal void RunEndOfFrame() => Run(true);

    internal static void StopAll(Component owner)
    {
        if (owner.Routines is not { } routines) return;
        for (var i = 0; i < routines.Count; i++) routines[i].Stop();
    }

    internal static void StopAll(Node node)
    {
        for (var i = 0; i < node.Components.Count; i++) StopAll(node.Components[i]);
    }

    private void Run(bool endOfFrame)
    {
        var count = running.Count;
        var done = false;
        for (var i = 0; i < count; i++)
        {
            var routine = running[i];
            if (!routine.Done && routine.WantsEndOfFrame == endOfFrame && (endOfFrame || IsDue(routine))) routine.Step();
            done |= routine.Done;
        }
        if (done) running.RemoveAll(static routine => routine.Done && routine.Owner.Routines!.Remove(routine));
    }

    private bool IsDue(Routine routine)
    {
        try
        {
            return routine.IsDue(world.Clock);
        }
        catch (Exception exception)
        {
            routine.Stop();
            world.Log.Error($"{routine.Owner}, routine {routine.Name}, condition", exception);
            return false;
        }
    }
}
