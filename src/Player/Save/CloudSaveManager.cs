using System.Text.Json;
using Gridwise.Platform;
using Gridwise.Platform.Folder;

namespace Gridwise.Player.Save;

/// <summary>Stores the player's save as keys and values: always on this computer, and in a place that several computers can share.</summary>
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

    private const string FolderKey = "SharedSaveFolder";
    private const string ComputerKey = "SharedSaveComputer";
    private const string BooksKey = "SharedSaveSeen";
    private const string LeftKey = "LeftSave";
    private const string BesideKey = "BesideSave";
    private const string PlaceBesideKey = "PlaceBesideSave";

    /// <summary>The save that the shared folder belongs to, and the last folder that could be reached.</summary>
    private const string FolderSaveKey = "SharedSaveOwner";
    private const string ReachedFolderKey = "SharedSaveReached";

    /// <summary>Exists if the player has chosen the folder for an account's save, because nobody could sign in.</summary>
    private const string FolderOfAccountKey = "SharedSaveOfAccount";

    /// <summary>The player who was told that the server has ended the session.</summary>
    private const string SignedOutKey = "ToldSignedOut";

    private static readonly TimeSpan CloseTimeout = TimeSpan.FromSeconds(2);

    /// <summary>The save gets this new name at the next start. Listeners that store something beside the old save have to move it.</summary>
    public static readonly WorldEvent<string> MovedTo = new();

    private static readonly WorldLocal<State> Shared = new(() => new State());

    private static State Now => Shared.Value;
    private static Preferences Mirror => World.Preferences;

    public static STATUS Status
    {
        get => Now.Status;
        private set => Now.Status = value;
    }

    /// <summary>Whether values were written here since the last complete save.</summary>
    public static bool LocalDirty
    {
        get => Now.LocalDirty;
        set => Now.LocalDirty = value;
    }

    /// <summary>The name of the open save, which is the prefix of all its keys.
    /// A new value applies from the next start on, so that the closing game still writes into its own save.</summary>
    public static string currentPlayerIdentifier
    {
        get => Now.Player ??= Owners.Open;
        set => Owners.Open = value;
    }

    /// <summary>The prefix under which the open save is stored. Usually that is its name.
    /// If a later version of the game has written that save, this version starts a separate one beside it; the later version then finds its own unchanged,
    /// and merges the other.</summary>
    private static string Place => Now.Place ??= PlacesOf(currentPlayerIdentifier).First(static place => !IsLater(place));

    /// <summary>Whether the player's save was written by a later version of the game, so that this version starts a new one beside it.</summary>
    public static bool BeginsBesideLater => Now.BeginsBeside;

    /// <summary>Which save on this computer belongs to which account.</summary>
    public static SaveOwners Owners => new(Mirror, Firebase_Auth.CanSignIn);

    /// <summary>Shares the save through this folder from now on, or through none if it is empty. False if the folder isn't writable.</summary>
    public static async Task<bool> ShareThrough(string folder)
    {
        var log = World.Log;
        if (folder.Length > 0 && !await new BlockingCalls().Run(() => CanWriteTo(folder, log), false, World.Outside))
            return false;
        // Save first: Initialize reads all values again, and they have to include the latest progress.
        GameSaveManager.instance?.performSaveSettings();
        SharedFolder = folder;
        Mirror.SetString(FolderSaveKey, currentPlayerIdentifier);
        if (Owners.IsFree(currentPlayerIdentifier))
            Mirror.Delete(FolderOfAccountKey);
        else
            Mirror.SetInt(FolderOfAccountKey, 1);
        Initialize(true);
        return true;
    }

    /// <summary>The folder through which this computer shares its own save, or empty; also empty if that save has moved to an account.
    /// A new value applies from the next start on.</summary>
    public static string SharedFolder
    {
        get
        {
            var save = Firebase_Auth.Player is null ? currentPlayerIdentifier : Owners.OfComputer;
            // An account's save stays out of the folder even while nobody can sign in: another player's could come from there, too.
            return Mirror.GetString(FolderSaveKey, SaveOwners.First) == save && (Owners.IsFree(save) || Mirror.Has(FolderOfAccountKey))
                ? Mirror.GetString(FolderKey)
                : "";
        }
        set
        {
            // If the same folder is set at each start, it still belongs to the save that it was chosen for.
            if (value == Mirror.GetString(FolderKey))
                return;
            Mirror.SetString(FolderKey, value);
            Mirror.SetString(FolderSaveKey, Owners.OfComputer);
            Mirror.Delete(FolderOfAccountKey);
        }
    }

    /// <summary>Where the player's computers share the save: the account if somebody is signed in, otherwise the folder; empty for nowhere.</summary>
    public static string SharedPlace =>
        Firebase_FireStoreV2.IsLoadingEnabled ? Firebase_FireStoreV2.Player!.Id
        : Firebase_Auth.Player is null ? SharedFolder
        : "";

    /// <summary>The files that the player's computers share, or null if they aren't available.</summary>
    public static ISharedFiles? SharedFiles =>
        !IsInUse() ? null
        : Firebase_FireStoreV2.IsLoadingEnabled ? Firebase_Storage.Issues
        : Now.Files;

    /// <summary>Whether the right save is open, and is shared in the right place.</summary>
    public static bool FollowsPlayer => Status == STATUS.Unititialized || Now.Follows == ToFollow && !IsOfAnother;

    /// <summary>Whether the open save belongs to another account than the one signed in.</summary>
    public static bool IsOfAnother => currentPlayerIdentifier != Owners.Of(Firebase_Auth.Player);

    /// <summary>This computer's unique name, stored in the data folder. A copy of the folder gets a new name.</summary>
    public static string ComputerName => Now.Values.Name;

    /// <summary>The first exchange with the other computers. The start doesn't wait for it; late values are merged during play.</summary>
    public static Task<bool> FirstAnswer => Now.FirstAnswer;

    /// <summary>Opens the player's values, and starts to fetch those of the other computers.</summary>
    public static void Initialize(bool force)
    {
        if (Status != STATUS.Unititialized && !force)
            return;
        var isFirst = Status == STATUS.Unititialized;
        if (isFirst)
            DropLeft();
        var (account, player) = (Firebase_FireStoreV2.Open(), Firebase_Auth.Player);
        if (Status == STATUS.Unititialized)
            (currentPlayerIdentifier, Now.Player, Now.Place) = (Owners.Of(player), null, null);
        if (player is not null)
            Owners.Enter(player);
        (Now.Follows, Now.HasSaidFarewell) = (ToFollow, false);
        Status =
            !Settings.Save_Cloud.Value || !Settings.Service_Cloud.Value ? STATUS.Disabled
            : SharedPlace.Length == 0 ? STATUS.SignedOut_Uninitialized
            : STATUS.Initializing;
        var meets = Status == STATUS.Initializing;
        var inAccount = Firebase_FireStoreV2.IsLoadingEnabled;
        Now.Files = meets && !inAccount ? new FolderFiles(Path.Combine(SharedFolder, "issues")) : null;
        IKeyValueStore? store =
            !meets ? null
            : inAccount ? account
            : new FolderKeyValueStore(SharedFolder, Mirror.GetString(ReachedFolderKey) != SharedFolder);
        Now.Values = Open(Place, store);
        Now.Copy = Status == STATUS.Disabled || inAccount || account is null || !LeavesCopy ? null : new SaveBackup(account, Now.Values);
        if (Status != STATUS.Disabled && isFirst && Mirror.IsOlder)
            Now.Values.ContinueAsCopy();
        if (isFirst)
            (Now.BeginsBeside, Now.Meanwhile) = (
                Place != currentPlayerIdentifier && !OwnValues(Place, Mirror.Values).Any(),
                [.. PlacesOf(Place).Skip(1).TakeWhile(static place => OwnValues(place, Mirror.Values).Any())]
            );
        Now.Values.Complete(ReadBeside().Concat(Now.Meanwhile.Select(static place => Open(place, null).AtRest())));
        TakeReplacement();
        World.Guard("Reading the saves that were set aside", TakeSetAside);
        Now.Name = ComputerName;
        Now.FirstAnswer = Now.Values.Exchange(Task.CompletedTask, World.Outside);
    }

    /// <summary>Merges a save that has replaced this one on the disk while the game was open. It counts as another computer's.
    /// Players let a sync program copy the data folder, or copy it themselves.</summary>
    internal static void TakeReplacement()
    {
        if (Mirror.TakeReplacement() is not { } found || !OwnValues(Place, found).Any())
            return;
        // Earlier ones are only needed until they are merged. After that, this save has all that was new in them.
        var beside = Now.Values.IsComplete ? [] : ReadBeside();
        var values = Open(Place, null, found).AtRest() with { Computer = $"{ComputerName}Replacement{beside.Count}" };
        // If that file has everything, don't write another. Otherwise, two open games would replace each other's save forever.
        if (Mirror.Keys.All(found.ContainsKey) && Now.Values.Includes(values) && Now.Values.IsIncludedIn(values))
            return;
        Mirror.SetString(OfThisSave(BesideKey), JsonSerializer.Serialize(beside.Append(values)));
        Mirror.Save();
        Now.Values.Complete([values]);
    }

    /// <summary>Merges what was played on another computer while a sync program couldn't copy the data folder. It then sets one of the two saves aside.</summary>
    private static void TakeSetAside() =>
        Now.Values.Complete(
            Mirror
                .ReadSetAside()
                .Where(static found => OwnValues(Place, found).Any())
                .Select(static found => Open(Place, null, found).AtRest())
                // Each keeps its own name. Otherwise, the next one would count as rejected, too, if the player has rejected one.
                .Select(static values => values with { Computer = $"{ComputerName}Aside{values.Values[SharedValues.RunsKey].Time}" })
                .Where(static values => !Now.Values.Includes(values) && !Now.Values.Rejects(values))
        );

    /// <summary>Whether the save is shared and the shared place could be reached the last time.</summary>
    public static bool IsInUse() => Status is STATUS.Initializing or STATUS.Available;

    /// <summary>Sends the latest changes. Only called on closing, which waits for that for two seconds at most.</summary>
    public static void Sync()
    {
        if (Now.HasSaidFarewell || !IsShared && Now.Copy is null)
            return;
        Mirror.Finish();
        var copying = LeaveCopy(Task.CompletedTask);
        var sending = IsShared ? Now.Values.Send(World.Outside) : Task.FromResult(true);
        var inTime = Task.WaitAll([sending, copying], CloseTimeout);
        if (IsShared)
            Report(inTime && sending.Result);
    }

    /// <summary>Sends the latest changes before the player signs out. Closing the game then doesn't send them again.</summary>
    public static Task SendLastChanges()
    {
        GameSaveManager.instance?.performSaveSettings();
        Now.HasSaidFarewell = true;
        return Task.WhenAll(Exchange(), LeaveCopy());
    }

    /// <summary>Sends the latest changes and reads those of the other computers, while the game keeps running.</summary>
    /// <returns>False if the shared place can't be reached.</returns>
    public static async Task<bool> Exchange()
    {
        if (!IsShared)
            return true;
        var values = Now.Values;
        var reached = await values.Exchange(Task.Run(Mirror.Finish), World.Outside);
        // The player may have signed in or out meanwhile.
        if (values != Now.Values)
            return true;
        Report(reached);
        TellIfSignedOut(reached);
        if (Now.Name != ComputerName)
            Firebase_Auth.Instance?.BecomeNewDevice();
        Now.Name = ComputerName;
        return reached;
    }

    /// <summary>Updates the backup in the account, if there is one.</summary>
    public static Task<bool> LeaveCopy() => LeaveCopy(Task.Run(Mirror.Finish));

    public static Task<bool> RemoveCopy() => Now.Copy?.Remove(World.Outside) ?? Task.FromResult(false);

    /// <summary>Finds the save in the account that this computer can continue from: the latest one of another computer, or else its own backup.
    /// Null if the server can't be reached.</summary>
    public static async Task<IReadOnlyList<IOtherComputer>?> FindCopy()
    {
        // Skip saves from a later version, which this one can't read.
        return await Peek(Firebase_FireStoreV2.CreateStore(new SaveForm(World.Current.Log.WarnOnce) { NeedsAll = true })) is { } look
            ? [.. look.News.Where(GameSaveManager.CanRead).OrderBy(static save => save.Name == ComputerName).Take(1)]
            : null;
    }

    /// <summary>Reads a shared place without writing to it. Null if it can't be read.</summary>
    internal static async Task<SharedValues?> Peek(IKeyValueStore? place)
    {
        var look = new SharedValues("", [], new Dictionary<string, long>(), place);
        return await look.Exchange(Task.CompletedTask, World.Outside) ? look : null;
    }

    /// <summary>Replaces the open save with another one at the next start. Until then, the closing game still writes into the old one.</summary>
    /// <param name="replaced">The computers whose saves are replaced. They switch to the new one, too, and their old values are ignored.</param>
    /// <param name="changes">Parts of that save to replace, by key.</param>
    /// <param name="beside">Values of other computers that the save doesn't include yet. They are merged first.</param>
    internal static void SwitchTo(
        IOtherComputer save,
        IEnumerable<string> replaced,
        IReadOnlyDictionary<string, string> changes,
        IReadOnlyList<ComputerValues> beside
    )
    {
        var next = SharedValues.ContinueFrom(save, replaced);
        foreach (var (key, value) in changes)
            next.Set(key, value);
        var (left, books) = (currentPlayerIdentifier, JsonSerializer.Serialize(next.Keep()));
        // If the open save lies beside that of a later version, only the open one is replaced.
        var before = PlacesOf(left).TakeWhile(static place => place != Place).LastOrDefault();
        var into = before is null ? Owners.Renew(left) : $"beside.{Guid.NewGuid():N}";
        foreach (var (key, value) in next.Kept!.Values)
            if (value.Value is not null && !SharedValues.IsBook(key))
                Mirror.SetString($"{into}.{key}", value.Value);
        Mirror.SetString(Of(into, BooksKey), books);
        Mirror.SetString(Of(into, ComputerKey), next.Name);
        if (beside.Count > 0)
            Mirror.SetString(Of(into, BesideKey), JsonSerializer.Serialize(beside));
        Mirror.SetString(LeftKey, Place);
        if (before is not null)
        {
            Mirror.SetString(Of(before, PlaceBesideKey), into);
            return;
        }
        MovedTo.Raise(into);
        if (Mirror.GetString(FolderSaveKey, SaveOwners.First) == left)
            Mirror.SetString(FolderSaveKey, into);
        currentPlayerIdentifier = into;
    }

    /// <summary>Whether the save was replaced at the last restart.</summary>
    public static bool HasChangedSave => Now.HasChangedSave;

    /// <summary>The other computers that have written values since they were last read, latest first.</summary>
    public static IReadOnlyList<IOtherComputer> News => Now.Values.News;

    /// <summary>The computer that is being read, when no local value is asked for.</summary>
    public static IOtherComputer? Other => Now.Other;

    /// <summary>Runs a function with another computer as <see cref="Other"/>.</summary>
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

    /// <summary>Whether the other computer has changed any of these values since it was last read.</summary>
    public static bool HasNews(params ReadOnlySpan<string> keyNames)
    {
        foreach (var key in keyNames)
            if (Other?.HasNews(key) == true)
                return true;
        return false;
    }

    /// <summary>Whether the other computer has changed this value, and nobody has changed it later.
    /// Used for values that can't be merged: last write wins.</summary>
    public static bool IsLatest(string keyName) => HasNews(keyName) && Other!.IsLatest(keyName);

    /// <summary>Records that a computer's values were read.</summary>
    /// <param name="taken">Whether they were merged into this save. False if the player has rejected them.</param>
    public static void NoteSeen(IOtherComputer computer, bool taken = true) => Now.Values.NoteSeen(computer, taken);

    /// <summary>This computer's values, and what is known of the others.</summary>
    public static SharedValues Values => Now.Values;

    /// <summary>Saves when each value was written, and what was read from the others. Call it last, after all other values have been written.</summary>
    public static void SaveBooks()
    {
        if (Status == STATUS.Unititialized)
            return;
        Mirror.SetString(OfThisSave(BooksKey), JsonSerializer.Serialize(Now.Values.Keep()));
        Mirror.SetString(OfThisSave(ComputerKey), ComputerName);
        if (!Now.Values.IsComplete)
            return;
        Mirror.Delete(OfThisSave(BesideKey));
        foreach (var place in Now.Meanwhile)
            Drop(place);
        Now.Meanwhile = [];
    }

    private static (string, string?, bool) ToFollow => (SharedPlace, Firebase_FireStoreV2.Account?.Id, LeavesCopy);

    /// <summary>Whether to store a backup. A save that belongs to a player's account is never stored in the anonymous account,
    /// where others could find it.</summary>
    private static bool LeavesCopy => Firebase_Auth.Player is not null || Firebase_FireStoreV2.KeepsCopy && !Owners.OpenIsOfAccount;

    private static Task<bool> LeaveCopy(Task saved) =>
        Now.Copy is { } copy && Now.Values.Kept is { } kept ? copy.Write(kept, saved, World.Outside) : Task.FromResult(true);

    private static bool IsShared => IsInUse() || Status == STATUS.Error;

    /// <summary>Adds the save's name to a key. Each save keeps its own write times, and its own computer name.</summary>
    private static string OfThisSave(string key) => Of(Place, key);

    private static string Of(string save, string key) => save == SaveOwners.First ? key : $"{key}.{save}";

    /// <summary>Deletes the save that was replaced, now that the new one is safely on disk.</summary>
    private static void DropLeft()
    {
        if (Mirror.GetString(LeftKey) is not { Length: > 0 } left)
            return;
        Drop(left);
        Mirror.Delete(LeftKey);
        Now.HasChangedSave = true;
    }

    private static void Drop(string save)
    {
        foreach (
            var key in Mirror
                .Keys.Where(key => key.StartsWith(save + ".", StringComparison.Ordinal))
                .Concat([Of(save, BooksKey), Of(save, ComputerKey), Of(save, BesideKey)])
                .ToList()
        )
            Mirror.Delete(key);
    }

    /// <summary>The prefixes of a save: its own, and those beside it. Each is used if a later version has written the one before.</summary>
    private static IEnumerable<string> PlacesOf(string save)
    {
        for (; ; save = Mirror.GetString(Of(save, PlaceBesideKey), $"beside.{save}"))
            yield return save;
    }

    private static bool IsLater(string save) => Mirror.GetInt($"{save}.{SaveKeys.Version}") > GameSaveManager.SaveSettingsVersion;

    private static SharedValues Open(string save, IKeyValueStore? store, IReadOnlyDictionary<string, string>? from = null)
    {
        from ??= Mirror.Values;
        var values = OwnValues(save, from);
        // All saves here used to have the computer's name. Saves that are shared need different ones, so only the open save keeps it,
        // and a new one never gets it.
        var name = from.GetValueOrDefault(
            Of(save, ComputerKey),
            save == currentPlayerIdentifier && values.Any() ? from.GetValueOrDefault(ComputerKey, "") : ""
        );
        return new(string.Concat(name.Where(char.IsLetterOrDigit)), values, ReadBooks(save, from), store);
    }

    private static bool CanWriteTo(string folder, Log log)
    {
        try
        {
            Directory.CreateDirectory(folder);
            var trial = Path.Combine(folder, Path.GetRandomFileName());
            File.WriteAllText(trial, "");
            LockedFile.Retry(() => File.Delete(trial));
            return Path.IsPathFullyQualified(folder);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or ArgumentException or NotSupportedException)
        {
            log.Warn($"The folder {folder} can't be shared: {exception.Message}");
            return false;
        }
    }

    /// <summary>Tells a player once that the server has ended the session, as otherwise only the account page shows it.</summary>
    private static void TellIfSignedOut(bool reached)
    {
        var told = Mirror.GetString(SignedOutKey);
        if (reached && told.Length > 0)
            Mirror.Delete(SignedOutKey);
        if (!Firebase_FireStoreV2.IsRefused || Now.HasSaidFarewell || Firebase_FireStoreV2.Player is not { } player || player.Id == told)
            return;
        Mirror.SetString(SignedOutKey, player.Id);
        GameSaveManager.Message.Raise((StringTable.Get("account_again"), StringTable.Get("account_again.text")));
    }

    private static void Report(bool reached)
    {
        if (reached != IsInUse() && reached)
            World.Log.Info("The shared save is written again.");
        else if (reached != IsInUse() && !Firebase_FireStoreV2.IsFull)
            World.Log.Warn("The shared save can't be reached; the game tries again and again.");
        if (Firebase_FireStoreV2.IsFull && !Now.IsFull)
        {
            World.Log.Warn("The player's account is full: what is played here stays on this computer.");
            Analytics.Record_QuotaViolation();
        }
        Now.IsFull = Firebase_FireStoreV2.IsFull;
        Status = reached ? STATUS.Available : STATUS.Error;
        if (reached && SharedPlace == SharedFolder)
            Mirror.SetString(ReachedFolderKey, SharedFolder);
    }

    /// <summary>The keys of all values in the open save.</summary>
    public static IEnumerable<string> AllKeys => OwnValues(Place, Mirror.Values).Select(static value => value.Key);

    private static IEnumerable<KeyValuePair<string, string>> OwnValues(string save, IReadOnlyDictionary<string, string> from)
    {
        var prefix = save + ".";
        return from.Where(value => value.Key.StartsWith(prefix, StringComparison.Ordinal))
            .Select(value => KeyValuePair.Create(value.Key[prefix.Length..], value.Value));
    }

    private static Dictionary<string, long> ReadBooks(string save, IReadOnlyDictionary<string, string> from)
    {
        try
        {
            // Earlier versions used the file name as the computer's name.
            return (JsonSerializer.Deserialize<Dictionary<string, long>>(from.GetValueOrDefault(Of(save, BooksKey), "{}")) ?? [])
                .GroupBy(static entry => entry.Key.Replace(".save.json", "", StringComparison.Ordinal))
                // If the player has gone back to an earlier version, both names exist, and the later time counts.
                .ToDictionary(static entries => entries.Key, static entries => entries.Max(static entry => entry.Value));
        }
        catch (JsonException)
        {
            return [];
        }
    }

    private static IReadOnlyList<ComputerValues> ReadBeside() =>
        Mirror.GetString(OfThisSave(BesideKey)) is { Length: > 0 } text ? JsonSerializer.Deserialize<List<ComputerValues>>(text)! : [];

    private sealed class State
    {
        public SharedValues Values = new("", [], new Dictionary<string, long>(), null);
        public Task<bool> FirstAnswer = Task.FromResult(false);
        public IOtherComputer? Other;
        public ISharedFiles? Files;
        public SaveBackup? Copy;
        public (string, string?, bool) Follows;
        public string Name = "";
        public string? Player;
        public string? Place;
        public STATUS Status;
        public bool LocalDirty;
        public bool HasChangedSave;
        public bool BeginsBeside;
        public bool IsFull;
        public IReadOnlyList<string> Meanwhile = [];
        public bool HasSaidFarewell;
    }
}
