namespace Gridwise.Sounds;

/// <summary>The samples of a mono or stereo sound, into which notes and noises are mixed.</summary>
public sealed class Sound
{
    public const int Rate = 48000;

    // Start with this much silence, as the encoder blurs the first attack, so that it begins slightly earlier.
    private const double Lead = 0.004;

    private readonly bool loops;

    /// <param name="loops">Whether it is a looping tune, so that notes that continue after the end are mixed into the start.</param>
    public Sound(double seconds, int channels = 1, bool loops = false)
    {
        Channels = Enumerable.Range(0, channels).Select(_ => new float[(int)Math.Round(seconds * Rate)]).ToArray();
        this.loops = loops;
    }

    public Sound(float[][] channels) => Channels = channels;

    public float[][] Channels { get; }

    public int Length => Channels[0].Length;

    /// <param name="pan">The position from -1 (left) to 1 (right).</param>
    public Sound Add(double at, float[] samples, double volume = 1, double pan = 0)
    {
        var first = (int)Math.Round((loops ? at : at + Lead) * Rate);
        if (loops)
            first = ((first % Length) + Length) % Length;
        for (var c = 0; c < Channels.Length; c++)
        {
            var side = Channels.Length == 1 ? 1 : Math.Sqrt(2) * Math.Cos((1 + (c == 0 ? pan : -pan)) * Math.PI / 4);
            var gain = (float)(volume * side);
            var channel = Channels[c];
            for (int i = 0, to = first; i < samples.Length; i++, to++)
            {
                if (to >= channel.Length)
                {
                    if (!loops)
                        break;
                    to = 0;
                }
                channel[to] += samples[i] * gain;
            }
        }
        return this;
    }

    public void Scale(double factor)
    {
        foreach (var channel in Channels)
            for (var i = 0; i < channel.Length; i++)
                channel[i] *= (float)factor;
    }

    /// <summary>Gives both channels the same power.</summary>
    public void Balance()
    {
        var powers = Channels.Select(channel => channel.Sum(static sample => (double)sample * sample)).ToArray();
        for (var c = 0; c < Channels.Length; c++)
        {
            var gain = (float)Math.Sqrt(powers.Average() / powers[c]);
            foreach (ref var sample in Channels[c].AsSpan())
                sample *= gain;
        }
    }

    /// <summary>Limits a looping tune: reduces the volume around each peak, so that everything else can be louder.</summary>
    public void Limit(float ceiling)
    {
        const int reach = Rate / 20;
        var needed = new float[Length];
        for (var i = 0; i < Length; i++)
        {
            var gain = ceiling / Math.Max(ceiling, Channels.Max(channel => Math.Abs(channel[i])));
            if (gain == 1)
                continue;
            for (var near = i - reach; near <= i + reach; near++)
                needed[(near + Length) % Length] = Math.Max(needed[(near + Length) % Length], 1 - gain);
        }
        var sum = 0.0;
        for (var i = -reach; i < reach; i++)
            sum += needed[(i + Length) % Length];
        var factors = new float[Length];
        for (var i = 0; i < Length; i++)
        {
            sum += needed[(i + reach) % Length];
            factors[i] = (float)(1 - sum / (2 * reach + 1));
            sum -= needed[(i - reach + Length) % Length];
        }
        foreach (var channel in Channels)
            for (var i = 0; i < Length; i++)
                channel[i] *= factors[i];
    }

    /// <summary>Removes inaudibly low frequencies, and fades the sound in and out.</summary>
    public void Trim()
    {
        const double fadeIn = 0.001;
        var fadeOut = Math.Min(0.15, 0.25 * Length / Rate);
        foreach (var channel in Channels)
        {
            var filter = Filter.HighPass(60);
            for (var i = 0; i < channel.Length; i++)
            {
                var start = Math.Min(1, i / (fadeIn * Rate));
                var end = Math.Min(1, (channel.Length - 1 - i) / (fadeOut * Rate));
                channel[i] = (float)(filter.Next(channel[i]) * Smooth(start) * Smooth(end));
            }
        }
    }

    private static double Smooth(double t) => t * t * (3 - 2 * t);
}
