/*
 * Computes notes and noises as arrays of mono samples. Struck and plucked sounds are sums of
 * fading sine waves from Ring, the rubbing ones are filtered white noise from Noise, and Strike
 * lays a short knock over the ringing. Shape and Crackle change the array they are given and
 * return it. Randomness comes from one shared generator, so the samples depend on the seed and
 * also on the order of the calls.
 */
namespace Gridwise.Sounds;

/// <summary>Synthesises the sounds of objects on a desk, and a few instruments for the tunes.</summary>
public sealed class Instruments(int seed, double tuning = 1)
{
    private readonly Random random = new(seed);

    /// <summary>
    /// One sine wave of a sound. All three values are relative: to the pitch, to the full volume
    /// and to the decay time passed to Ring.
    /// </summary>
    private readonly record struct Partial(double Ratio, double Volume, double Decay);

    private static readonly Partial[] MarimbaBar = [new(1, 1, 1), new(3.93, 0.2, 0.22), new(9.6, 0.05, 0.07)];
    private static readonly Partial[] KalimbaTongue = [new(1, 1, 1), new(2.01, 0.07, 0.5), new(5.42, 0.12, 0.1), new(8.2, 0.04, 0.05)];
    /// <summary>
    /// The partial at 1.004 beats against the first one: at 500 Hz they are 2 Hz apart, so the bell
    /// swells twice a second.
    /// </summary>
    private static readonly Partial[] BellMetal = [new(1, 1, 1), new(1.004, 0.4, 0.9), new(2.02, 0.22, 0.6), new(2.76, 0.2, 0.45), new(5.41, 0.08, 0.2)];
    private static readonly Partial[] CoinMetal = [new(1, 1, 1), new(1.37, 0.7, 0.8), new(2.13, 0.35, 0.5), new(2.9, 0.2, 0.35)];
    private static readonly Partial[] WoodBlock = [new(1, 1, 1), new(2.57, 0.45, 0.6), new(4.95, 0.16, 0.35)];

    /// <summary>
    /// Higher bars ring more briefly: the decay is 0.34 s at 330 Hz and half of that at 1320 Hz.
    /// </summary>
    public float[] Marimba(double pitch) => Strike(pitch, 0.34 * Math.Sqrt(330 / pitch), MarimbaBar, 0.05);

    public float[] Kalimba(double pitch) => Strike(pitch, 0.5 * Math.Sqrt(440 / pitch), KalimbaTongue, 0.03);

    public float[] Bell(double pitch, double decay = 0.45) => Strike(pitch, decay, BellMetal, 0.01);

    public float[] Coin(double pitch) => Strike(pitch, 0.05, CoinMetal, 0.03);

    public float[] Wood(double pitch, double decay = 0.014) => Strike(pitch, decay, WoodBlock, 0.25);

    /// <summary>A soft bass string.</summary>
    public float[] Bass(double pitch, double seconds)
    {
        // Rings for 0.8 * 7 = 5.6 seconds at most. Shape silences what lies beyond the wanted
        // length, but the array keeps its size.
        var samples = Ring(pitch, 0.8, [new(1, 1, 1), new(2, 0.35, 0.5), new(3, 0.12, 0.3)]);
        return Shape(samples, 0.012, seconds, 0.06);
    }

    /// <summary>A nylon guitar string.</summary>
    public float[] Pluck(double pitch, double seconds)
    {
        // Higher partials are weaker and fade sooner: the second has a volume of 0.31 and 0.59 of
        // the decay time.
        var partials = Enumerable.Range(1, 7).Select(n => new Partial(n, 1 / Math.Pow(n, 1.7), 1 / (1 + 0.7 * (n - 1)))).ToArray();
        return Shape(Ring(pitch, 0.22, partials), 0.004, seconds, 0.05);
    }

    /// <summary>A slow, warm chord tone that fades in.</summary>
    public float[] Pad(double pitch, double seconds, double swell)
    {
        var result = new float[(int)((seconds + swell) * Sound.Rate)];
        // Two slightly detuned copies drift in and out of step: at 200 Hz they are 0.6 Hz apart.
        // Random phases keep the partials from all peaking at the same moment.
        foreach (var detune in new[] { 0.9985, 1.0015 })
        {
            for (var n = 1; n <= 9; n++)
            {
                var step = 2 * Math.PI * pitch * n * detune / Sound.Rate;
                var phase = random.NextDouble() * 2 * Math.PI;
                var volume = 0.5 / Math.Pow(n, 1.4);
                for (var i = 0; i < result.Length; i++)
                    result[i] += (float)(volume * Math.Sin(phase + step * i));
            }
        }
        return Shape(result, swell, seconds, swell);
    }

    /// <summary>
    /// The envelope is loudest where t^0.45 is 0.5, about a fifth of the way through.
    /// </summary>
    public float[] Shaker(double seconds) => Noise(seconds, 6500, 0.8, t => Math.Pow(Math.Sin(Math.PI * Math.Pow(t, 0.45)), 2));

