using NVorbis;

namespace Gridwise.Engine;

/// <summary>A tune that goes round without a seam. It keeps its place, so that it goes on where it was left.</summary>
internal sealed class Tune
{
    /// <summary>Pairs of samples that are decoded at once. Block by block it would take four times as long, as the processor forgets all about it in between.</summary>
    private const int Step = Mixer.Rate;

    /// <summary>Pairs of samples that it can go back.</summary>
    public const int Memory = Mixer.Rate;

    /// <summary>Seconds after which it is decoded to its end, as it will be heard: done at once, that costs less, and the computer can sleep later.</summary>
    private const int Settled = 5;

    private readonly int channels, roundsBeforeRest;
    private readonly long length;

    /// <summary>What has been decoded, step by step.</summary>
    private readonly List<byte[]> tape = [];

    /// <summary>What is to be heard next, behind what was heard last.</summary>
    private readonly short[] ready;

    /// <summary>Reads what isn't on the tape yet.</summary>
    private VorbisReader? reader;
    private short[] decoded;
    private int step, next, end;
    private long place;
    private int rounds;

    /// <param name="roundsBeforeRest">Nobody wants to hear a tune for an hour.</param>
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

    /// <summary>Seconds from its beginning.</summary>
    public double Place => (double)place / Mixer.Rate;

    /// <summary>Seconds until it has earned a rest.</summary>
    public double Left => ((roundsBeforeRest - rounds) * length - place) / (double)Mixer.Rate;

    /// <summary>Lets it play all its rounds again, from where it stands.</summary>
    public void BeginRounds() => rounds = place < length / 2 ? 0 : -1;

    /// <summary>Adds its next samples, from one volume to another.</summary>
    public void AddTo(Span<float> block, float before, float after)
    {
        var pairs = block.Length / 2;
        for (var i = 0; i < pairs; i++, next += channels)
        {
            if (next == end) GetReady();
            var volume = (before + (after - before) * (i + 1) / pairs) / short.MaxValue;
            block[i * 2] += ready[next] * volume;
            block[i * 2 + 1] += ready[next + channels - 1] * volume;
        }
        place += pairs;
        if (place < length) return;
        place -= length;
        rounds++;
    }

    /// <summary>Takes back so many pairs of samples, to play them again.</summary>
    public void GoBack(int pairs)
    {
        next -= pairs * channels;
        place -= pairs;
        if (place >= 0) return;
        place += length;
        rounds--;
    }

    private void GetReady()
    {
        next = Memory * channels;
        ready.AsSpan(end - next, next).CopyTo(ready);
        var samples = ready.AsSpan(next, LengthOf(step));
        end = next + samples.Length;
        Tape.Unpack(Find(step), samples, channels);
        if (step == Settled) Task.Run(DecodeAll);
        step = (long)(step + 1) * Step < length ? step + 1 : 0;
    }

    private int LengthOf(int step) => (int)Math.Min(Step, length - (long)step * Step) * channels;

    private byte[] Find(int wanted)
    {
        lock (tape)
        {
            while (tape.Count <= wanted) Decode(reader!);
            return tape[wanted];
        }
    }

    private void DecodeAll()
    {
        // Whoever plays it meanwhile waits for one step at most.
        for (var wanted = 0; (long)wanted * Step < length; wanted++) Find(wanted);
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
        for (var rest = samples; rest.Length > 0;)
        {
            var read = reader.ReadSamples(piece[..Math.Min(piece.Length, rest.Length)]);
            if (read == 0)
            {
                rest.Clear();
                break;
            }
            for (var i = 0; i < read; i++) rest[i] = (short)MathF.Round(piece[i] * short.MaxValue);
            rest = rest[read..];
        }
        tape.Add(Tape.Pack(samples, channels));
    }
}
