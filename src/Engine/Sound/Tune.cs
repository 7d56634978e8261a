using NVorbis;

namespace Gridwise.Engine;

/// <summary>A tune that repeats seamlessly. It remembers its position, to continue there after it was stopped.</summary>
internal sealed class Tune
{
    /// <summary>The sample pairs that are decoded at once. Decoding block by block would take four times as long,
    /// as the processor's caches lose the decoder's data in between.</summary>
    private const int Step = Mixer.Rate;

    /// <summary>How many sample pairs can be rewound.</summary>
    public const int Memory = Mixer.Rate;

    /// <summary>The seconds after which the rest of the tune is decoded at once. That is cheaper, and lets the computer sleep longer later.</summary>
    private const int Settled = 5;

    private readonly int channels;
    private readonly int roundsBeforeRest;
    private readonly long length;

    /// <summary>The compressed samples decoded so far, one entry per step.</summary>
    private readonly List<byte[]> tape = [];

    /// <summary>The unpacked samples: the last ones played, for rewinding, followed by the next ones.</summary>
    private readonly short[] ready;

    /// <summary>Decodes the file. Null once everything has been decoded.</summary>
    private VorbisReader? reader;
    private short[] decoded;
    private int step;
    private int next;
    private int end;
    private long place;
    private int rounds;

    /// <param name="roundsBeforeRest">How many times the tune plays before a pause.</param>
    public Tune(string name, byte[] file, int roundsBeforeRest = 2)
    {
        (Name, this.roundsBeforeRest) = (name, roundsBeforeRest);
        reader = new VorbisReader(new MemoryStream(file), true);
        (channels, length) = (reader.Channels, reader.TotalSamples);
        if (reader.SampleRate != Mixer.Rate || channels > 2 || length == 0)
            throw new InvalidDataException($"a tune has one or two channels of {Mixer.Rate} samples a second");
        decoded = new short[Step * channels];
        ready = new short[(Memory + Step) * channels];
        next = end = Memory * channels;
    }

    public string Name { get; }

    public Fader Level { get; } = new(0);

    /// <summary>The position in seconds.</summary>
    public double Place => (double)place / Mixer.Rate;

    /// <summary>The seconds until the next pause.</summary>
    public double Left => ((roundsBeforeRest - rounds) * length - place) / (double)Mixer.Rate;

    /// <summary>Starts counting the repetitions again, from the current position.</summary>
    public void BeginRounds() => rounds = place < length / 2 ? 0 : -1;

    /// <summary>Adds the next samples to a block, while the volume changes from the first to the second value.</summary>
    public void AddTo(Span<float> block, float before, float after)
    {
        var pairs = block.Length / 2;
        for (var i = 0; i < pairs; i++, next += channels)
        {
            if (next == end)
                GetReady();
            var volume = (before + (after - before) * (i + 1) / pairs) / short.MaxValue;
            block[i * 2] += ready[next] * volume;
            block[i * 2 + 1] += ready[next + channels - 1] * volume;
        }
        place += pairs;
        if (place < length)
            return;
        place -= length;
        rounds++;
    }

    /// <summary>Rewinds by this many sample pairs, so that they are played again.</summary>
    public void GoBack(int pairs)
    {
        next -= pairs * channels;
        place -= pairs;
        if (place >= 0)
            return;
        place += length;
        rounds--;
    }

    private void GetReady()
    {
        next = Memory * channels;
        ready.AsSpan(end - next, next).CopyTo(ready);
        var samples = ready.AsSpan(next, LengthOf(step));
        end = next + samples.Length;
        SoundCompression.Unpack(Find(step), samples, channels);
        if (step == Settled)
            Task.Run(DecodeAll);
        step = (long)(step + 1) * Step < length ? step + 1 : 0;
    }

    private int LengthOf(int step) => (int)Math.Min(Step, length - (long)step * Step) * channels;

    private byte[] Find(int wanted)
    {
        lock (tape)
        {
            while (tape.Count <= wanted)
                Decode(reader!);
            return tape[wanted];
        }
    }

    private void DecodeAll()
    {
        // The lock is released after each step, so that playing never waits longer.
        for (var wanted = 0; (long)wanted * Step < length; wanted++)
            Find(wanted);
        lock (tape)
        {
            reader?.Dispose();
            (reader, decoded) = (null, []);
        }
    }

    private void Decode(VorbisReader reader)
    {
        var samples = decoded.AsSpan(0, LengthOf(tape.Count));
        Span<float> piece = stackalloc float[2048];
        for (var rest = samples; rest.Length > 0; )
        {
            var read = reader.ReadSamples(piece[..Math.Min(piece.Length, rest.Length)]);
            if (read == 0)
            {
                rest.Clear();
                break;
            }
            for (var i = 0; i < read; i++)
                rest[i] = (short)MathF.Round(piece[i] * short.MaxValue);
            rest = rest[read..];
        }
        tape.Add(SoundCompression.Pack(samples, channels));
    }
}
