namespace Gridwise.Sounds;

/// <summary>Records the loudness of a game over time, and when each sound started.</summary>
public sealed class Session
{
    /// <summary>Loudness is stored for blocks of this many samples, which are 25 ms.</summary>
    private const int Piece = Sound.Rate / 40;

    /// <summary>The loudness of a sound is that of its loudest four blocks among the first ones.</summary>
    private const int Window = 4;
    private const int Heard = 20;

    private readonly Ear left = new();
    private readonly Ear right = new();
    private readonly List<double> powers = [];
    private double power;
    private int samples;

    public readonly record struct Start(string File, double Place, int Piece)
    {
        public double Second => (double)Piece * Session.Piece / Sound.Rate;
    }

    public List<Start> Starts { get; } = [];

    public float Peak { get; private set; }

    public double Seconds => (double)powers.Count * Piece / Sound.Rate;

    public double Loudness => Sounds.Loudness.Decibels(Audible.Average());

    /// <summary>The share of time with any sound.</summary>
    public double ShareHeard => (double)Audible.Count() / powers.Count;

    private IEnumerable<double> Audible => powers.Where(static power => power > 1e-7);

    public void Begin(string file, double place) => Starts.Add(new(file, place, powers.Count));

    public void Hear(ReadOnlySpan<float> pairs)
    {
        for (var i = 0; i < pairs.Length; i += 2)
        {
            Peak = Math.Max(Peak, Math.Max(Math.Abs(pairs[i]), Math.Abs(pairs[i + 1])));
            power += Math.Pow(left.Hear(pairs[i]), 2) + Math.Pow(right.Hear(pairs[i + 1]), 2);
            if (++samples < Piece)
                continue;
            powers.Add(power / Piece);
            (power, samples) = (0, 0);
        }
    }

    /// <summary>The loudness just after a sound has started, including all others that are playing.</summary>
    public double LoudnessAt(Start start)
    {
        var next = Starts.FindIndex(other => other.Piece > start.Piece);
        var end = Math.Min(powers.Count, start.Piece + Heard);
        if (next >= 0)
            end = Math.Min(end, Math.Max(Starts[next].Piece, start.Piece + Window));
        var loudest = 0.0;
        for (var from = start.Piece; from + Window <= end; from++)
            loudest = Math.Max(loudest, powers.GetRange(from, Window).Average());
        return Sounds.Loudness.Decibels(loudest);
    }
}
