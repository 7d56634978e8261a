using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Text.Json;

namespace Gridwise.Platform.Server;

/// <summary>The connection to the magazine's server. The format, size and time of all answers are checked before they are used.</summary>
public sealed partial class ServerConnection : IDocuments, IFunctions, IDisposable
{
    private const int LargestReason = 40;

    /// <summary>Shorter request bodies aren't compressed, as the server keeps them in memory, and they are faster that way.</summary>
    private const int WorthPacking = 1 << 16;

    /// <summary>Uploading a file may take this many times as long as other requests.</summary>
    private const int PiecesOfFile = 12;

    private const long LargestDocuments = 32 << 20;

    private static readonly JsonSerializerOptions Form = new(JsonSerializerOptions.Web)
    {
        RespectNullableAnnotations = true,
        RespectRequiredConstructorParameters = true,
    };

    private readonly HttpClient client;
    private readonly CancellationTokenSource closing = new();
    private readonly Action<string> tell;
    private readonly string file;

    /// <summary>Whether the server accepts compressed requests, according to its last answer.</summary>
    private volatile bool unpacks;

    /// <param name="file">The path of the file with this computer's credentials.</param>
    /// <param name="tell">Called with the reason if the server can't be reached.</param>
    public ServerConnection(ServerAddress address, string file, Action<string> tell)
    {
        (Address, this.file, this.tell) = (address, file, tell);
        credentials = Credentials.Open(file, address);
        // Redirects are off, as the real server never sends any.
        var handler = new SocketsHttpHandler
        {
            AllowAutoRedirect = false,
            UseCookies = false,
            AutomaticDecompression = DecompressionMethods.GZip,
            ConnectTimeout = TimeSpan.FromSeconds(10),
            PooledConnectionLifetime = TimeSpan.FromMinutes(5),
        };
        handler.SslOptions.RemoteCertificateValidationCallback = address.CertificateCheck;
        client = new HttpClient(handler) { Timeout = Timeout.InfiniteTimeSpan };
    }

    public ServerAddress Address { get; }

    /// <summary>The default time limit for the server.</summary>
    public static TimeSpan UsualPatience { get; set; } = TimeSpan.FromSeconds(25);

    /// <summary>The time limit for an answer, and for each piece of a file.</summary>
    public TimeSpan Patience { get; init; } = UsualPatience;

    /// <summary>The documents of the current player. Throws on use once somebody else has signed in.</summary>
    public IDocuments DocumentsOfPlayer() => new PlayerDocuments(this, Current ?? throw new ServerException(SignedOut));

    /// <summary>A backup of the player's save that a gift restores. Read-only.</summary>
    public IDocuments Backup(int gift) => new FixedDocuments(this, credentials, $"documents/backup?gift={gift}");

    public Task<Changes?> Read(long since, CancellationToken end) => Read(credentials, $"documents?since={since}", end);

    /// <summary>Gets only letters, answers and gifts.</summary>
    public Task<Changes?> ReadPost(long since, CancellationToken end) => Read(credentials, $"documents?since={since}&post=true", end);

    public Task Write(IReadOnlyList<Document> batch, CancellationToken end, long known = 0) => Write(credentials, batch, known, end);

    private Task<Changes?> Read(Credentials player, string documents, CancellationToken end) =>
        InTime(
            async soon =>
            {
                var (answer, body) = await AskAs(player, new ServerRequest(HttpMethod.Get, documents) { Largest = LargestDocuments }, soon);
                return answer.Status == HttpStatusCode.NotModified ? null : Parse<Changes>(answer, body);
            },
            end
        );

    private Task Write(Credentials player, IReadOnlyList<Document> batch, long known, CancellationToken end) =>
        TellAs(
            player,
            new ServerRequest(HttpMethod.Post, known > 0 ? $"documents?since={known}" : "documents", batch)
            {
                IsLong = batch.Sum(static document => document.Text?.Length ?? 0) > WorthPacking,
            },
            end
        );

