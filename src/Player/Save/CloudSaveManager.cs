using System.Text.Json;
using Gridwise.Platform;
using Gridwise.Platform.Folder;

namespace Gridwise.Player.Save;

/// <summary>The player's save by key: always on this computer, and beside it in a store that several computers can share.</summary>
public sealed partial class CloudSaveManager : Singleton<CloudSaveManager>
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

    private const string FolderKey = "SharedSaveFolder", ComputerKey = "SharedSaveComputer", BooksKey = "SharedSaveSeen", LeftKey = "LeftSave", BesideKey = "BesideSave", PlaceBesideKey = "PlaceBesideSave";

    /// <summary>Which save the shared folder belongs to, and the last one that could be reached.</summary>
    private const string FolderSaveKey = "SharedSaveOwner", ReachedFolderKey = "SharedSaveReached";

    private static readonly TimeSpan Farewell = TimeSpan.FromSeconds(2);

    /// <summary>The game goes on with the save of this name from the next start on. Listeners that keep something beside the old save have to move it.</summary>
    public static readonly WorldEvent<string> MovedTo = new();

    private static readonly WorldLocal<State> Shared = new(() => new State());

    private static State Now => Shared.Value;
    private static Preferences Mirror => World.Preferences;

    public static STATUS Status { get => Now.Status; private set => Now.Status = value; }

    /// <summary>The mirror was written since the last full save.</summary>
    public static bool LocalDirty { get => Now.LocalDirty; set => Now.LocalDirty = value; }

    /// <summary>The name of the open save, with which all its keys begin. Setting it only counts from the next start on, so that the closing game still writes into its own save.</summary>
    public static string currentPlayerIdentifier
    {
        get => Now.Player ??= Owners.Open;
        set => Owners.Open = value;
    }

    /// <summary>Where the open save lies: under its own name, or in a place beside it if a later version of the game has written the save. That version finds its save unchanged when it comes back, and takes in what was played beside it.</summary>
    private static string Place => Now.Place ??= PlacesOf(currentPlayerIdentifier).First(static place => !IsLater(place));

    /// <summary>The player's save was written by a later version of the game, and he begins anew beside it.</summary>
    public static bool BeginsBesideLater => Now.BeginsBeside;

    /// <summary>Which of the saves on this computer is whose.</summary>
    public static SaveOwners Owners => new(Mirror, Firebase_Auth.CanSignIn);

    /// <summary>Shares the save through this folder from now on, or with "" through none. False for a folder that can't be written to.</summary>
    public static async Task<bool> ShareThrough(string folder)
    {
        var log = World.Log;
        if (folder.Length > 0 && !await new Errands().Do(() => CanWriteTo(folder, log), false, World.Outside)) return false;
        // Save first: Initialize reads all values again, and they have to hold what was played until now.
        GameSaveManager.instance?.performSaveSettings();
        SharedFolder = folder;
        Mirror.SetString(FolderSaveKey, currentPlayerIdentifier);
        Initialize(true);
        return true;
    }

    /// <summary>The folder this computer shares its own save through, or empty, also once that save has moved into an account. What is set here holds from the next start on.</summary>
    public static string SharedFolder
    {
        get => Mirror.GetString(FolderSaveKey, SaveOwners.First) == (Firebase_Auth.Player is null ? currentPlayerIdentifier : Owners.OfComputer) ? Mirror.GetString(FolderKey) : "";
        set
        {
            // The same folder named at each start still belongs to the save that it was chosen for.
            if (value == Mirror.GetString(FolderKey)) return;
            Mirror.SetString(FolderKey, value);
            Mirror.SetString(FolderSaveKey, Owners.OfComputer);
        }
    }

    /// <summary>Where the player's computers meet now: the account of whoever has signed in, or the folder while nobody has; empty for nowhere.</summary>
    public static string SharedPlace => Firebase_FireStoreV2.IsLoadingEnabled ? Firebase_FireStoreV2.Player!.Id : Firebase_Auth.Player is null ? SharedFolder : "";

    /// <summary>The files that the player's computers share, or null when they can't be had.</summary>
    public static ISharedFiles? SharedFiles => !IsInUse() ? null : Firebase_FireStoreV2.IsLoadingEnabled ? Firebase_Storage.Issues : Now.Files;

    /// <summary>The open save is the player's own, and is shared where it should be.</summary>
    public static bool FollowsPlayer => Status == STATUS.Unititialized || Now.Follows == ToFollow && !IsOfAnother;

    /// <summary>The open save isn't that of whoever has signed in.</summary>
    public static bool IsOfAnother => currentPlayerIdentifier != Owners.Of(Firebase_Auth.Player);

    /// <summary>Tells this computer from the player's others for as long as its data folder lasts. A copy of that gets another.</summary>
    public static string ComputerName => Now.Values.Name;

    /// <summary>The first exchange with the other computers. The start needn't wait for it: what it finds is taken in during play.</summary>
    public static Task<bool> FirstAnswer => Now.FirstAnswer;

    /// <summary>Opens the player's values, and asks the other computers for theirs.</summary>
    public static void Initialize(bool force)
    {
        if (Status != STATUS.Unititialized && !force) return;
        var isFirst = Status == STATUS.Unititialized;
        if (isFirst) DropLeft();
        var (account, player) = (Firebase_FireStoreV2.Open(), Firebase_Auth.Player);
        if (Status == STATUS.Unititialized) (currentPlayerIdentifier, Now.Player, Now.Place) = (Owners.Of(player), null, null);
        if (player is not null) Owners.Enter(player);
        (Now.Follows, Now.HasSaidFarewell) = (ToFollow, false);
        Status = !Settings.Save_Cloud.Value || !Settings.Service_Cloud.Value ? STATUS.Disabled
            : SharedPlace.Length == 0 ? STATUS.SignedOut_Uninitialized : STATUS.Initializing;
        var meets = Status == STATUS.Initializing;
        var inAccount = Firebase_FireStoreV2.IsLoadingEnabled;
        Now.Files = meets && !inAccount ? new FolderFiles(Path.Combine(SharedFolder, "issues")) : null;
        IKeyValueStore? store = !meets ? null : inAccount ? account : new FolderKeyValueStore(SharedFolder, Mirror.GetString(ReachedFolderKey) != SharedFolder);
        Now.Values = Open(Place, store);
        Now.Copy = Status == STATUS.Disabled || inAccount || account is null || !LeavesCopy ? null : new SafetyCopy(account, Now.Values);
        if (Status != STATUS.Disabled && isFirst && Mirror.IsOlder) Now.Values.GoOnAsCopy();
        if (isFirst) (Now.BeginsBeside, Now.Meanwhile) = (Place != currentPlayerIdentifier && !OwnValues(Place).Any(), [.. PlacesOf(Place).Skip(1).TakeWhile(static place => OwnValues(place).Any())]);
        Now.Values.Complete(ReadBeside().Concat(Now.Meanwhile.Select(static place => Open(place, null).AtRest())));
        Now.Name = ComputerName;
        Now.FirstAnswer = Now.Values.Exchange(Task.CompletedTask, World.Outside);
    }

    /// <summary>The save is shared, and as far as is known the place can be reached.</summary>
    public static bool IsInUse() => Status is STATUS.Initializing or STATUS.Available;

    /// <summary>Hands on what was saved. Only a game that closes waits for that, and for two seconds at most.</summary>
    public static void Sync()
    {
        if (Now.HasSaidFarewell || !IsShared && Now.Copy is null) return;
        Mirror.Finish();
        var copying = LeaveCopy(Task.CompletedTask);
        var sending = IsShared ? Now.Values.Send(World.Outside) : Task.FromResult(true);
        var inTime = Task.WaitAll([sending, copying], Farewell);
        if (IsShared) Report(inTime && sending.Result);
    }

    /// <summary>Hands on what was saved before the player signs out. Closing the game doesn't wait for it again.</summary>
    public static Task SayFarewell()
    {
        GameSaveManager.instance?.performSaveSettings();
        Now.HasSaidFarewell = true;
        return Task.WhenAll(Exchange(), LeaveCopy());
    }

    /// <summary>Hands on what was saved, and reads what the others have written, for a game that goes on.</summary>
    /// <returns>False when somebody couldn't be reached.</returns>
    public static async Task<bool> Exchange()
    {
        if (!IsShared) return true;
        var values = Now.Values;
        var reached = await values.Exchange(Task.Run(Mirror.Finish), World.Outside);
        // The player may have signed in or out meanwhile.
        if (values != Now.Values) return true;
        Report(reached);
        if (Now.Name != ComputerName) Firebase_Auth.Instance?.BecomeNewDevice();
        Now.Name = ComputerName;
        return reached;
    }

    /// <summary>Leaves a copy of the save in the account that only has that.</summary>
    public static Task<bool> LeaveCopy() => LeaveCopy(Task.Run(Mirror.Finish));

    public static Task<bool> RemoveCopy() => Now.Copy?.Remove(World.Outside) ?? Task.FromResult(false);

    /// <summary>Finds the save in the account that this computer could go on with: the latest of another computer, or else its own safety copy. Null when the server can't be reached.</summary>
    public static async Task<IReadOnlyList<IOtherComputer>?> FindCopy()
    {
        // Leave out saves of a later version, which this one can't read.
        return await LookInto(Firebase_FireStoreV2.Visit(new SaveForm(World.Current.Log.WarnOnce) { NeedsAll = true })) is { } look ? [.. look.News.Where(GameSaveManager.CanRead).OrderBy(static save => save.Name == ComputerName).Take(1)] : null;
    }

    /// <summary>Reads what lies in a place, and writes nothing there. Null when it can't be read.</summary>
    internal static async Task<SharedValues?> LookInto(IKeyValueStore? place)
    {
        var look = new SharedValues("", [], new Dictionary<string, long>(), place);
        return await look.Exchange(Task.CompletedTask, World.Outside) ? look : null;
    }

    /// <summary>Replaces the open save with another one from the next start on. Until then the closing game still writes into the old one.</summary>
    /// <param name="replaced">The computers whose saves are given up for it. They go on with it too, and nothing that they hold comes back.</param>
    /// <param name="records">What the save is to remember of it.</param>
    /// <param name="beside">Other computers' values that the save lacks, and takes in first.</param>
    internal static void GoOnWith(IOtherComputer save, IEnumerable<string> replaced, IReadOnlyList<string>? records, IReadOnlyList<ComputerValues> beside)
    {
        var next = SharedValues.GoOnWith(save, replaced);
        if (records is not null) next.Set(SaveKeys.Actions, JsonSerializer.Serialize(records));
        var (left, books) = (currentPlayerIdentifier, JsonSerializer.Serialize(next.Keep()));
        // If the open save lies beside one of a later version, only the former is replaced.
        var before = PlacesOf(left).TakeWhile(static place => place != Place).LastOrDefault();
        var into = before is null ? Owners.Renew(left) : $"beside.{Guid.NewGuid():N}";
        foreach (var (key, value) in next.Kept!.Values)
            if (value.Value is not null && !SharedValues.IsBook(key)) Mirror.SetString($"{into}.{key}", value.Value);
        Mirror.SetString(Of(into, BooksKey), books);
        Mirror.SetString(Of(into, ComputerKey), next.Name);
        if (beside.Count > 0) Mirror.SetString(Of(into, BesideKey), JsonSerializer.Serialize(beside));
        Mirror.SetString(LeftKey, Place);
        if (before is not null)
        {
            Mirror.SetString(Of(before, PlaceBesideKey), into);
            return;
        }
        MovedTo.Tell(into);
        if (Mirror.GetString(FolderSaveKey, SaveOwners.First) == left) Mirror.SetString(FolderSaveKey, into);
        currentPlayerIdentifier = into;
    }

    /// <summary>Another save has taken the place of the one that was played until the last start.</summary>
    public static bool HasChangedSave => Now.HasChangedSave;

    /// <summary>The other computers that have written since they were last read, the latest writer first.</summary>
    public static IReadOnlyList<IOtherComputer> News => Now.Values.News;

    /// <summary>The computer whose news is read when no local value is asked for.</summary>
    public static IOtherComputer? Other => Now.Other;

    /// <summary>Reads something with another computer as <see cref="Other"/>.</summary>
    public static T ReadFrom<T>(IOtherComputer computer, Func<T> read)
    {
        Now.Other = computer;
        try
        {
            return read();
        }
        finally
        {
            Now.Other = null;
        }
    }

    /// <summary>Whether the other computer has written something under any of these names since it was last read.</summary>
    public static bool HasNews(params ReadOnlySpan<string> keyNames)
    {
        foreach (var key in keyNames)
            if (Other?.HasNews(key) == true) return true;
        return false;
    }

    /// <summary>As <see cref="HasNews"/>, and nobody has written it later. So of values that can't be united the last one holds.</summary>
    public static bool IsLatest(string keyName) => HasNews(keyName) && Other!.IsLatest(keyName);

    /// <summary>Notes that a computer's values were read.</summary>
    /// <param name="taken">They are in this computer's save now. Otherwise the player didn't want them.</param>
    public static void NoteSeen(IOtherComputer computer, bool taken = true) => Now.Values.NoteSeen(computer, taken);

    /// <summary>This computer's values, with what it knows of the others.</summary>
    public static SharedValues Values => Now.Values;

    /// <summary>Saves when each value was written, and what was read of the others. Call it last, when all other values are written.</summary>
    public static void SaveBooks()
    {
        if (Status == STATUS.Unititialized) return;
        Mirror.SetString(OfThisSave(BooksKey), JsonSerializer.Serialize(Now.Values.Keep()));
        Mirror.SetString(OfThisSave(ComputerKey), ComputerName);
        if (!Now.Values.IsComplete) return;
        Mirror.Delete(OfThisSave(BesideKey));
        foreach (var place in Now.Meanwhile) Drop(place);
        Now.Meanwhile = [];
    }

    private static (string, string?, bool) ToFollow => (SharedPlace, Firebase_FireStoreV2.Account?.Id, LeavesCopy);

    /// <summary>Whether to leave a safety copy. A game that belongs to a player's account never goes into the computer's own, where others could find it.</summary>
    private static bool LeavesCopy => Firebase_Auth.Player is not null || Firebase_FireStoreV2.KeepsCopy && !Owners.OpenIsOfAccount;

    private static Task<bool> LeaveCopy(Task saved) => Now.Copy is { } copy && Now.Values.Kept is { } kept ? copy.Leave(kept, saved, World.Outside) : Task.FromResult(true);

    private static bool IsShared => IsInUse() || Status == STATUS.Error;

    /// <summary>Each save has books of its own, for its values were written at other times, and the name under which others know it.</summary>
    private static string OfThisSave(string key) => Of(Place, key);

    private static string Of(string save, string key) => save == SaveOwners.First ? key : $"{key}.{save}";

    /// <summary>Deletes the save that another has replaced: by now that one is on the disk.</summary>
    private static void DropLeft()
    {
        if (Mirror.GetString(LeftKey) is not { Length: > 0 } left) return;
        Drop(left);
        Mirror.Delete(LeftKey);
        Now.HasChangedSave = true;
    }

    private static void Drop(string save)
    {
        foreach (var key in Mirror.Keys.Where(key => key.StartsWith(save + ".", StringComparison.Ordinal)).Concat([Of(save, BooksKey), Of(save, ComputerKey), Of(save, BesideKey)]).ToList()) Mirror.Delete(key);
    }

    /// <summary>A save, and the places beside it. Each is used when a later version has written the one before.</summary>
    private static IEnumerable<string> PlacesOf(string save)
    {
        for (; ; save = Mirror.GetString(Of(save, PlaceBesideKey), $"beside.{save}")) yield return save;
    }

    private static bool IsLater(string save) => Mirror.GetInt($"{save}.{SaveKeys.Version}") > GameSaveManager.SaveSettingsVersion;

    private static SharedValues Open(string save, IKeyValueStore? store)
    {
        // All saves here used to share the computer's name. Those that meet need different ones, so only the open save keeps it.
        var name = Mirror.GetString(Of(save, ComputerKey), save == currentPlayerIdentifier ? Mirror.GetString(ComputerKey) : "");
        return new(string.Concat(name.Where(char.IsLetterOrDigit)), OwnValues(save), ReadBooks(save), store);
    }

    private static bool CanWriteTo(string folder, Log log)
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
            log.Warn($"The folder {folder} can't be shared: {exception.Message}");
            return false;
        }
    }

    private static void Report(bool reached)
    {
        if (reached != IsInUse() && reached) World.Log.Info("The shared save is written again.");
        else if (reached != IsInUse() && !Firebase_FireStoreV2.IsFull) World.Log.Warn("The shared save can't be reached; the game tries again and again.");
        if (Firebase_FireStoreV2.IsFull && !Now.IsFull)
        {
            World.Log.Warn("The player's account is full: what is played here stays on this computer.");
            Analytics.Record_QuotaViolation();
        }
        Now.IsFull = Firebase_FireStoreV2.IsFull;
        Status = reached ? STATUS.Available : STATUS.Error;
        if (reached && SharedPlace == SharedFolder) Mirror.SetString(ReachedFolderKey, SharedFolder);
    }

    /// <summary>The names of all that the open save holds.</summary>
    public static IEnumerable<string> AllKeys => OwnValues(Place).Select(static value => value.Key);

    private static IEnumerable<KeyValuePair<string, string>> OwnValues(string save)
    {
        var prefix = save + ".";
        return Mirror.Keys.Where(key => key.StartsWith(prefix, StringComparison.Ordinal)).Select(key => KeyValuePair.Create(key[prefix.Length..], Mirror.GetString(key)));
    }

    private static Dictionary<string, long> ReadBooks(string save)
    {
        try
        {
            // Earlier versions called a computer by its file.
            return (JsonSerializer.Deserialize<Dictionary<string, long>>(Mirror.GetString(Of(save, BooksKey), "{}")) ?? []).GroupBy(static entry => entry.Key.Replace(".save.json", "", StringComparison.Ordinal))
                // After a return to an earlier version both names are there, and the later time holds.
                .ToDictionary(static entries => entries.Key, static entries => entries.Max(static entry => entry.Value));
        }
        catch (JsonException)
        {
            return [];
        }
    }

    private static IReadOnlyList<ComputerValues> ReadBeside() => Mirror.GetString(OfThisSave(BesideKey)) is { Length: > 0 } text ? JsonSerializer.Deserialize<List<ComputerValues>>(text)! : [];

    private sealed class State
    {
        public SharedValues Values = new("", [], new Dictionary<string, long>(), null);
        public Task<bool> FirstAnswer = Task.FromResult(false);
        public IOtherComputer? Other;
        public ISharedFiles? Files;
        public SafetyCopy? Copy;
        public (string, string?, bool) Follows;
        public string Name = "";
        public string? Player, Place;
        public STATUS Status;
        public bool LocalDirty, HasChangedSave, BeginsBeside, IsFull;
        public IReadOnlyList<string> Meanwhile = [];
        public bool HasSaidFarewell;
    }
}
