using System.Text;

namespace Gridwise.Rules.WordGuess;

/// <summary>The player's progress with a hidden word, and its stored format.</summary>
/// <param name="Letters">The best mark of each letter from A to Z.</param>
/// <param name="Found">For each position in the word, whether its letter has been found.</param>
/// <param name="Line">The guess that is being typed: capitals are the player's letters, lower-case ones were given, and spaces are open.</param>
public sealed record WordGuessSave(string Solution, GuessMark[] Letters, bool[] Found, IReadOnlyList<string> Guesses, string Line)
{
    private const int SmallestBuffer = 256;

    public byte[] Write()
    {
        using var memory = new MemoryStream();
        using var writer = new BinaryWriter(memory, Encoding.UTF8);
        writer.Write(Solution);
        foreach (var mark in Letters)
            writer.Write((byte)mark);
        writer.Write((byte)Found.Select((found, place) => found ? 1 << place : 0).Sum());
        writer.Write((ushort)Guesses.Count);
        foreach (var guess in Guesses)
            writer.Write(guess);
        writer.Write(Line);
        writer.Flush();
        var size = SmallestBuffer;
        while (size < memory.Length)
            size *= 2;
        var bytes = memory.ToArray();
        Array.Resize(ref bytes, size);
        return bytes;
    }

    /// <summary>Reads a saved state. Null if it is damaged or belongs to another word.</summary>
    public static WordGuessSave? Read(byte[] bytes, string solution)
    {
        try
        {
            using var reader = new BinaryReader(new MemoryStream(bytes), Encoding.UTF8);
            if (reader.ReadString() != solution)
                return null;
            var letters = reader.ReadBytes(26).Select(mark => (GuessMark)mark).ToArray();
            var found = reader.ReadByte();
            var guesses = new string[reader.ReadUInt16()];
            for (var i = 0; i < guesses.Length; i++)
                guesses[i] = reader.ReadString();
            var line = reader.ReadString();
            if (line.Length == 0)
                line = new(' ', solution.Length);
            return
                letters.Length == 26
                && letters.All(mark => mark <= GuessMark.Right)
                && guesses.All(guess => guess.Length == solution.Length && guess.All(char.IsAsciiLetterUpper))
                && line.Length == solution.Length
                && line.All(letter => letter == ' ' || char.IsAsciiLetter(letter))
                ? new(solution, letters, [.. solution.Select((_, place) => (found >> place & 1) != 0)], guesses, line)
                : null;
        }
        catch (Exception exception) when (exception is IOException or FormatException or ArgumentException)
        {
            return null;
        }
    }
}
