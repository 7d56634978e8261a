namespace Gridwise.Rules;

/// <summary>A random generator whose sequence for a seed never changes, not even between versions,
/// as printed puzzles and revealed cells depend on it.</summary>
public sealed class SeededRandom : Random
{
    private ulong state;

    public SeededRandom(ulong seed) => state = seed;

    public SeededRandom(int seed)
        : this(unchecked((ulong)seed)) { }

    /// <summary>The next 64 random bits (SplitMix64).</summary>
    public ulong NextBits()
    {
        var z = state += 0x9E3779B97F4A7C15;
        z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
        return z ^ (z >> 31);
    }

    public override int Next() => (int)(NextBits() >> 33) & int.MaxValue;

    /// <summary>A random number from 0 to less than the bound.</summary>
    public override int Next(int maxValue) =>
        maxValue < 0 ? throw new ArgumentOutOfRangeException(nameof(maxValue)) : (int)(((NextBits() >> 32) * (ulong)maxValue) >> 32);

    /// <summary>A random number from the first bound to less than the second.</summary>
    public override int Next(int minValue, int maxValue) =>
        maxValue < minValue
            ? throw new ArgumentOutOfRangeException(nameof(minValue))
            : (int)(minValue + (long)(((NextBits() >> 32) * (ulong)((long)maxValue - minValue)) >> 32));

    public override long NextInt64() => (long)(NextBits() >> 1);

    public override double NextDouble() => (NextBits() >> 11) * (1.0 / (1UL << 53));

    public override float NextSingle() => (NextBits() >> 40) * (1.0f / (1U << 24));

    protected override double Sample() => NextDouble();

    public override void NextBytes(byte[] buffer) => NextBytes(buffer.AsSpan());

    public override void NextBytes(Span<byte> buffer)
    {
        for (var i = 0; i < buffer.Length; i++)
            buffer[i] = (byte)NextBits();
    }

    /// <summary>Shuffles the items in place.</summary>
    public void Mix<T>(Span<T> items)
    {
        for (var i = items.Length - 1; i > 0; i--)
        {
            var j = Next(i + 1);
            (items[i], items[j]) = (items[j], items[i]);
        }
    }
}
