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

    /// <summary>What was answered last time; the same again isn't sent.</summary>
    public string? KnownTag { get; init; }

    public HttpRequestMessage Write(Uri server, string? token)
    {
        var message = new HttpRequestMessage(Method, new Uri(server, Path));
        if (Body is not null) message.Content = Body is byte[] file ? new ByteArrayContent(file) : JsonContent.Create(Body, Body.GetType(), options: Form);
        if (token is not null) message.Headers.Authorization = new AuthenticationHeaderValue("Bearer", token);
        if (KnownTag is not null) message.Headers.TryAddWithoutValidation("If-None-Match", KnownTag);
        return message;
    }
}

internal sealed record ServerAnswer(HttpStatusCode Status, string Tag, long? Length)
{
    public bool IsGood => (int)Status is >= 200 and < 300;
}
