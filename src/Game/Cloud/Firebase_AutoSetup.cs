namespace Gridwise.Cloud;

/// <summary>Brings the cloud services up in order. Without them there is nothing to bring up.</summary>
public sealed class Firebase_AutoSetup
{
    private static readonly WorldLocal<Firebase_AutoSetup> Slot = new(() => new Firebase_AutoSetup());
    private static readonly WorldLocal<bool> ContentDisabled = new();

    public static Firebase_AutoSetup Instance => Slot.Value;

    /// <summary>Set when the working content can't be opened: no new content may then be taken in.</summary>
    public static bool RemoteContentDisabledByGame
    {
        get => ContentDisabled.Value;
        set => ContentDisabled.Value = value;
    }

    public static void Commence() { }

    public static void SetFirestore_Start(bool state) { }
}