    public Task<JsonElement> Call(string name, object arguments, CancellationToken end)
    {
        var player = credentials;
        return InTime(
            async soon =>
            {
                var (answer, body) = await AskAs(player, new ServerRequest(HttpMethod.Post, $"functions/{Uri.EscapeDataString(name)}", arguments), soon);
                return Parse<JsonElement>(answer, body);
            },
            end
        );
    }

    public void Dispose()
    {
        closing.Cancel();
        client.Dispose();
    }

    internal async Task<T> AskAsPlayer<T>(ServerRequest question, CancellationToken end)
    {
        var (answer, body) = await AskAs(credentials, question, end);
        return Parse<T>(answer, body);
    }

    /// <summary>Sends a request whose answer has no content.</summary>
    internal async Task Send(ServerRequest question, CancellationToken end)
    {
        var (answer, body) = await AskAs(credentials, question, end);
        Check(answer, body);
    }

    internal async Task<T> Ask<T>(ServerRequest question, CancellationToken end)
    {
        var (answer, body) = await Ask(question, end);
        return Parse<T>(answer, body);
    }

    /// <summary>Sends a request without authentication.</summary>
    internal Task<(ServerResponse Answer, byte[] Body)> Ask(ServerRequest question, CancellationToken end) => Ask(question, null, end);

