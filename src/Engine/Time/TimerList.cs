namespace Gridwise.Engine;

/// <summary>Calls operations periodically or after a delay, measured in game time.</summary>
internal sealed class TimerList(World world)
{
    private readonly List<Timer> timers = [];

    internal void Start(Component owner, Action operation, float first, float period)
    {
        // A component that is being destroyed can still receive events, but nothing would stop a timer that it starts now.
        if (owner.IsEnding)
            return;
        Stop(owner, operation);
        owner.HasTimers = true;
        timers.Add(new Timer(owner, operation, world.Clock.Now + first, period));
    }

    internal void Stop(Component owner, Action operation)
    {
        foreach (var timer in timers)
            if (timer.Owner == owner && timer.Operation == operation)
                timer.Stopped = true;
    }

    internal void StopAll(Component owner)
    {
        if (!owner.HasTimers)
            return;
        owner.HasTimers = false;
        foreach (var timer in timers)
            if (timer.Owner == owner)
                timer.Stopped = true;
    }

    internal void RunDue()
    {
        var now = world.Clock.Now + 1e-6;
        var count = timers.Count;
        for (var i = 0; i < count; i++)
        {
            var timer = timers[i];
            if (timer.Stopped || timer.Due > now)
                continue;
            world.KeepFrameRate();
            if (timer.Period <= 0)
                timer.Stopped = true;
            // After a long frame, call the operation only once, and keep to the original rhythm.
            else
                timer.Due += timer.Period * (Math.Floor((now - timer.Due) / timer.Period) + 1);
            try
            {
                timer.Operation();
            }
            catch (Exception exception)
            {
                world.Log.Error($"{timer.Owner}, timer {timer.Operation.Method.Name}", exception);
            }
        }
        timers.RemoveAll(static timer => timer.Stopped);
    }

    private sealed class Timer(Component owner, Action operation, double due, float period)
    {
        public readonly Component Owner = owner;
        public readonly Action Operation = operation;
        public readonly float Period = period;
        public double Due = due;
        public bool Stopped;
    }
}
