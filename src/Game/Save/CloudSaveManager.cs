using System.Collections;
using System.Globalization;
using System.Text.Json;
using Gridwise.Platform;
using Gridwise.Platform.Folder;

namespace Gridwise.Save;

/// <summary>The player's save by key: always on this computer, and beside it in a store that several computers can share.</summary>
public sealed class CloudSaveManager : Singleton<CloudSaveManager>
{
    public enum STATUS
    {
        Unititialized = 0,
        Initializing = 1,
        Initializing_NoUser = 2,
        Available = 3,
        initializeError = 4,
        gameServicesInitializing = 5,
        gameServicesInitialized = 6,
        gameServicesError = 7,
        SignedOut = 8,
        SignedOut_Uninitialized = 9,
        Disabled = 10,
        Error = 11,
    }

    private const string FolderKey = "SharedSaveFolder", ComputerKey = "SharedSaveComputer", SeenKey = "SharedSaveSeen";

    private static readonly WorldLocal<State> Shared = new(() => new State());

    private static State Now => Shared.Value;
    private static Preferences Mirror => World.Preferences;

    public static STATUS Status { get => Now.Status; private set => Now.Status = value; }

    /// <summary>The mirror was written since the last full save.</summary>
    public static bool LocalDirty { get => Now.LocalDirty; set => Now.LocalDirty = value; }

    public static string currentPlayerIdentifier => "default.";

    /// <summary>Shares the save through this folder from now on, or with "" through none. False for a folder that can't be written to.</summary>
    public static bool ShareThrough(string folder)
    {
        if (folder.Length > 0 && !CanWriteTo(folder)) return false;
        SharedFolder = folder;
        Initialize(true);
        return true;
    }

    /// <summary>The folder this computer shares its save through, or empty. What is set here holds from the next start on.</summary>
    public static string SharedFolder
    {
        get => Mirror.GetString(FolderKey);
        set
        {
            if (value == SharedFolder) return;
            Mirror.SetString(FolderKey, value);
            // In another folder the name may be somebody else's.
            Mirror.Delete(ComputerKey);
            Mirror.Delete(SeenKey);
        }
    }

    /// <summary>The files that the player's computers share, or null without a shared folder.</summary>
    public static ISharedFiles? SharedFiles => Now.Files;

    /// <summary>What this computer's file is called in the shared folder. Two computers may have the same name, so it is not that alone.</summary>
    public static string ComputerName
    {
        get
        {
            if (!Mirror.Has(ComputerKey)) Mirror.SetString(ComputerKey, $"{Environment.MachineName}{Guid.NewGuid():N}"[..Math.Min(Environment.MachineName.Length + 8, 40)]);
            return Mirror.GetString(ComputerKey);
        }
    }

    /// <summary>Starts the store. Without a shared folder the save lives on this computer alone, and nothing is waited for.</summary>
    public static void Initialize(bool force)
    {
        if (Status != STATUS.Unititialized && !force) return;
        Status = STATUS.SignedOut_Uninitialized;
        (Now.Store, Now.Files) = (new NoKeyValueStore(), null);
        if (SharedFolder is not { Length: > 0 } folder) return;
        try
        {
            var store = new FolderKeyValueStore(folder, ComputerName, ReadSeen());
            if (store.NameIsTaken)
            {
                Mirror.Delete(ComputerKey);
                store = new FolderKeyValueStore(folder, ComputerName, ReadSeen());
            }
            foreach (var (key, value) in OwnValues()) store.Offer(key, value);
            Now.Store = store;
            Now.Files = new FolderFiles(Path.Combine(folder, "issues"));
            Status = STATUS.Available;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or ArgumentException)
        {
            Status = STATUS.Error;
            World.Log.WarnOnce($"The shared save folder can't be reached; the game looks for it again. {exception.Message}");
        }
    }

    public static bool IsInUse() => Status == STATUS.Available;

    /// <summary>Hands the other computers what was written since.</summary>
    public static void Sync()
    {
        if (IsInUse()) Report(Now.Store.Synchronise());
    }

    /// <summary>The same for a game that goes on, and looks for what the others have written.</summary>
    public static IEnumerator Exchange()
    {
        var exchange = Now.Store.Exchange();
        yield return exchange;
        Report(exchange.Result);
    }

    /// <summary>The other computers that have written since they were last read, the latest writer first.</summary>
    public static IReadOnlyList<IOtherComputer> News => Now.Store.News;

    /// <summary>The computer whose news is read when no local value is asked for.</summary>
    public static IOtherComputer? Other { get => Now.Other; set => Now.Other = value; }

    /// <summary>Whether the other computer has written something under any of these names since it was last read.</summary>
    public static bool HasNews(params ReadOnlySpan<string> keyNames)
    {
        foreach (var key in keyNames)
            if (Other?.HasNews(key) == true) return true;
        return false;
    }

    /// <summary>As <see cref="HasNews"/>, and nobody has written it later. So of values that can't be united the last one holds.</summary>
    public static bool IsLatest(string keyName) => HasNews(keyName) && Other!.IsLatest(keyName);

