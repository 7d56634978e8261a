using System.Collections;

namespace Gridwise.Engine;

/// <summary>Runs the routines of a world in the order they were started.</summary>
internal sealed class RoutineRunner(World world)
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

    /// <summary>The number of running routines.</summary>
    public int Count => running.Count;

    internal void RunDue() => Run(false);

    internal void RunEndOfFrame() => Run(true);

    internal static void StopAll(Component owner)
    {
        if (owner.Routines is not { } routines)
            return;
        for (var i = 0; i < routines.Count; i++)
            routines[i].Stop();
    }

    internal static void StopAll(Node node)
    {
        for (var i = 0; i < node.Components.Count; i++)
            StopAll(node.Components[i]);
    }

    private void Run(bool endOfFrame)
    {
        var count = running.Count;
        var done = false;
        for (var i = 0; i < count; i++)
        {
            var routine = running[i];
            if (!routine.Done && routine.WantsEndOfFrame == endOfFrame && (endOfFrame || IsDue(routine)))
                routine.Step();
            done |= routine.Done;
        }
        if (done)
            running.RemoveAll(static routine => routine.Done && routine.Owner.Routines!.Remove(routine));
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
