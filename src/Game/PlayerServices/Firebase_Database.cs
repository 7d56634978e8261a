using Gridwise.Platform;
using Gridwise.Platform.Folder;

namespace Gridwise.PlayerServices;

/// <summary>Follows the publisher's lists while the game is open. Here the publisher is a folder.</summary>
public sealed class Firebase_Database : Component
{
    private const string FolderKey = "PublisherFolder";

    private const float LookAgain = 5;

    private static readonly LiveComponent<Firebase_Database> Live = new();

    private readonly Dictionary<string, Action<IReadOnlyDictionary<string, string>>> listeners = [];
    private Task looking = Task.CompletedTask;

    public static Firebase_Database? Instance => Live.Value;

    /// <summary>The folder that new content comes from. Unless the player names another, it lies beside the saves.</summary>
    public static string Folder
    {
        get => World.Preferences.GetString(FolderKey) is { Length: > 0 } chosen ? chosen : Path.Combine(World.Options.DataFolder, "feed");
        set => World.Preferences.SetString(FolderKey, value);
    }

    public IPublisher Publisher { get; private set; } = null!;

    /// <summary>Calls back with all documents of a list by name: soon, and whenever one has changed. A list has one listener.</summary>
    public void Listen(string list, Action<IReadOnlyDictionary<string, string>> changed)
    {
        listeners[list] = changed;
        StartTimer(Look, 0, LookAgain);
    }

    protected override void OnCreated()
    {
        Live.Value = this;
        Publisher = new FolderPublisher(Folder);
    }

    private void Look()
    {
        if (looking.IsCompleted) looking = LookInto([.. listeners]);
    }

    private async Task LookInto(List<KeyValuePair<string, Action<IReadOnlyDictionary<string, string>>>> lists)
    {
        foreach (var (list, changed) in lists)
            if (await Publisher.News(list, World.Outside) is { } documents) World.Guard($"Reading the publisher's list {list}", () => changed(documents));
    }
}
