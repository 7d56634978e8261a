namespace Gridwise.Sounds;

/// <summary>Measures the perceived loudness of a sound, weighted as in broadcasting.</summary>
public static class Loudness
{
    /// <summary>The loudest tenth of a second, which determines how loud a short effect seems.</summary>
    public static double OfEffect(Sound sound) => Decibels(Blocks(sound, 0.1).Max());

    /// <summary>The average over the whole length.</summary>
    public static double OfTune(Sound sound) => Decibels(Blocks(sound, 0.4).Average());

    public static double Decibels(double power) => -0.691 + 10 * Math.Log10(power + 1e-12);

    private static double[] Blocks(Sound sound, double seconds)
    {
        var size = (int)(seconds * Sound.Rate);
        var step = size / 4;
        var sums = new double[Math.Max(0, sound.Length - size) / step + 2];
        foreach (var channel in sound.Channels)
        {
            var ear = new Ear();
            for (var i = 0; i < channel.Length; i++)
            {
                var heard = ear.Hear(channel[i]);
                var power = heard * heard / size;
                for (var block = i / step; block >= 0 && block * step + size > i; block--)
                    if (block < sums.Length)
                        sums[block] += power;
            }
        }
        // Mono sounds are played by both speakers, so they have twice the power.
        return sound.Channels.Length == 1 ? [.. sums.Select(s => s * 2)] : sums;
    }
}
