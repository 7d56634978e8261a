namespace Gridwise.Player.Wallet;

/// <summary>A temporary effect that is started by a bonus card. It runs in universal time, so that a change to summer time takes nothing from it.</summary>
internal sealed class Boost(string tag)
{
    private DateTime start;
    private DateTime seen;

    /// <summary>The start in local time, as it is saved.</summary>
    public DateTime Start => start.ToLocalTime();

    public int Minutes { get; private set; }

    public bool Active { get; set; }

    public float MinutesLeft => (float)Math.Clamp(Minutes - (Now - start).TotalMinutes, 0, Minutes);

    private static DateTime Now => GameSaveManager.TimeNow().ToUniversalTime();

    /// <summary>Starts the boost. If it is already running, the new time replaces the old one.</summary>
    public void Begin(int minutes)
    {
        start = seen = Now;
        (Minutes, Active) = (minutes, true);
    }

    /// <summary>Call this each second. If the clock was set back, the start moves with it, as otherwise the boost would run until the clock has caught
    /// up.</summary>
    public void Tick()
    {
        var now = Now;
        if (now < seen)
            start = new DateTime(Math.Max(0, start.Ticks - (seen - now).Ticks), DateTimeKind.Utc);
        seen = now;
    }

    /// <summary>Takes over another computer's boost of the same kind if that runs longer.</summary>
    public bool TakeOver(Boost other)
    {
        other.Tick();
        if (!other.Active || other.MinutesLeft <= (Active ? MinutesLeft : 0))
            return false;
        start = other.start;
        seen = other.seen;
        Minutes = other.Minutes;
        Active = true;
        return true;
    }

    public string Write() =>
        Active ? FormattableString.Invariant($"{tag}IA1,{tag}DU{Minutes},{tag}ST{Start.Ticks},{tag}SE{seen.ToLocalTime().Ticks}") : $"{tag}IA0";

    /// <summary>Reads a stored value, if it belongs to this boost.</summary>
    public void Read(string name, long value)
    {
        if (name == tag + "IA")
            Active = value == 1;
        else if (name == tag + "DU")
            Minutes = (int)Math.Clamp(value, 0, int.MaxValue);
        else if (name == tag + "ST")
            start = seen = Time(value);
        else if (name == tag + "SE")
            seen = Time(value);
    }

    private static DateTime Time(long ticks) => new DateTime(Math.Clamp(ticks, 0, DateTime.MaxValue.Ticks), DateTimeKind.Local).ToUniversalTime();
}
