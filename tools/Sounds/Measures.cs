/*
 * Measures a decoded sound and decides whether it may be used. Of gathers the numbers, with the
 * loudness and the likeness of verses depending on whether it is a tune. Fault compares them with
 * fixed limits and the wanted loudness, and names only the first problem it meets.
 */
using System.Numerics;

namespace Gridwise.Sounds;

/// <summary>The measurements of a finished file.</summary>
public sealed record Measures(
    string Name,
    bool Tune,
    double Seconds,
    double Peak,
    double Loudness,
    double Offset,
    double First,
    double Last,
    double Seam,
    double Centre,
    double Likeness
)
{
    /// <param name="verses">The number of verses of a tune; 0 for an effect.</param>
    public static Measures Of(string name, int verses, Sound sound)
    {
        var tune = verses > 0;
        var all = sound.Channels.SelectMany(c => c);
        // The largest jump between neighbouring samples in each channel, which needs at least two
        // samples.
        var steps = sound.Channels.Select(c => Enumerable.Range(1, c.Length - 1).Max(i => Math.Abs(c[i] - c[i - 1])));
        // Relates the jump from the last sample back to the first to the sharpest jump within the
        // sound. At 1 the loop point is as abrupt as anything else in it.
        var seam = sound.Channels.Max(c => Math.Abs(c[0] - c[^1])) / steps.Max();
        return new Measures(
            name,
            tune,
            (double)sound.Length / Sound.Rate,
            all.Max(Math.Abs),
            tune ? Sounds.Loudness.OfTune(sound) : Sounds.Loudness.OfEffect(sound),
            all.Average(),
            sound.Channels.Max(c => Math.Abs(c[0])),
            sound.Channels.Max(c => Math.Abs(c[^1])),
            seam,
            Brightness(sound.Channels[0]),
            tune ? Verses.Likeness(sound, verses) : 0
        );
    }

    /// <summary>Describes what is wrong with the file; empty if nothing is.</summary>
    public string Fault(double wantedLoudness)
    {
        if (Peak > 0.7)
            return "too near to full scale";
        if (Math.Abs(Loudness - wantedLoudness) > 1)
            return $"should be {wantedLoudness:0} dB";
        if (Math.Abs(Offset) > 0.0005)
            return "off centre";
        // Tunes go round, so their ends only have to fit each other; effects have to begin and end
        // near silence.
        if (Tune)
            return Seconds is < 60 or > 240 ? "length"
                : Seam > 0.5 ? "a click where it goes round"
                : Likeness > 0.7 ? "two verses are alike"
                : "";
        return First > 0.002 || Last > 0.002 ? "a click at an end" : "";
    }

    /// <summary>The centre of the spectrum in hertz.</summary>
    private static double Brightness(float[] samples)
    {
        const int size = 2048;
        double weighted = 0;
        double total = 0;
        // Windows overlap by half in short sounds. Long ones are sampled at about 400 places:
        // 4,000,000 samples give a stride of 10,000.
        var stride = Math.Max(size / 2, samples.Length / 400);
        for (var from = 0; from < samples.Length; from += stride)
        {
            var bins = new Complex[size];
            // The window fades to zero at its edges, so that cutting out a piece adds no false
            // frequencies. Past the end of the sound the bins stay zero.
            for (var i = 0; i < size && from + i < samples.Length; i++)
                bins[i] = samples[from + i] * (0.5 - 0.5 * Math.Cos(2 * Math.PI * i / size));
            Spectrum.Transform(bins);
            // Leaves out bin 0, the constant offset, and the upper half, which mirrors the lower
            // one for real input.
            for (var i = 1; i < size / 2; i++)
            {
                var power = bins[i].Real * bins[i].Real + bins[i].Imaginary * bins[i].Imaginary;
                weighted += power * i * Sound.Rate / size;
                total += power;
            }
        }
        return weighted / total;
    }
}
