using System.Diagnostics;
using System.Globalization;
using System.Text;
using NVorbis;

namespace Gridwise.Sounds;

/// <summary>Writes through the "oggenc" of Debian's vorbis-tools and reads with the game's own decoder.</summary>
public static class OggFile
{
    public static void Write(string path, Sound sound, double quality)
    {
        var start = new ProcessStartInfo("oggenc") { RedirectStandardInput = true };
        string[] arguments = ["--quiet", "--serial", "1", "--quality", quality.ToString(CultureInfo.InvariantCulture), "--output", path, "-"];
        foreach (var argument in arguments) start.ArgumentList.Add(argument);
        using var encoder = Process.Start(start)!;
        using (var input = new BufferedStream(encoder.StandardInput.BaseStream, 1 << 16)) WriteWave(input, sound);
        encoder.WaitForExit();
        if (encoder.ExitCode != 0) throw new IOException($"oggenc could not write {path}");
    }

    public static Sound Read(string path)
    {
        using var reader = new VorbisReader(path);
        if (reader.SampleRate != Sound.Rate) throw new InvalidDataException($"{path} has {reader.SampleRate} samples a second");
        var samples = new List<float>();
        var buffer = new float[reader.Channels * 4096];
        for (int read; (read = reader.ReadSamples(buffer, 0, buffer.Length)) > 0;) samples.AddRange(buffer.AsSpan(0, read));
        return new Sound([.. Enumerable.Range(0, reader.Channels).Select(c => samples.Where((_, i) => i % reader.Channels == c).ToArray())]);
    }

    private static void WriteWave(Stream output, Sound sound)
    {
        var channels = sound.Channels.Length;
        var size = sound.Length * channels * 2;
        using var writer = new BinaryWriter(output, Encoding.ASCII);
        writer.Write("RIFF"u8);
        writer.Write(36 + size);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)channels);
        writer.Write(Sound.Rate);
        writer.Write(Sound.Rate * channels * 2);
        writer.Write((short)(channels * 2));
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(size);
        for (var i = 0; i < sound.Length; i++)
            foreach (var channel in sound.Channels)
                writer.Write((short)Math.Round(Math.Clamp(channel[i], -1f, 1f) * short.MaxValue));
    }
}
