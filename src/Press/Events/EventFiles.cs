namespace Gridwise.Press.Events;

/// <summary>Reads the embedded pictures and texts of events.</summary>
internal static class EventFiles
{
    public static byte[] Bytes(string name)
    {
        using var stream = typeof(EventFiles).Assembly.GetManifestResourceStream(name)
            ?? throw new InvalidOperationException($"The press was built without {name}.");
        var bytes = new byte[stream.Length];
        stream.ReadExactly(bytes);
        return bytes;
    }

    /// <summary>Returns the fields of each line, which are separated by "|".</summary>
    public static IEnumerable<string[]> Lines(string name)
    {
        using var reader = new StreamReader(new MemoryStream(Bytes(name)));
        while (reader.ReadLine() is { } line)
            if (line.Length > 0)
                yield return line.Split('|', StringSplitOptions.TrimEntries);
    }
}
