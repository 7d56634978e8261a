using NVorbis;

namespace Gridwise.Engine;

/// <summary>A decoded sound: left and right samples in turn, at the mixer's rate.</summary>
internal sealed class SoundClip(short[] samples)
{
    /// <summary>The number of sample pairs.</summary>
    public int Length => samples.Length / 2;

    public short[] Samples => samples;

    public static SoundClip Read(string path)
    {
        using var reader = new VorbisReader(path);
        var channels = reader.Channels;
        var source = new float[checked((int)reader.TotalSamples) * channels];
        var filled = 0;
        while (filled < source.Length && reader.ReadSamples(source, filled, source.Length - filled) is > 0 and var read)
            filled += read;
        return new SoundClip(ToPairs(source.AsSpan(0, filled), channels, reader.SampleRate));
    }

    internal static short[] ToPairs(ReadOnlySpan<float> source, int channels, int rate)
    {
        var length = source.Length / channels;
        var step = (double)rate / Mixer.Rate;
        var pairs = new short[(int)(length / step) * 2];
        for (var i = 0; i < pairs.Length; i += 2)
        {
            var place = i / 2 * step;
            var at = (int)place;
            var next = Math.Min(at + 1, length - 1);
            var part = (float)(place - at);
            for (var side = 0; side < 2; side++)
            {
                var channel = Math.Min(side, channels - 1);
                var value = source[at * channels + channel] * (1 - part) + source[next * channels + channel] * part;
                pairs[i + side] = (short)(Math.Clamp(value, -1, 1) * short.MaxValue);
            }
        }
        return pairs;
    }
}
