using System.Net;

namespace Gridwise.Platform.Server;

/// <summary>The publisher's lists and files, from the server. The lists are requested at most once a minute, however often this is called.</summary>
public sealed class ServerPublisher(ServerConnection server) : IPublisher
{
    private const long LargestLists = 16 << 20;
    private const long LargestFile = 64 << 20;

    private static readonly Dictionary<string, string> Empty = [];

    private readonly SemaphoreSlim turn = new(1);
    private readonly Dictionary<string, Dictionary<string, string>> told = [];
    private Dictionary<string, Dictionary<string, string>> lists = [];
    private string tag = "";
    private long asked;

    /// <summary>How old the lists may be before they are requested again.</summary>
    public TimeSpan Interval { get; init; } = TimeSpan.FromMinutes(1);

    public bool HasAnswered { get; private set; }

    public Task<IReadOnlyDictionary<string, string>?> News(string list, CancellationToken end) =>
        ServerConnection.Try<IReadOnlyDictionary<string, string>?>(
            async () =>
            {
                await turn.WaitAsync(end);
                try
                {
                    if (asked == 0 || TimeProvider.System.GetElapsedTime(asked) >= Interval)
                        await Ask(end);
                    var documents = lists.GetValueOrDefault(list, Empty);
                    if (told.GetValueOrDefault(list, Empty).SequenceEqual(documents))
                        return null;
                    return told[list] = documents;
                }
                finally
                {
                    turn.Release();
                }
            },
            null
        );

    public Task<string> StateOf(string file, CancellationToken end) =>
        ServerConnection.Try(
            async () =>
            {
                var (answer, _) = await server.Ask(new ServerRequest(HttpMethod.Head, AddressOf(file)), end);
                return answer.IsGood ? $"{answer.Length} {answer.Tag}" : "";
            },
            ""
        );

    public Task<bool> Fetch(string file, string path, CancellationToken end) =>
        server.Fetch(new ServerRequest(HttpMethod.Get, AddressOf(file)) { Largest = LargestFile }, path, false, end);

    private static string AddressOf(string file) => "files/" + string.Join('/', file.Split('/', '\\').Select(Uri.EscapeDataString));

    /// <summary>Requests the lists. If there is no valid answer, the known ones stay.</summary>
    private async Task Ask(CancellationToken end)
    {
        asked = TimeProvider.System.GetTimestamp();
        HasAnswered = false;
        try
        {
            var (answer, body) = await server.Ask(
                new ServerRequest(HttpMethod.Get, "lists") { Largest = LargestLists, KnownTag = tag.Length > 0 ? tag : null },
                end
            );
            if (answer.Status != HttpStatusCode.NotModified)
                (lists, tag) = (server.Parse<Dictionary<string, Dictionary<string, string>>>(answer, body), answer.Tag);
            HasAnswered = true;
        }
        catch (ServerException)
        {
            // The connection has already logged the reason.
        }
    }
}
