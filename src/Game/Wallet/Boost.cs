namespace Gridwise.Wallet;

/// <summary>Something that a bonus card switches on for some minutes.</summary>
internal sealed class Boost(string tag)
{
    public DateTime Start { get; private set; }

    public int Minutes { get; private set; }

    public bool Active { get; set; }

    public float MinutesLeft => Math.Max(0, (float)(Minutes - (GameSaveManager.TimeNow() - Start).TotalMinutes));

    /// <summary>A boost that runs already is replaced, not made longer.</summary>
    public void Begin(int minutes) => (Start, Minutes, Active) = (GameSaveManager.TimeNow(), minutes, true);

    public string Write() => Active ? FormattableString.Invariant($"{tag}IA1,{tag}DU{Minutes},{tag}ST{Start.Ticks}") : $"{tag}IA0";

    /// <summary>Reads one of the stored values, if it is about this boost.</summary>
    public void Read(string name, long value)
    {
        if (name == tag + "IA") Active = value == 1;
        else if (name == tag + "DU") Minutes = (int)Math.Clamp(value, 0, int.MaxValue);
        else if (name == tag + "ST") Start = new DateTime(Math.Clamp(value, 0, DateTime.MaxValue.Ticks));
    }
}
