using Gridwise.Platform;
using Gridwise.Platform.Server;

namespace Gridwise.Player.PlayerServices;

/// <summary>Stores the save in the player's account, either shared with the player's other computers or only as a backup.
/// A computer's anonymous account is only used for the backup.</summary>
public static class Firebase_FireStoreV2
{
    private const string LoadingKey = "FIRESTORE_CLOUDSAVES";
    private const string CopyKey = "SafetyCopy";

    private static readonly WorldLocal<DocumentKeyValueStore?> Place = new();

    private static ServerConnection? Server =>
        Firebase_AutoSetup.HasAccounts && Firebase_AutoSetup.RemoteSettings.firestore && Settings.Firebase_Firestore.Value && Settings.Save_Firestore.Value
            ? Firebase_App.Server
            : null;

    /// <summary>Whether saves can be stored in accounts.</summary>
    public static bool Available => Server is not null;

    /// <summary>The account that is signed in. Known from the start on, even without a network.</summary>
    public static Account? Account => Server?.Current;

    /// <summary>The player who is signed in; null for the anonymous account.</summary>
    public static Account? Player => Account is { Provider: not Account.Device } player ? player : null;

    /// <summary>The server has ended the player's session: the password was changed, or the account deleted elsewhere.</summary>
    public static bool IsRefused => Place.Value?.IsRefused == true;

    /// <summary>The account's storage is full, so the latest progress couldn't be saved there.</summary>
    public static bool IsFull => Place.Value?.IsFull == true;

    /// <summary>Whether the player's computers share the save through the account, and not through a folder.</summary>
    public static bool IsLoadingEnabled => Player is not null && Loading_LocallyEnabled;

    /// <summary>The player's setting for sharing this computer's save through the account. Signing in turns it on.</summary>
    public static bool Loading_LocallyEnabled
    {
        get => World.Current.Preferences.GetInt(LoadingKey, 1) == 1;
        internal set => World.Current.Preferences.SetInt(LoadingKey, value ? 1 : 0);
    }

    /// <summary>Whether a computer without a signed-in player stores a backup of its save on the server.</summary>
    public static bool KeepsCopy
    {
        get => Settings.Firebase_AutoBackup.Value && World.Current.Preferences.GetInt(CopyKey, 1) == 1 && !CloudSaveManager.Owners.OpenStaysHere;
        private set => World.Current.Preferences.SetInt(CopyKey, value ? 1 : 0);
    }

    public static void EnableLoading() => Switch(true);

    public static void DisableLoading() => Switch(false);

    /// <summary>Opens the account's storage for saves; null without an account.</summary>
    internal static DocumentKeyValueStore? Open() => Place.Value = CreateStore(new SaveForm(World.Current.Log.WarnOnce));

    /// <summary>Opens the account's storage for a single look, without replacing the one in use.</summary>
    internal static DocumentKeyValueStore? CreateStore(ISaveForm form) =>
        Account is null ? null : new DocumentKeyValueStore(Server!.DocumentsOfPlayer(), form, World.Current.Log.WarnOnce);

    public static void KeepCopy()
    {
        KeepsCopy = true;
        CloudSaveManager.Owners.OpenStaysHere = false;
        GameSaveManager.instance?.FollowPlayer();
    }

    /// <summary>Deletes the backup and turns backups off. False if the server can't be reached; then nothing changes.</summary>
    public static async Task<bool> DeleteCopy()
    {
        // Turn the setting off only afterwards, so that a backup isn't forgotten if the game ends meanwhile.
        if (!await CloudSaveManager.RemoveCopy())
            return false;
        KeepsCopy = false;
        GameSaveManager.instance?.FollowPlayer();
        return true;
    }

    private static void Switch(bool loading)
    {
        Loading_LocallyEnabled = loading;
        GameSaveManager.instance?.FollowPlayer();
    }
}
