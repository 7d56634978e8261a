using System.Text.Json;
using Gridwise.Platform;
using Gridwise.Platform.Folder;
using Gridwise.Platform.Server;

namespace Gridwise.Player.PlayerServices;

/// <summary>Polls the publisher's lists while the game is open. They come from a server or a folder.</summary>
public sealed partial class Firebase_Database : Component
{
    /// <summary>Raised when this computer is no longer a tester's. Everything that is still being tested has to be removed.</summary>
    public static readonly WorldEvent NoLongerTester = new();

    private const string FolderKey = "PublisherFolder";

    private const float LookAgain = 5;

    /// <summary>While the game is idle, only one check in so many is made.</summary>
    private const int Asleep = 6;

    public const string Testers = "notices/testers";

    private static readonly LiveComponent<Firebase_Database> Live = new();
    private static readonly WorldLocal<bool> Debug = new();

    private readonly Dictionary<string, IReadOnlyDictionary<string, string>> latest = [];
    private readonly Dictionary<string, Action<IReadOnlyDictionary<string, string>>> listeners = [];
    private Task looking = Task.CompletedTask;
    private bool listed;
    private int looks;

    public static Firebase_Database? Instance => Live.Value;

    /// <summary>The folder that new content comes from: the player's choice, or else one beside the saves.</summary>
    public static string Folder
    {
        get => World.Preferences.GetString(FolderKey) is { Length: > 0 } chosen ? chosen : Path.Combine(World.Options.DataFolder, "feed");
        set => World.Preferences.SetString(FolderKey, value);
    }

    /// <summary>Whether the game was started by a developer.</summary>
    public static bool Debugging
    {
        get => Debug.Value;
        set => Debug.Value = value;
    }

    /// <summary>Whether this computer gets content that is still being tested, such as letters for testers: for developers,
    /// and if the publisher lists this computer or its account.</summary>
    public static bool TestDevice => Debugging || Instance is { listed: true };

    /// <summary>Whether an entry with this "published" value is for this computer: 0 for nobody, 1 for testers, anything else for everybody.</summary>
    public static bool IsFor(int published) => published != 0 && (published != 1 || TestDevice);

    /// <summary>Warns of a "published" value that reaches everybody, but was probably meant for testers, who have a 3 in notices only.</summary>
    public static string FindFault(int published) =>
        published is >= 0 and <= 2 ? "" : $"With \"Published\":{published}, everybody gets it. Write 1 for testers.";

    public IPublisher Publisher { get; private set; } = null!;

    /// <summary>The names of all lists that have a listener.</summary>
    internal IReadOnlyCollection<string> Lists => listeners.Keys;

    /// <summary>Calls back with all documents of a list by name: soon, and again whenever one has changed. Each list has a single listener.</summary>
    public void Listen(string list, Action<IReadOnlyDictionary<string, string>> changed)
    {
        listeners[list] = changed;
        // The publisher only reports changes, so pass on what is known already.
        if (latest.TryGetValue(list, out var known))
            Tell(list, changed, known);
        StartTimer(Poll, 0, LookAgain);
    }

    private void StopListening(string list) => listeners.Remove(list);

    /// <summary>Watches the publisher's list of testers. Call this before listening to lists that depend on it.</summary>
    public void ListenForTestDevice() => Listen(Testers, TestDeviceChanged);

    protected override void OnCreated()
    {
        Live.Value = this;
        // A folder chosen by the player takes precedence over the server.
        Publisher =
            Firebase_App.Server is { } server && World.Preferences.GetString(FolderKey).Length == 0
                ? new ServerPublisher(server)
                : new FolderPublisher(Folder, World.Log.WarnOnce);
        if (Firebase_Auth.Instance is { } accounts)
            accounts.handler_SignedIn += _ => TestDeviceChanged(latest.GetValueOrDefault(Testers) ?? new Dictionary<string, string>());
        ListenForTournaments();
        Listen(CONFIGPU.HostedList, CONFIGPU.TakeHosted);
    }

    private void Poll()
    {
        if (looks++ % Asleep != 0 && World.Sleeps)
            return;
        // A server is only asked once the start is over, so as not to slow it down.
        if (Firebase_AutoSetup.HasLists && looking.IsCompleted && (Publisher is not ServerPublisher || PlayerActivity.Current.IsPlaying))
            looking = ReadLists([.. listeners.Keys]).Unattended();
    }

    private async Task ReadLists(IReadOnlyList<string> lists)
    {
        foreach (var (list, documents) in await Publisher.News(lists, World.Outside))
        {
            latest[list] = documents;
            TellOfForeignLetters(list, documents);
            // The listener may have been removed meanwhile.
            if (listeners.TryGetValue(list, out var changed))
                Tell(list, changed, documents);
            // Handle each list in a frame of its own.
            await Task.Yield();
        }
    }

    /// <summary>Warns of documents that aren't saved as UTF-8. They are still used, with boxes in place of the invalid characters.</summary>
    public static void TellOfForeignLetters(string list, IReadOnlyDictionary<string, string> documents)
    {
        foreach (var (name, text) in documents)
            if (text.Contains('\uFFFD', StringComparison.Ordinal))
                World.Log.WarnOnce($"{list}/{name} isn't saved as UTF-8: some of its letters can't be read.");
    }

    private static void Tell(string list, Action<IReadOnlyDictionary<string, string>> changed, IReadOnlyDictionary<string, string> documents) =>
        World.Guard($"Reading the publisher's list {list}", () => changed(documents));

    private void TestDeviceChanged(IReadOnlyDictionary<string, string> documents)
    {
        var before = TestDevice;
        listed = documents.Any(static document =>
            ReadTester(document.Key, document.Value) is { } id && (id == CloudSaveManager.ComputerName || id == Firebase_Auth.Instance?.User?.Id)
        );
        if (TestDevice == before)
            return;
        World.Log.Info(TestDevice ? "This computer is a tester's now." : "This computer is no tester's any more.");
        if (!TestDevice)
            NoLongerTester.Raise();
        // Notify all listeners again, as different entries are now for this computer.
        foreach (var (list, known) in latest.ToList())
            if (list != Testers && listeners.TryGetValue(list, out var changed))
                Tell(list, changed, known);
    }

    /// <summary>Parses the computer or account id in an entry of the testers' list. Invalid entries are logged.</summary>
    public static string? ReadTester(string name, string text)
    {
        try
        {
            if (JsonSerializer.Deserialize<Dictionary<string, string>>(text)?.GetValueOrDefault("deviceID") is { } id)
                return id;
            World.Log.WarnOnce($"The entry {Testers}/{name} names no tester: it needs a deviceID.");
            return null;
        }
        catch (JsonException exception)
        {
            World.Log.WarnOnce($"The entry {Testers}/{name} names no tester. {HandwrittenJson.Describe(exception)}");
            return null;
        }
    }
}
