using System.Numerics;

namespace Gridwise.Sounds;

/// <summary>Measures whether a tune repeats itself.</summary>
public static class Verses
{
    private const int Size = 8192;
    private const int Notes = 48;

    /// <summary>The similarity of the two most similar verses, compared note by note. 1 means equal.</summary>
    public static double Likeness(Sound tune, int count)
    {
        var length = tune.Length / count;
        var verses = Enumerable
            .Range(0, count)
            .Select(verse => Enumerable.Range(0, length / Size).SelectMany(at => NotesAt(tune, verse * length + at * Size)).ToArray())
            .ToArray();
        // Subtract what all verses share, such as the key and the instruments: it doesn't distinguish them.
        for (var note = 0; note < Notes; note++)
        {
            var mean = verses.Average(verse => verse.Where((_, i) => i % Notes == note).Average());
            foreach (var verse in verses)
                for (var i = note; i < verse.Length; i += Notes)
                    verse[i] -= mean;
        }
        return verses
            .SelectMany((first, i) => verses.Skip(i + 1).Select(second => Product(first, second) / Math.Sqrt(Product(first, first) * Product(second, second))))
            .Max();
    }

    /// <summary>Returns the loudness of each semitone from A2 upwards, during a sixth of a second.</summary>
    private static double[] NotesAt(Sound tune, int from)
    {
        var bins = new Complex[Size];
        for (var i = 0; i < Size; i++)
            bins[i] = tune.Channels.Sum(channel => channel[(from + i) % tune.Length]) * (0.5 - 0.5 * Math.Cos(2 * Math.PI * i / Size));
        Spectrum.Transform(bins);
        return [.. Enumerable.Range(0, Notes).Select(note => bins[(int)Math.Round(110 * Math.Pow(2, note / 12.0) * Size / Sound.Rate)].Magnitude)];
    }

    private static double Product(double[] first, double[] second) => first.Zip(second, static (a, b) => a * b).Sum();
}