    /// <summary>All that a computer had written is no news any more: it has gone into this one's save, or the player didn't want it.</summary>
    public static void NoteSeen(IOtherComputer computer, bool taken = true) => Now.Store.NoteSeen(computer, taken);

    /// <summary>Remembers for the next start what has been read. Its time is when that is saved too.</summary>
    public static void SaveSeen()
    {
        if (IsInUse()) Mirror.SetString(SeenKey, JsonSerializer.Serialize(Now.Store.ConfirmSeen()));
    }

    public static void Disable() => Status = STATUS.Disabled;

    public static void Enable()
    {
        if (Status == STATUS.Disabled) Status = STATUS.Unititialized;
    }

    public static string makeKey(string keyName) => $"{currentPlayerIdentifier}.{keyName}";

    /// <summary>This computer's value, or else what the <see cref="Other"/> one has. Empty if there is none.</summary>
    public static string GetString(string keyName, bool local) => local ? Mirror.GetString(makeKey(keyName)) : Other?.Get(keyName) ?? "";

    public static int GetInt(string keyName, bool local) => (int)GetLong(keyName, local);

    public static long GetLong(string keyName, bool local) =>
        long.TryParse(GetString(keyName, local), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : 0;

    public static double GetDouble(string keyName, bool local) =>
        double.TryParse(GetString(keyName, local), NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : 0;

    public static bool GetBool(string keyName, bool local) => GetLong(keyName, local) == 1;

    public static List<string> GetList_S(string keyName, bool local) => [.. (Read<List<string?>>(keyName, local) ?? []).OfType<string>()];

    public static List<int> GetList_I(string keyName, bool local) => Read<List<int>>(keyName, local) ?? [];

    public static Dictionary<int, string> GetDictionary_IS(string keyName, bool local) =>
        (Read<Dictionary<int, string?>>(keyName, local) ?? []).Where(static entry => entry.Value is not null).ToDictionary(static entry => entry.Key, static entry => entry.Value!);

    public static void Set(string keyName, string value)
    {
        SetLocal(keyName, value);
        Now.Store.Set(keyName, value);
    }

    public static void Set(string keyName, long value) => Set(keyName, value.ToString(CultureInfo.InvariantCulture));

    public static void Set(string keyName, double value) => Set(keyName, value.ToString("R", CultureInfo.InvariantCulture));

    public static void Set(string keyName, bool value) => Set(keyName, value ? 1L : 0L);

    public static void Set(string keyName, IReadOnlyList<string> values) => Set(keyName, JsonSerializer.Serialize(values));

    public static void Set(string keyName, IReadOnlyList<int> values) => Set(keyName, JsonSerializer.Serialize(values));

    public static void Set(string keyName, Dictionary<int, string> values) => Set(keyName, JsonSerializer.Serialize(values));

    public static void SetLocal(string keyName, string value)
    {
        Mirror.SetString(makeKey(keyName), value);
        LocalDirty = true;
    }

    public static void SetLocal(string keyName, Dictionary<int, string> values) => SetLocal(keyName, JsonSerializer.Serialize(values));

    public static void Remove(string keyName)
    {
        Mirror.Delete(makeKey(keyName));
        Now.Store.Remove(keyName);
        LocalDirty = true;
    }

    private static bool CanWriteTo(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            var trial = Path.Combine(folder, Path.GetRandomFileName());
            File.WriteAllText(trial, "");
            File.Delete(trial);
            return Path.IsPathFullyQualified(folder);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or ArgumentException or NotSupportedException)
        {
            World.Log.Warn($"The folder {folder} can't be shared: {exception.Message}");
            return false;
        }
    }

    private static void Report(bool reached)
    {
        if (reached == Now.Reached) return;
        Now.Reached = reached;
        if (reached) World.Log.Info("The shared save is written again.");
        else World.Log.Warn("The shared save could not be written; it is tried again with the next save.");
    }

    private static IEnumerable<(string Key, string Value)> OwnValues()
    {
        var prefix = makeKey("");
        return Mirror.Keys.Where(key => key.StartsWith(prefix, StringComparison.Ordinal)).Select(key => (key[prefix.Length..], Mirror.GetString(key)));
    }

    private static Dictionary<string, long> ReadSeen()
    {
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, long>>(Mirror.GetString(SeenKey, "{}")) ?? [];
        }
        catch (JsonException)
        {
            return [];
        }
    }

    private static T? Read<T>(string keyName, bool local) where T : class
    {
        var text = GetString(keyName, local);
        if (text.Length == 0) return null;
        try
        {
            return JsonSerializer.Deserialize<T>(text);
        }
        catch (JsonException exception)
        {
            World.Log.Error($"The saved value {keyName} can't be read and counts as missing", exception);
            Mirror.SetString(makeKey(keyName) + ".unreadable", text);
            return null;
        }
    }

    private sealed class State
    {
        public IKeyValueStore Store = new NoKeyValueStore();
        public IOtherComputer? Other;
        public ISharedFiles? Files;
        public STATUS Status;
        public bool LocalDirty, Reached = true;
    }
}
