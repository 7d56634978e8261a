using System.Collections.Concurrent;
using System.Reflection;

namespace Gridwise.Engine;

/// <summary>Calls the life-cycle steps of all components, and keeps the list of those that need a call in each frame.</summary>
internal sealed class LifeCycle
{
    private static readonly ConcurrentDictionary<Type, bool> StepsByType = new();

    private readonly List<Component?> stepping = [];
    private readonly List<Component> starting = [];
    private readonly List<Component?> living = [];
    private bool holes;
    private int livingHoles;

    /// <summary>Creates, enables or disables a component, according to its own switch and whether its object is active.</summary>
    public void Refresh(World world, Component component)
    {
        var node = component.Node;
        if (component.IsEnding)
            return;
        if (node.ActiveInTree && !component.IsCreated)
        {
            component.IsCreated = true;
            component.LivingIndex = living.Count;
            living.Add(component);
            Step(world, component, "created", component.OnCreated);
            if (component.Destroyed)
                return;
        }
        var alive = component.Enabled && node.ActiveInTree;
        if (alive == component.IsEnabledNow)
            return;
        component.IsEnabledNow = alive;
        if (alive)
        {
            Step(world, component, "enabled", component.OnEnabled);
            if (!component.IsEnabledNow)
                return;
            if (!component.IsStarted)
                starting.Add(component);
            else if (HasFrameStep(component))
                AddStepping(component);
        }
        else
        {
            RemoveStepping(component);
            Step(world, component, "disabled", component.OnDisabled);
        }
    }

    public static void End(Node node, Component component)
    {
        if (component.IsEnding)
            return;
        component.IsEnding = true;
        // An object that was removed from the tree still belongs to its world until it is destroyed.
        if ((node.World ?? World.CurrentOrNull) is { } world)
        {
            RoutineRunner.StopAll(component);
            world.Timers.StopAll(component);
            world.LifeCycle.RemoveStepping(component);
            if (component.IsEnabledNow)
            {
                component.IsEnabledNow = false;
                Step(world, component, "disabled", component.OnDisabled);
            }
            if (component.IsCreated)
            {
                world.LifeCycle.Forget(component);
                Step(world, component, "destroyed", component.OnDestroyed);
            }
        }
        component.Destroyed = true;
    }

    public void StartNew(World world)
    {
        // A starting component may activate others. They start in the same frame.
        for (var i = 0; i < starting.Count; i++)
        {
            var component = starting[i];
            if (component.IsStarted || component.Destroyed || !component.IsEnabledNow)
                continue;
            component.IsStarted = true;
            if (HasFrameStep(component))
                AddStepping(component);
            Step(world, component, "started", component.OnStarted);
        }
        starting.Clear();
    }

    public void StepAll(World world)
    {
        var count = stepping.Count;
        for (var i = 0; i < count; i++)
        {
            if (stepping[i] is not { } component)
                continue;
            try
            {
                component.OnFrame();
            }
            catch (Exception exception)
            {
                world.Log.Error($"{component}, frame", exception);
            }
        }
        if (!holes)
            return;
        stepping.RemoveAll(static component => component is null);
        for (var i = 0; i < stepping.Count; i++)
            stepping[i]!.StepIndex = i;
        holes = false;
    }

    public void NotifyAll(World world, string name, Action<Component> notice)
    {
        foreach (var component in living.ToArray())
        {
            if (component is null or { Destroyed: true })
                continue;
            try
            {
                notice(component);
            }
            catch (Exception exception)
            {
                world.Log.Error($"{component}, {name}", exception);
            }
        }
    }

    private void AddStepping(Component component)
    {
        if (component.StepIndex >= 0)
            return;
        component.StepIndex = stepping.Count;
        stepping.Add(component);
    }

    private void RemoveStepping(Component component)
    {
        if (component.StepIndex < 0)
            return;
        stepping[component.StepIndex] = null;
        component.StepIndex = -1;
        holes = true;
    }

    private void Forget(Component component)
    {
        living[component.LivingIndex] = null;
        if (++livingHoles < 64 || livingHoles < living.Count / 2)
            return;
        living.RemoveAll(static component => component is null);
        for (var i = 0; i < living.Count; i++)
            living[i]!.LivingIndex = i;
        livingHoles = 0;
    }

    private static void Step(World world, Component component, string name, Action step)
    {
        try
        {
            step();
        }
        catch (Exception exception)
        {
            world.Log.Error($"{component}, {name}", exception);
        }
    }

    private static bool HasFrameStep(Component component) =>
        StepsByType.GetOrAdd(component.GetType(), static type =>
            type.GetMethod(nameof(Component.OnFrame), BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)!.DeclaringType != typeof(Component)
        );
}