    /// <summary>Sends a request and writes the answer to a stream.</summary>
    /// <param name="isFile">Whether it is a file, which may take any time as long as data keeps arriving.</param>
    internal async Task<ServerResponse> Ask(ServerRequest question, string? token, Stream target, bool isFile, CancellationToken end)
    {
        using var patience = CancellationTokenSource.CreateLinkedTokenSource(end, closing.Token);
        patience.CancelAfter(question.Body is byte[] ? Patience * PiecesOfFile : Patience);
        try
        {
            using var message = question.Write(Address.Place, token, unpacks);
            using var answer = await client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, patience.Token);
            unpacks = answer.Headers.TryGetValues("Accept-Encoding", out var forms) && forms.Contains(ServerRequest.Packing);
            await using var body = await answer.Content.ReadAsStreamAsync(patience.Token);
            var piece = new byte[1 << 16];
            for (var left = question.Largest; await body.ReadAsync(piece, patience.Token) is > 0 and var read; )
            {
                if ((left -= read) < 0)
                    throw new InvalidDataException("Its answer is too large.");
                await target.WriteAsync(piece.AsMemory(0, read), patience.Token);
                if (isFile)
                    patience.CancelAfter(Patience);
            }
            return new ServerResponse(answer.StatusCode, answer.Headers.ETag?.ToString() ?? "", answer.Content.Headers.ContentLength);
        }
        catch (OperationCanceledException) when (!end.IsCancellationRequested)
        {
            throw TooLate();
        }
        catch (Exception exception)
            when (exception is HttpRequestException or SocketException or IOException or InvalidDataException or ObjectDisposedException)
        {
            throw OutOfReach((exception.InnerException ?? exception).Message, exception);
        }
    }

    /// <summary>Runs a request on another thread, and returns a default value if it fails.</summary>
    internal static Task<T> Try<T>(Func<Task<T>> question, T otherwise) =>
        PendingRequests.Count(
            Task.Run(async () =>
            {
                try
                {
                    return await question();
                }
                catch (Exception exception)
                    when (exception is ServerException or OperationCanceledException or IOException or InvalidDataException or UnauthorizedAccessException)
                {
                    return otherwise;
                }
            })
        );

    /// <summary>Downloads a file to this path. An incomplete file is deleted.</summary>
    internal Task<bool> Fetch(ServerRequest question, string path, bool asPlayer, CancellationToken end) =>
        Try(
            async () =>
            {
                var whole = false;
                try
                {
                    await using var file = File.Create(path);
                    var answer = asPlayer ? await AskAs(credentials, question, file, true, end) : await Ask(question, null, file, true, end);
                    return whole = answer.IsGood;
                }
                finally
                {
                    if (!whole)
                        File.Delete(path);
                }
            },
            false
        );

    /// <summary>Parses an answer. If it isn't in the agreed format, something else has answered, such as the login page of a hotel's Wi-Fi.</summary>
    internal T Parse<T>(ServerResponse answer, byte[] body)
    {
        Check(answer, body);
        try
        {
            return JsonSerializer.Deserialize<T>(body, Form) ?? throw new JsonException("There is nothing in it.");
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException)
        {
            throw OutOfReach("Something else answers at its address.", exception);
        }
    }

    private Task TellAs(Credentials player, ServerRequest question, CancellationToken end) =>
        InTime(
            async soon =>
            {
                var (answer, body) = await AskAs(player, question, soon);
                Check(answer, body);
                return true;
            },
            end
        );

    /// <summary>Runs requests on another thread within one time limit, however many there are. Ends with a result or a <see cref="ServerException"/>.</summary>
    private Task<T> InTime<T>(Func<CancellationToken, Task<T>> question, CancellationToken end = default) =>
        PendingRequests.Count(
            Task.Run(
                async () =>
                {
                    using var patience = CancellationTokenSource.CreateLinkedTokenSource(end, closing.Token);
                    patience.CancelAfter(Patience);
                    try
                    {
                        return await question(patience.Token);
                    }
                    catch (OperationCanceledException) when (!end.IsCancellationRequested)
                    {
                        throw TooLate();
                    }
                },
                end
            )
        );

    private async Task<(ServerResponse, byte[])> Ask(ServerRequest question, string? token, CancellationToken end)
    {
        using var body = new MemoryStream();
        var answer = await Ask(question, token, body, false, end);
        return (answer, body.ToArray());
    }

    private void Check(ServerResponse answer, byte[] body)
    {
        if (answer.IsGood)
            return;
        if ((int)answer.Status is < 400 or >= 500)
            throw OutOfReach($"It answers with {(int)answer.Status}.");
        var reason = body.Length <= LargestReason ? Encoding.UTF8.GetString(body) : "";
        throw new ServerException(reason.Length > 0 && reason.All(char.IsAsciiLetter) ? reason : answer.Status.ToString());
    }

    private ServerException TooLate() => OutOfReach(closing.IsCancellationRequested ? null : "It doesn't answer in time.");

    private ServerException OutOfReach(string? why, Exception? cause = null)
    {
        if (why is not null)
            tell($"The server {Address.Place} can't be asked. {why}");
        return new ServerException("", cause);
    }

    /// <summary>All documents at a path, which can only be read.</summary>
    private sealed class FixedDocuments(ServerConnection server, Credentials player, string path) : IDocuments
    {
        /// <summary>Throws if there are none, such as for a backup that is gone, with the reason for the player.</summary>
        public Task<Changes?> Read(long since, CancellationToken end) => server.Read(player, path, end);

        public Task Write(IReadOnlyList<Document> batch, CancellationToken end, long known = 0) => throw new NotSupportedException();
    }

    private sealed class PlayerDocuments(ServerConnection server, Account account) : IDocuments
    {
        /// <summary>The credentials for this account. If the server has forgotten a computer's anonymous account,
        /// a new one with another id counts as the same.</summary>
        private Credentials Player =>
            server.credentials is { Account: { } now } player && (now.Id == account.Id || now.Provider == Account.Device && account.Provider == Account.Device)
                ? player
                : throw new ServerException(SignedOut);

        public Task<Changes?> Read(long since, CancellationToken end) => server.Read(Player, $"documents?since={since}", end);

        public Task Write(IReadOnlyList<Document> batch, CancellationToken end, long known = 0) => server.Write(Player, batch, known, end);
    }
}
