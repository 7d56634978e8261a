namespace Gridwise.Platform.Folder;

/// <summary>Reads files that others put into a folder. One may lead to a device without an end, whose length is 0 and which would fill the memory.</summary>
public static class SharedFile
{
    /// <summary>The largest file that is read into memory, in bytes.</summary>
    private const int Largest = 16 << 20;

    /// <summary>The largest file that is copied, in bytes. A few bytes on the disk can pretend to be a file of any length, which would fill this one.</summary>
    private const int LargestCopy = 64 << 20;

    /// <summary>Reads a file up to the length that it has now. Throws if it is too large.</summary>
    public static byte[] Read(string path)
    {
        using var file = Open(path);
        var length = file.CanSeek ? file.Length : 0;
        ThrowIfLarger(file, Largest);
        var bytes = new byte[length];
        return bytes[..file.ReadAtLeast(bytes, bytes.Length, false)];
    }

    public static string ReadText(string path) => ReadText(Read(path));

    /// <summary>Decodes a text file, without the byte order mark that some editors put at its beginning.</summary>
    public static string ReadText(byte[] content)
    {
        using var reader = new StreamReader(new MemoryStream(content));
        return reader.ReadToEnd();
    }

    /// <summary>Copies a file. Throws if there is nothing in it, or too much. An incomplete copy is deleted, as it may have filled the disk.</summary>
    public static void Copy(string path, string target)
    {
        using (var file = Open(path))
        {
            if (file.CanSeek && file.Length == 0)
                throw new IOException($"{Path.GetFileName(path)} is empty.");
            ThrowIfLarger(file, LargestCopy);
        }
        try
        {
            File.Copy(path, target, true);
        }
        catch
        {
            File.Delete(target);
            throw;
        }
    }

    private static void ThrowIfLarger(FileStream file, int most)
    {
        if (file.CanSeek && file.Length > most)
            throw new IOException($"{Path.GetFileName(file.Name)} is larger than {most >> 20} MB.");
    }

    private static FileStream Open(string path) => new(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete, 0);
}
