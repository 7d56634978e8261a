using System.Globalization;

namespace Gridwise.Sounds;

/// <summary>
/// Reads notes from text: "F#5/3" is that pitch for three quavers, "r/2" a rest of two, and "|" ends a bar of eight.
/// </summary>
public static class Score
{
    public const int Bar = 8;

    public readonly record struct Note(int Start, int Length, double Pitch);

    public static List<Note> Read(string text)
    {
        var notes = new List<Note>();
        var time = 0;
        foreach (var word in text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries))
        {
            if (word == "|")
            {
                if (time % Bar != 0)
                    throw new FormatException($"bar {time / Bar + 1} is {time % Bar} quavers long");
                continue;
            }
            var parts = word.Split('/');
            var length = int.Parse(parts[1], CultureInfo.InvariantCulture);
            if (parts[0] != "r")
                notes.Add(new Note(time, length, Pitch(parts[0])));
            time += length;
        }
        return notes;
    }

    /// <summary>The frequency of a note such as "C#5"; A4 is 440.</summary>
    public static double Pitch(string name)
    {
        var semitone = "C D EF G A B".IndexOf(name[0]) + (name[1] == '#' ? 1 : 0);
        return 440 * Math.Pow(2, name[^1] - '4' + (semitone - 9) / 12.0);
    }

    public static double[] Chord(string names) => names.Split(' ').Select(Pitch).ToArray();
}
