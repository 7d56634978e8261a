namespace Gridwise.Sounds;

/// <summary>How loud a sound is to the ear, weighted as broadcasters do.</summary>
public static class Loudness
{
    /// <summary>The loudest tenth of a second, which is what one hears of a short effect.</summary>
    public static double OfEffect(Sound sound) => Decibels(Blocks(sound, 0.1).Max());

    /// <summary>The mean over the whole length.</summary>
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
                    if (block < sums.Length) sums[block] += power;
            }
        }
        // One ear's clip comes out of both loudspeakers.
        return sound.Channels.Length == 1 ? [.. sums.Select(s => s * 2)] : sums;
    }
}
