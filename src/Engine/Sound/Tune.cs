using NVorbis;

namespace Gridwise.Engine;

/// <summary>A tune that is decoded as it plays and goes round without a seam. It keeps its place, so that it goes on where it was left.</summary>
internal sealed class Tune
{
    /// <summary>Nobody wants to hear a tune for an hour.</summary>
    private const int RoundsBeforeRest = 2;

    private readonly VorbisReader reader;
    private float[] heard = [];
    private int rounds;

    public Tune(string name, byte[] file)
    {
        Name = name;
        // The mixer limits the sum.
        reader = new VorbisReader(new MemoryStream(file), true) { ClipSamples = false };
        if (reader.SampleRate != Mixer.Rate || reader.Channels > 2 || reader.TotalSamples == 0)
            throw new InvalidDataException($"a tune has one or two channels of {Mixer.Rate} samples a second");
    }

    public string Name { get; }

    public Fader Level { get; } = new(0);

    /// <summary>Seconds from its beginning.</summary>
    public double Place => (double)reader.SamplePosition / Mixer.Rate;

    /// <summary>Seconds until it has earned a rest.</summary>
    public double Left => ((RoundsBeforeRest - rounds) * reader.TotalSamples - reader.SamplePosition) / (double)Mixer.Rate;

    /// <summary>Lets it play all its rounds again, from where it stands.</summary>
    public void BeginRounds() => rounds = reader.SamplePosition < reader.TotalSamples / 2 ? 0 : -1;

    /// <summary>Adds its next samples, from one volume to another.</summary>
    public void AddTo(Span<float> block, float before, float after)
    {
        var channels = reader.Channels;
        var length = block.Length / 2;
        if (heard.Length < length * channels) heard = new float[length * channels];
        Read(heard.AsSpan(0, length * channels));
        for (var i = 0; i < length; i++)
        {
            var volume = before + (after - before) * (i + 1) / length;
            block[i * 2] += heard[i * channels] * volume;
            block[i * 2 + 1] += heard[(i + 1) * channels - 1] * volume;
        }
    }

    private void Read(Span<float> samples)
    {
        while (samples.Length > 0)
        {
            var read = reader.ReadSamples(samples);
            samples = samples[read..];
            if (read > 0) continue;
            reader.SeekTo(0);
            rounds++;
        }
    }
}
