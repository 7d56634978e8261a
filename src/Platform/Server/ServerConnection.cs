using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Text.Json;

namespace Gridwise.Platform.Server;

/// <summary>Speaks with the magazine's server. Whatever comes back is held against its form, size and time before anybody sees it.</summary>
public sealed partial class ServerConnection : IDocuments, IFunctions, IDisposable
{
    private const int LargestReason = 40;

    /// <summary>Shorter bodies aren't compressed: the server keeps them in memory, and they go faster as they are.</summary>
    private const int WorthPacking = 1 << 16;

    /// <summary>A file that is sent may take this many times as long.</summary>
    private const int PiecesOfFile = 12;

    private const long LargestDocuments = 32 << 20;

    private static readonly JsonSerializerOptions Form = new(JsonSerializerOptions.Web) { RespectNullableAnnotations = true, RespectRequiredConstructorParameters = true };

    private readonly HttpClient client;
    private readonly CancellationTokenSource closing = new();
    private readonly Action<string> tell;
    private readonly string file;

    /// <summary>As the server's last answer said.</summary>
    private volatile bool unpacks;

    /// <param name="file">Where this computer keeps what the server knows it by.</param>
    /// <param name="tell">Hears why the server couldn't be asked.</param>
    public ServerConnection(ServerAddress address, string file, Action<string> tell)
    {
        (Address, this.file, this.tell) = (address, file, tell);
        credentials = Credentials.Open(file, address);
        // A server that sends games elsewhere isn't ours.
        var handler = new SocketsHttpHandler { AllowAutoRedirect = false, UseCookies = false, AutomaticDecompression = DecompressionMethods.GZip, ConnectTimeout = TimeSpan.FromSeconds(10), PooledConnectionLifetime = TimeSpan.FromMinutes(5) };
        handler.SslOptions.RemoteCertificateValidationCallback = (_, certificate, _, errors) => address.Trusts(certificate, errors);
        client = new HttpClient(handler) { Timeout = Timeout.InfiniteTimeSpan };
    }

    public ServerAddress Address { get; }

    /// <summary>How long a server may take where nothing else is said.</summary>
    public static TimeSpan UsualPatience { get; set; } = TimeSpan.FromSeconds(25);

    /// <summary>How long the server may take for an answer, and for each piece of a file.</summary>
    public TimeSpan Patience { get; init; } = UsualPatience;

    /// <summary>The documents of whoever plays now. Once somebody else has signed in, they can't be asked for any more.</summary>
    public IDocuments DocumentsOfPlayer() => new PlayerDocuments(this, Current ?? throw new ServerException(SignedOut));

    /// <summary>An earlier save of the player, which a gift brings back; it can only be read.</summary>
    public IDocuments Backup(int gift) => new EarlierSave(this, credentials, gift);

    public Task<Changes?> Read(long since, CancellationToken end) => Read(credentials, $"documents?since={since}", end);

    /// <summary>The same for letters, answers and gifts alone.</summary>
    public Task<Changes?> ReadPost(long since, CancellationToken end) => Read(credentials, $"documents?since={since}&post=true", end);

    public Task Write(IReadOnlyList<Document> batch, CancellationToken end, long known = 0) => Write(credentials, batch, known, end);

    private Task<Changes?> Read(Credentials player, string documents, CancellationToken end) => InTime(async soon =>
    {
        var (answer, body) = await AskAs(player, new ServerQuestion(HttpMethod.Get, documents) { Largest = LargestDocuments }, soon);
        return answer.Status == HttpStatusCode.NotModified ? null : Understand<Changes>(answer, body);
    }, end);

    private Task Write(Credentials player, IReadOnlyList<Document> batch, long known, CancellationToken end) => TellAs(player, new ServerQuestion(HttpMethod.Post, known > 0 ? $"documents?since={known}" : "documents", batch) { IsLong = batch.Sum(static document => document.Text?.Length ?? 0) > WorthPacking }, end);

    public Task<JsonElement> Call(string name, object arguments, CancellationToken end)
    {
        var player = credentials;
        return InTime(async soon =>
        {
            var (answer, body) = await AskAs(player, new ServerQuestion(HttpMethod.Post, $"functions/{Uri.EscapeDataString(name)}", arguments), soon);
            return Understand<JsonElement>(answer, body);
        }, end);
    }

    public void Dispose()
    {
        closing.Cancel();
        client.Dispose();
    }

    internal async Task<T> AskAsPlayer<T>(ServerQuestion question, CancellationToken end)
    {
        var (answer, body) = await AskAs(credentials, question, end);
        return Understand<T>(answer, body);
    }

    /// <summary>Asks for nothing but that it is done.</summary>
    internal async Task Tell(ServerQuestion question, CancellationToken end)
    {
        var (answer, body) = await AskAs(credentials, question, end);
        Check(answer, body);
    }

    internal async Task<T> Ask<T>(ServerQuestion question, CancellationToken end)
    {
        var (answer, body) = await Ask(question, end);
        return Understand<T>(answer, body);
    }

    /// <summary>Asks without saying who does.</summary>
    internal Task<(ServerAnswer Answer, byte[] Body)> Ask(ServerQuestion question, CancellationToken end) => Ask(question, null, end);

