namespace Gridwise.Sounds;

/// <summary>Adds the reverb of a small room, made of eight delay lines that feed back into each other.</summary>
public static class Room
{
    private static readonly int[] Delays = [1117, 1367, 1559, 1823, 2053, 2309, 2617, 2879];

    /// <summary>Adds reverb to a looping tune. The first pass only fills the delay lines.</summary>
    public static void AddTo(Sound sound, double volume, double seconds)
    {
        var lines = Delays.Select(d => new double[d]).ToArray();
        var damping = Delays.Select(_ => Filter.LowPass(3200)).ToArray();
        var decay = Delays.Select(d => Math.Pow(0.001, d / (seconds * Sound.Rate))).ToArray();
        var taps = new double[Delays.Length];
        var (left, right) = (sound.Channels[0], sound.Channels[1]);
        var wet = new float[2][] { new float[sound.Length], new float[sound.Length] };
        for (var i = 0; i < sound.Length * 2; i++)
        {
            var at = i % sound.Length;
            double sum = 0;
            for (var n = 0; n < taps.Length; n++)
            {
                taps[n] = damping[n].Next(lines[n][i % Delays[n]]) * decay[n];
                sum += taps[n];
            }
            sum *= 2.0 / taps.Length;
            for (var n = 0; n < taps.Length; n++)
                lines[n][i % Delays[n]] = (n % 2 == 0 ? left[at] : right[at]) + taps[n] - sum;
            wet[0][at] = (float)(taps[0] + taps[2] - taps[4] + taps[6]);
            wet[1][at] = (float)(taps[1] + taps[3] - taps[5] + taps[7]);
        }
        for (var i = 0; i < sound.Length; i++)
        {
            left[i] += (float)(wet[0][i] * volume);
            right[i] += (float)(wet[1][i] * volume);
        }
    }
}
