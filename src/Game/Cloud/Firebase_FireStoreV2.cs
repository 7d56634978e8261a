/*
 * Answers each question about a shared cloud save with a fixed value and drops whatever it is
 * handed, so that callers need no special path when there is no cloud. It holds no state: no call
 * changes what a later one gives, and the calls can come in any order.
 */
namespace Gridwise.Cloud;

/// <summary>The save that several devices share through the cloud. This build has none: the local save is the player's save, and nothing waits for this one.</summary>
public static class Firebase_FireStoreV2
{
    public static object? Instance => null;
    public static bool Available => false;
    public static bool Initialized => false;
    public static bool IsLoadingEnabled => false;
    public static bool Loading_LocallyEnabled => false;
    public static string? Loading_SyncRequired_DeviceID => null;
    public static bool ReadDeviceSave => false;
    public static bool GotLocalPuzzleData => false;
    public static bool Commencing => false;
    public static bool Listening => false;
    public static bool SignedIn => false;
    /// <summary>
    /// The setter drops its value: after a caller assigns false, this still reads true.
    /// </summary>
    public static bool SavingDisabled { get => true; set { } }

    public static void Commence() { }
    /// <summary>
    /// A negative number keeps this apart from a real count of 0, so a caller has to test for it
    /// before adding it up.
    /// </summary>
    public static int CountPuzzlesAwarded() => -1;
    public static void DayHasChanged(bool resumedFromPause) { }
    /// <summary>
    /// False whatever is asked for, so a loop that waits for true here would not end.
    /// </summary>
    public static bool HasLoadedSharedData(bool requireAll, string? name = null) => false;
    public static bool RebootCopyingDevice(string deviceID) => false;
    public static void Rebooting() { }
    public static bool SaveDirty(float idleDuration) => false;

    /// <summary>
    /// None of these updates looks at its argument, so null, an empty collection and a full one all
    /// do the same: nothing.
    /// </summary>
    public static void Update_Actions(IReadOnlyList<string>? actions) { }
    public static void Update_AppHistory(IReadOnlyDictionary<string, object>? data) { }
    public static void Update_AskReview(IReadOnlyDictionary<string, object>? data) { }
    public static void Update_BonusCards(IReadOnlyDictionary<string, object>? data) { }
    public static void Update_IssuesAccessed(IReadOnlyDictionary<string, object>? data) { }
    public static void Update_Notices(IReadOnlyDictionary<string, object>? data) { }
    public static void Update_Settings(IReadOnlyDictionary<string, object>? data) { }
    public static void Update_Stats(IReadOnlyDictionary<string, object>? data) { }
    public static void Update_Suggestions(IReadOnlyDictionary<string, object>? data) { }
    public static void Update_Transactions(IReadOnlyList<string>? records) { }
    public static void Update_Wallet(IReadOnlyDictionary<string, object>? data) { }
    public static void Update_XP(IReadOnlyDictionary<string, object>? data) { }
}
