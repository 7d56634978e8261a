using System.IO.Compression;
using System.Net;
using System.Net.Http.Headers;
using System.Net.Http.Json;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Gridwise.Platform.Server;

/// <summary>A request to the server.</summary>
/// <param name="Body">Sent as JSON, or unchanged if it is a byte array.</param>
internal sealed record ServerRequest(HttpMethod Method, string Path, object? Body = null)
{
    /// <summary>Doesn't escape quotation marks as six characters each, as a save has so many that it would be too long for the server.</summary>
    private static readonly JsonSerializerOptions Form = new(JsonSerializerDefaults.Web) { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>The size limit for the answer.</summary>
    public long Largest { get; init; } = 1 << 20;

    /// <summary>The ETag of the last answer. If nothing has changed, the server doesn't send it again.</summary>
    public string? KnownTag { get; init; }

    /// <summary>The compression for long requests. Only used if the server's answers say that it supports it, as earlier ones don't.</summary>
    public const string Packing = "gzip";

    /// <summary>Whether the body is long enough to be worth compressing.</summary>
    public bool IsLong { get; init; }

    public HttpRequestMessage Write(Uri server, string? token, bool packs)
    {
        var message = new HttpRequestMessage(Method, new Uri(server, Path));
        if (Body is not null)
            message.Content =
                Body is byte[] file ? new ByteArrayContent(file)
                : packs && IsLong ? Pack(Body)
                : JsonContent.Create(Body, Body.GetType(), options: Form);
        if (token is not null)
            message.Headers.Authorization = new AuthenticationHeaderValue("Bearer", token);
        if (KnownTag is not null)
            message.Headers.TryAddWithoutValidation("If-None-Match", KnownTag);
        return message;
    }

    private static ByteArrayContent Pack(object body)
    {
        using var packed = new MemoryStream();
        using (var packing = new GZipStream(packed, CompressionLevel.Fastest))
            JsonSerializer.Serialize(packing, body, body.GetType(), Form);
        return new ByteArrayContent(packed.ToArray())
        {
            Headers = { ContentType = new MediaTypeHeaderValue("application/json"), ContentEncoding = { Packing } },
        };
    }
}

internal sealed record ServerResponse(HttpStatusCode Status, string Tag, long? Length)
{
    public bool IsGood => (int)Status is >= 200 and < 300;
}