    /// <summary>Asks, and writes what comes to a stream.</summary>
    /// <param name="isFile">It may take as long as it needs, as long as it moves.</param>
    internal async Task<ServerAnswer> Ask(ServerQuestion question, string? token, Stream target, bool isFile, CancellationToken end)
    {
        using var patience = CancellationTokenSource.CreateLinkedTokenSource(end, closing.Token);
        patience.CancelAfter(question.Body is byte[]? Patience * PiecesOfFile : Patience);
        try
        {
            using var message = question.Write(Address.Place, token, unpacks);
            using var answer = await client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, patience.Token);
            unpacks = answer.Headers.TryGetValues("Accept-Encoding", out var forms) && forms.Contains(ServerQuestion.Packing);
            await using var body = await answer.Content.ReadAsStreamAsync(patience.Token);
            var piece = new byte[1 << 16];
            for (var left = question.Largest; await body.ReadAsync(piece, patience.Token) is > 0 and var read;)
            {
                if ((left -= read) < 0) throw new InvalidDataException("Its answer is too large.");
                await target.WriteAsync(piece.AsMemory(0, read), patience.Token);
                if (isFile) patience.CancelAfter(Patience);
            }
            return new ServerAnswer(answer.StatusCode, answer.Headers.ETag?.ToString() ?? "", answer.Content.Headers.ContentLength);
        }
        catch (OperationCanceledException) when (!end.IsCancellationRequested)
        {
            throw TooLate();
        }
        catch (Exception exception) when (exception is HttpRequestException or SocketException or IOException or InvalidDataException or ObjectDisposedException)
        {
            throw OutOfReach((exception.InnerException ?? exception).Message, exception);
        }
    }

    /// <summary>Asks on another thread, for somebody who can do without an answer.</summary>
    internal static Task<T> Try<T>(Func<Task<T>> question, T otherwise) => OpenQuestions.Count(Task.Run(async () =>
    {
        try
        {
            return await question();
        }
        catch (Exception exception) when (exception is ServerException or OperationCanceledException or IOException or InvalidDataException or UnauthorizedAccessException)
        {
            return otherwise;
        }
    }));

    /// <summary>Copies a file to this path; nothing stays of one that is cut short.</summary>
    internal Task<bool> Fetch(ServerQuestion question, string path, bool asPlayer, CancellationToken end) => Try(async () =>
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
            if (!whole) File.Delete(path);
        }
    }, false);

    /// <summary>An answer that isn't in the form agreed on comes from somebody else, such as the sign-in page of a hotel's network.</summary>
    internal T Understand<T>(ServerAnswer answer, byte[] body)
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

    private Task TellAs(Credentials player, ServerQuestion question, CancellationToken end) => InTime(async soon =>
    {
        var (answer, body) = await AskAs(player, question, soon);
        Check(answer, body);
        return true;
    }, end);

    /// <summary>Asks on another thread. It ends in time, with an answer or a <see cref="ServerException"/>, however many questions it takes.</summary>
    private Task<T> InTime<T>(Func<CancellationToken, Task<T>> question, CancellationToken end = default) => OpenQuestions.Count(Task.Run(async () =>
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
    }, end));

    private async Task<(ServerAnswer, byte[])> Ask(ServerQuestion question, string? token, CancellationToken end)
    {
        using var body = new MemoryStream();
        var answer = await Ask(question, token, body, false, end);
        return (answer, body.ToArray());
    }

    private void Check(ServerAnswer answer, byte[] body)
    {
        if (answer.IsGood) return;
        if ((int)answer.Status is < 400 or >= 500) throw OutOfReach($"It answers with {(int)answer.Status}.");
        var reason = body.Length <= LargestReason ? Encoding.UTF8.GetString(body) : "";
        throw new ServerException(reason.Length > 0 && reason.All(char.IsAsciiLetter) ? reason : answer.Status.ToString());
    }

    private ServerException TooLate() => OutOfReach(closing.IsCancellationRequested ? null : "It doesn't answer in time.");

    private ServerException OutOfReach(string? why, Exception? cause = null)
    {
        if (why is not null) tell($"The server {Address.Place} can't be asked. {why}");
        return new ServerException("", cause);
    }

    private sealed class EarlierSave(ServerConnection server, Credentials player, int gift) : IDocuments
    {
        /// <summary>Why there is none, so that the player can be told.</summary>
        public Task<Changes?> Read(long since, CancellationToken end) => server.Read(player, $"documents/backup?gift={gift}", end);

        public Task Write(IReadOnlyList<Document> batch, CancellationToken end, long known = 0) => throw new NotSupportedException();
    }

    private sealed class PlayerDocuments(ServerConnection server, Account account) : IDocuments
    {
        /// <summary>A computer's own account is made anew, with another number, when the server has forgotten it.</summary>
        private Credentials Player => server.credentials is { Account: { } now } player && (now.Id == account.Id || now.Provider == Account.Device && account.Provider == Account.Device) ? player : throw new ServerException(SignedOut);

        public Task<Changes?> Read(long since, CancellationToken end) => server.Read(Player, $"documents?since={since}", end);

        public Task Write(IReadOnlyList<Document> batch, CancellationToken end, long known = 0) => server.Write(Player, batch, known, end);
    }
}
