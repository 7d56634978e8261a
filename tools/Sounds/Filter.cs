/*
 * Shapes the spectrum of a signal, one sample at a time. A factory method turns a frequency and a
 * q into six coefficients, and Next applies them. An instance remembers its signal's past, so each
 * channel or noise needs its own.
 */
namespace Gridwise.Sounds;

/// <summary>A second-order (biquad) filter. Samples have to be passed in order.</summary>
public sealed class Filter
{
    private readonly double b0;
    private readonly double b1;
    private readonly double b2;
    private readonly double a1;
    private readonly double a2;
    /// <summary>
    /// What earlier samples still add to the next two results. Both start at zero, as after
    /// silence.
    /// </summary>
    private double z1;
    private double z2;

    /// <summary>
    /// Dividing by a0 here spares Next a division per sample; a0 must not be zero.
    /// </summary>
    public Filter(double b0, double b1, double b2, double a0, double a1, double a2)
    {
        this.b0 = b0 / a0;
        this.b1 = b1 / a0;
        this.b2 = b2 / a0;
        this.a1 = a1 / a0;
        this.a2 = a2 / a0;
    }

    public static Filter LowPass(double frequency, double q = 0.707)
    {
        var (cos, alpha) = Angles(frequency, q);
        return new Filter((1 - cos) / 2, 1 - cos, (1 - cos) / 2, 1 + alpha, -2 * cos, 1 - alpha);
    }

    public static Filter HighPass(double frequency, double q = 0.707)
    {
        var (cos, alpha) = Angles(frequency, q);
        return new Filter((1 + cos) / 2, -1 - cos, (1 + cos) / 2, 1 + alpha, -2 * cos, 1 - alpha);
    }

    public static Filter BandPass(double frequency, double q)
    {
        var (cos, alpha) = Angles(frequency, q);
        return new Filter(alpha, 0, -alpha, 1 + alpha, -2 * cos, 1 - alpha);
    }

    public double Next(double sample)
    {
        var result = b0 * sample + z1;
        z1 = b1 * sample - a1 * result + z2;
        z2 = b2 * sample - a2 * result;
        return result;
    }

    private static (double Cos, double Alpha) Angles(double frequency, double q)
    {
        // The turn per sample in radians: a quarter of the sample rate gives pi / 2.
        var angle = 2 * Math.PI * frequency / Sound.Rate;
        return (Math.Cos(angle), Math.Sin(angle) / (2 * q));
    }
}
