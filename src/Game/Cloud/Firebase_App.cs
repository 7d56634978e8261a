namespace Gridwise.Cloud;

/// <summary>The cloud platform. This build has none, so that nothing waits for it.</summary>
public sealed class Firebase_App
{
    private static readonly WorldLocal<Firebase_App> Slot = new(() => new Firebase_App());

    public static Firebase_App Instance => Slot.Value;

    /// <summary>Whether cloud services may be called.</summary>
    public static bool Available => false;
}
