namespace Gridwise.Cloud;

/// <summary>Remote configuration. Present, and never has anything new.</summary>
public sealed class Firebase_RemoteConfig
{
    private static readonly WorldLocal<Firebase_RemoteConfig> Slot = new(() => new Firebase_RemoteConfig());

    public static Firebase_RemoteConfig Instance => Slot.Value;
}
