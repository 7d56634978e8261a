using Gridwise.Platform;
using Gridwise.Platform.Server;

namespace Gridwise.Player.PlayerServices;

/// <summary>The save in the account of whoever plays. This computer also takes in what the player's others have done, or only leaves a copy there. The account that a computer has for itself gets no more than the copy.</summary>
public static class Firebase_FireStoreV2
{
    private const string LoadingKey = "FIRESTORE_CLOUDSAVES", CopyKey = "SafetyCopy";

    private static readonly WorldLocal<DocumentKeyValueStore?> Place = new();

    private static ServerConnection? Server => Firebase_AutoSetup.HasAccounts && Firebase_AutoSetup.RemoteSettings.firestore && Settings.Firebase_Firestore.Value && Settings.Save_Firestore.Value ? Firebase_App.Server : null;

    /// <summary>The publisher keeps saves in accounts.</summary>
    public static bool Available => Server is not null;

    /// <summary>Known at the start, and without a network too.</summary>
    public static Account? Account => Server?.Current;

    /// <summary>Who has signed in; null while the computer plays by itself.</summary>
    public static Account? Player => Account is { Provider: not Account.Device } player ? player : null;

    /// <summary>The server has signed the player out: the password was changed, or the account deleted elsewhere.</summary>
    public static bool IsRefused => Place.Value?.IsRefused == true;

    /// <summary>The account has no room for what was played last.</summary>
    public static bool IsFull => Place.Value?.IsFull == true;

    /// <summary>The player's computers meet in his account, and not in a folder.</summary>
    public static bool IsLoadingEnabled => Player is not null && Loading_LocallyEnabled;

    /// <summary>The player's choice whether this computer shares its save through his account. Signing in switches it on.</summary>
    public static bool Loading_LocallyEnabled
    {
        get => World.Current.Preferences.GetInt(LoadingKey, 1) == 1;
        internal set => World.Current.Preferences.SetInt(LoadingKey, value ? 1 : 0);
    }

    /// <summary>Whether a computer without a player leaves a copy of its save on the server.</summary>
    public static bool KeepsCopy { get => Settings.Firebase_AutoBackup.Value && World.Current.Preferences.GetInt(CopyKey, 1) == 1; private set => World.Current.Preferences.SetInt(CopyKey, value ? 1 : 0); }

    public static void EnableLoading() => Switch(true);

    public static void DisableLoading() => Switch(false);

    /// <summary>The account as a place for saves; null while there is none.</summary>
    internal static DocumentKeyValueStore? Open() => Place.Value = Visit(new SaveForm(World.Current.Log.WarnOnce));

    /// <summary>The same for one look, beside the place that is in use.</summary>
    internal static DocumentKeyValueStore? Visit(ISaveForm form) => Account is null ? null : new DocumentKeyValueStore(Server!.DocumentsOfPlayer(), form, World.Current.Log.WarnOnce);

    public static void KeepCopy()
    {
        KeepsCopy = true;
        GameSaveManager.instance?.FollowPlayer();
    }

    /// <summary>Takes the safety copy away, and leaves none from now on. False when the server can't be reached; then everything stays.</summary>
    public static async Task<bool> DeleteCopy()
    {
        // A game that ends meanwhile still knows of it.
        if (!await CloudSaveManager.RemoveCopy()) return false;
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
