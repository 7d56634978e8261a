/*
 * Converts between samples in memory and Ogg files. For writing, the constructor starts the
 * encoder as a separate process, Add pipes samples into it, and Dispose ends the input and checks
 * the outcome. A file is complete only after Dispose has returned without an exception. Read
 * decodes a whole file at once and separates its channels.
 */
using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;
using System.Runtime.InteropServices;
using NVorbis;

namespace Gridwise.Sounds;

/// <summary>Writes Ogg files with the program "oggenc" from Debian's vorbis-tools, and reads them with the game's own decoder.</summary>
public sealed class OggFile : IDisposable
{
    private readonly string path;
    private readonly Process encoder;
    private readonly BufferedStream input;

    /// <summary>Starts a new file. The samples of the channels are written alternately.</summary>
    public OggFile(string path, int channels, double quality)
    {
        this.path = path;
        var start = new ProcessStartInfo("oggenc") { RedirectStandardInput = true };
        // The raw format has to agree with what Add writes: 16 bits, channels alternating. The
        // final "-" makes the encoder read its standard input.
        string[] arguments =
        [
            "--quiet",
            "--serial",
            "1",
            "--quality",
            quality.ToString(CultureInfo.InvariantCulture),
            "--raw",
            "--raw-bits",
            "16",
            "--raw-rate",
            $"{Sound.Rate}",
            "--raw-chan",
            $"{channels}",
            "--output",
            path,
            "-",
        ];
        foreach (var argument in arguments)
            start.ArgumentList.Add(argument);
        try
        {
            encoder = Process.Start(start)!;
        }
        catch (Win32Exception)
        {
            // An IOException is what the main program catches, so the user sees this message
            // instead of a stack trace.
            throw new IOException("There is no oggenc, which writes the files. It comes with Debian's vorbis-tools.");
        }
        // Add writes two bytes at a time; the buffer gathers 32768 samples before they go through
        // the pipe.
        input = new BufferedStream(encoder.StandardInput.BaseStream, 1 << 16);
    }

    public static void Write(string path, Sound sound, double quality)
    {
        using var file = new OggFile(path, sound.Channels.Length, quality);
        for (var i = 0; i < sound.Length; i++)
            foreach (var channel in sound.Channels)
                file.Add(channel[i]);
    }

    public static Sound Read(string path)
    {
        using var reader = new VorbisReader(path);
        // Nothing here resamples, and times and frequencies are calculated from Sound.Rate.
        if (reader.SampleRate != Sound.Rate)
            throw new InvalidDataException($"{path} has {reader.SampleRate} samples a second");
        var samples = new List<float>();
        var buffer = new float[reader.Channels * 4096];
        for (int read; (read = reader.ReadSamples(buffer, 0, buffer.Length)) > 0; )
            samples.AddRange(buffer.AsSpan(0, read));
        // With two channels, samples 0, 2, 4 go to the first and 1, 3, 5 to the second.
        return new Sound([.. Enumerable.Range(0, reader.Channels).Select(c => samples.Where((_, i) => i % reader.Channels == c).ToArray())]);
    }

    public void Add(float sample)
    {
        // Without the clamp, a sample beyond full scale would not fit into a short. 1 becomes
        // 32767 and -1 becomes -32767.
        var value = (short)Math.Round(Math.Clamp(sample, -1f, 1f) * short.MaxValue);
        input.Write(MemoryMarshal.AsBytes(new ReadOnlySpan<short>(in value)));
    }

    public void Dispose()
    {
        // Flushes the buffer and closes the pipe, which tells the encoder that the input is over.
        // Waiting before this would never end.
        input.Dispose();
        encoder.WaitForExit();
        // The exit code has to be read before the process object is disposed.
        var failed = encoder.ExitCode != 0;
        encoder.Dispose();
        if (failed)
            throw new IOException($"oggenc could not write {path}");
    }
}