    /// <summary>Paper sliding over paper: noise with slight crackling.</summary>
    public float[] Paper(double seconds, double from, double to)
    {
        var result = Noise(seconds, from, 0.7, t => Math.Pow(Math.Sin(Math.PI * Math.Pow(t, 0.6)), 1.5), to);
        return Crackle(result, 160, 0.75);
    }

    /// <summary>A stroke with a pencil.</summary>
    public float[] Pencil(double seconds, double tone = 3800)
    {
        // Reaches full strength after an eighth of the stroke, then dies away.
        var result = Noise(seconds, tone, 0.9, t => Math.Min(1, t * 8) * Math.Pow(1 - t, 1.3));
        return Crackle(result, 420, 0.6);
    }

    /// <summary>A key or a pencil touching a surface. This is the shortest sound.</summary>
    public float[] Tick(double tone, double seconds = 0.012) => Noise(seconds, tone, 1.1, t => Math.Pow(1 - t, 4));

    private float[] Strike(double pitch, double decay, Partial[] partials, double mallet)
    {
        // With an endless hold the release is never reached, so its 0 is not divided by. The knock
        // is added afterwards, to keep its sharp beginning.
        var result = Shape(Ring(pitch, decay, partials), 0.0015, double.MaxValue, 0);
        var knock = Noise(0.012, Math.Min(5000, pitch * 3), 0.8, t => Math.Pow(1 - t, 3));
        // A ring with a very short decay can be shorter than the knock, which is then cut off.
        for (var i = 0; i < Math.Min(knock.Length, result.Length); i++)
            result[i] += (float)(knock[i] * mallet * 4);
        return result;
    }

    private float[] Ring(double pitch, double decay, Partial[] partials)
    {
        // After seven decay times a partial with a Decay of 1 is down to e^-7, about -61 dB, so
        // the cut is hardly audible.
        var result = new float[(int)(decay * 7 * Sound.Rate)];
        foreach (var partial in partials)
        {
            var frequency = pitch * tuning * partial.Ratio;
            // A marimba bar at 1600 Hz loses its third partial, as 9.6 * 1600 = 15360.
            if (frequency > 15000)
                continue;
            var damping = Math.Exp(-1 / (decay * partial.Decay * Sound.Rate));
            var turn = 2 * Math.PI * frequency / Sound.Rate;
            // Each value follows from the two before it, which yields damping^i * sin(i * turn)
            // without a call to Sin per sample. The start values are those for i = 0 and i = 1,
            // hence the loop from 1.
            var feedback = 2 * damping * Math.Cos(turn);
            double before = 0;
            double now = damping * Math.Sin(turn) * partial.Volume;
            for (var i = 1; i < result.Length; i++)
            {
                result[i] += (float)now;
                (before, now) = (now, feedback * now - damping * damping * before);
            }
        }
        return result;
    }

    private float[] Noise(double seconds, double tone, double width, Func<double, double> envelope, double? endTone = null)
    {
        var result = new float[(int)(seconds * Sound.Rate)];
        // Both filters hear the same noise throughout, and the mix moves from one to the other, so
        // the tone glides. Without an end tone they are equal and the mix changes nothing.
        var low = Filter.BandPass(tone * tuning, width);
        var high = Filter.BandPass((endTone ?? tone) * tuning, width);
        for (var i = 0; i < result.Length; i++)
        {
            var t = (double)i / result.Length;
            var white = random.NextDouble() * 2 - 1;
            result[i] = (float)((low.Next(white) * (1 - t) + high.Next(white) * t) * envelope(t));
        }
        return result;
    }

    private float[] Crackle(float[] samples, double perSecond, double depth)
    {
        var smooth = Filter.LowPass(perSecond);
        for (var i = 0; i < samples.Length; i++)
        {
            // Slow random swings become grains. A wider filter lets more noise through, which the
            // square root evens out. With a depth of 0.75 the factor lies between 0.25 and 1.45.
            var grain = Math.Min(1.6, Math.Abs(smooth.Next(random.NextDouble() * 2 - 1)) * 14 * Math.Sqrt(160 / perSecond));
            samples[i] *= (float)(1 - depth + depth * grain);
        }
        return samples;
    }

    /// <summary>
    /// Fades in and out along a squared sine, which passes 0.5 halfway. The attack must be above
    /// zero, as the first sample would otherwise be 0 / 0.
    /// </summary>
    private static float[] Shape(float[] samples, double attack, double hold, double release)
    {
        for (var i = 0; i < samples.Length; i++)
        {
            var time = (double)i / Sound.Rate;
            var rise = Math.Min(1, time / attack);
            var fall = time <= hold ? 1 : Math.Max(0, 1 - (time - hold) / release);
            samples[i] *= (float)(Math.Pow(Math.Sin(rise * Math.PI / 2), 2) * Math.Pow(Math.Sin(fall * Math.PI / 2), 2));
        }
        return samples;
    }
}
