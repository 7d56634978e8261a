using System.IO.Compression;
using System.Security.Cryptography;
using System.Text.Encodings.Web;
using System.Text.Json;
using Gridwise.Server.Running;

namespace Gridwise.Server.Feed;

/// <summary>All lists of the feed in one text. Each folder with JSON files is a list, and each file a document of it. The disk is looked at once a second at most, however many ask.</summary>
internal sealed class PublishedLists(ServerSettings settings, TimeProvider time, ILogger<PublishedLists> log)
{
    private static readonly TimeSpan Glance = TimeSpan.FromSeconds(1);

    /// <summary>Half of it is quotation marks.</summary>
    private static readonly JsonSerializerOptions Plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    private readonly Lock turn = new();
    private DateTimeOffset looked;
    private string state = "";
    private Answer answer = new([], [], "");

    public Answer Now
    {
        get
        {
            lock (turn)
            {
                var now = time.GetUtcNow();
                if (answer.Tag.Length > 0 && now - looked < Glance && now >= looked) return answer;
                try
                {
                    Look();
                }
                catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
                {
                    if (answer.Tag.Length == 0) throw new Refusal("NoFeed", StatusCodes.Status503ServiceUnavailable);
                    // The press is at it: what was there before holds.
                    log.LogWarning("The feed can't be read now: {Problem}", exception.Message);
                }
                looked = now;
                return answer;
            }
        }
    }

    private void Look()
    {
        var files = new DirectoryInfo(settings.Feed).EnumerateFiles("*.json", SearchOption.AllDirectories).Where(static file => file.Length > 0).OrderBy(static file => file.FullName, StringComparer.Ordinal).ToList();
        var seen = string.Join('|', files.Select(static file => $"{file.FullName} {file.Length} {file.LastWriteTimeUtc.Ticks}"));
        if (answer.Tag.Length > 0 && seen == state) return;
        var lists = files.GroupBy(file => Path.GetRelativePath(settings.Feed, file.DirectoryName!).Replace('\\', '/'))
            .ToDictionary(static list => list.Key, static list => list.ToDictionary(static file => Path.GetFileNameWithoutExtension(file.Name), static file => File.ReadAllText(file.FullName)));
        var text = JsonSerializer.SerializeToUtf8Bytes(lists, Plain);
        answer = new Answer(text, Pack(text), $"\"{Convert.ToHexStringLower(SHA256.HashData(text))}\"");
        state = seen;
    }

    private static byte[] Pack(byte[] text)
    {
        using var packed = new MemoryStream();
        using (var packer = new GZipStream(packed, CompressionLevel.Optimal)) packer.Write(text);
        return packed.ToArray();
    }

    public sealed record Answer(byte[] Text, byte[] Packed, string Tag);
}
