using System.IO.Compression;
using System.Net;
using System.Net.Http.Headers;
using System.Net.Http.Json;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Gridwise.Platform.Server;

/// <summary>One question to the server.</summary>
/// <param name="Body">Sent as JSON, or as it is when it's a file's bytes.</param>
internal sealed record ServerQuestion(HttpMethod Method, string Path, object? Body = null)
{
    /// <summary>A save is full of quotation marks, and six letters for each would make it too long for the server.</summary>
    private static readonly JsonSerializerOptions Form = new(JsonSerializerDefaults.Web) { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>The longest answer that makes sense.</summary>
    public long Largest { get; init; } = 1 << 20;

    /// <summary>The ETag of the last answer. If nothing has changed, the server doesn't send it again.</summary>
    public string? KnownTag { get; init; }

    /// <summary>How long texts are packed for a server that says in its answers that it understands this. Earlier ones don't.</summary>
    public const string Packing = "gzip";

    /// <summary>Its body is worth packing.</summary>
    public bool IsLong { get; init; }

    public HttpRequestMessage Write(Uri server, string? token, bool packs)
    {
        var message = new HttpRequestMessage(Method, new Uri(server, Path));
        if (Body is not null) message.Content = Body is byte[] file ? new ByteArrayContent(file) : packs && IsLong ? Pack(Body) : JsonContent.Create(Body, Body.GetType(), options: Form);
        if (token is not null) message.Headers.Authorization = new AuthenticationHeaderValue("Bearer", token);
        if (KnownTag is not null) message.Headers.TryAddWithoutValidation("If-None-Match", KnownTag);
        return message;
    }

    private static ByteArrayContent Pack(object body)
    {
        using var packed = new MemoryStream();
        using (var packing = new GZipStream(packed, CompressionLevel.Fastest)) JsonSerializer.Serialize(packing, body, body.GetType(), Form);
        return new ByteArrayContent(packed.ToArray()) { Headers = { ContentType = new MediaTypeHeaderValue("application/json"), ContentEncoding = { Packing } } };
    }
}

internal sealed record ServerAnswer(HttpStatusCode Status, string Tag, long? Length)
{
    public bool IsGood => (int)Status is >= 200 and < 300;
}
