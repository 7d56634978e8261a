using NVorbis;

namespace Gridwise.Engine;

/// <summary>A tune that is decoded as it plays and goes round without a seam. It keeps its place, so that it goes on where it was left.</summary>
internal sealed class Tune
{
    /// <summary>Nobody wants to hear a tune for an hour.</summary>
    private const int RoundsBeforeRest = 2;

    /// <summary>Pairs of samples that are decoded at once. Block by block it would take four times as long, as the processor forgets all about it in between.</summary>
    private const int Step = Mixer.Rate;

    /// <summary>Pairs of samples that it can go back.</summary>
    public const int Memory = Mixer.Rate / 2;

    private readonly VorbisReader reader;
    private readonly float[] decoded;
    private int next;
    private long place;
    private int rounds;

    public Tune(string name, byte[] file)
    {
        Name = name;
        // The mixer limits the sum.
        reader = new VorbisReader(new MemoryStream(file), true) { ClipSamples = false };
        if (reader.SampleRate != Mixer.Rate || reader.Channels > 2 || reader.TotalSamples == 0)
            throw new InvalidDataException($"a tune has one or two channels of {Mixer.Rate} samples a second");
        decoded = new float[(Memory + Step) * reader.Channels];
        next = decoded.Length;
    }

    public string Name { get; }

    public Fader Level { get; } = new(0);

    /// <summary>Seconds from its beginning.</summary>
    public double Place => (double)place / Mixer.Rate;

    /// <summary>Seconds until it has earned a rest.</summary>
    public double Left => ((RoundsBeforeRest - rounds) * reader.TotalSamples - place) / (double)Mixer.Rate;

    /// <summary>Lets it play all its rounds again, from where it stands.</summary>
    public void BeginRounds() => rounds = place < reader.TotalSamples / 2 ? 0 : -1;

    /// <summary>Adds its next samples, from one volume to another.</summary>
    public void AddTo(Span<float> block, float before, float after)
    {
        var channels = reader.Channels;
        var length = block.Length / 2;
        for (var i = 0; i < length; i++, next += channels)
        {
            if (next == decoded.Length) Decode();
            var volume = before + (after - before) * (i + 1) / length;
            block[i * 2] += decoded[next] * volume;
            block[i * 2 + 1] += decoded[next + channels - 1] * volume;
        }
        place += length;
        if (place < reader.TotalSamples) return;
        place -= reader.TotalSamples;
        rounds++;
    }

    /// <summary>Takes back so many pairs of samples, to play them again.</summary>
    public void GoBack(int pairs)
    {
        next -= pairs * reader.Channels;
        place -= pairs;
        if (place >= 0) return;
        place += reader.TotalSamples;
        rounds--;
    }

    private void Decode()
    {
        next = Memory * reader.Channels;
        decoded.AsSpan(^next..).CopyTo(decoded);
        for (var filled = next; filled < decoded.Length;)
        {
            var read = reader.ReadSamples(decoded.AsSpan(filled));
            filled += read;
            if (read == 0) reader.SeekTo(0);
        }
    }
}
