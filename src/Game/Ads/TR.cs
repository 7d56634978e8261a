namespace Gridwise.Ads;

/// <summary>Paid surveys. There are none.</summary>
public static class TR
{
    public static bool InstanceExists => false;

    public static bool IsEventAvailable(string placement) => false;

    public static bool ShowEvent(string placement) => false;
}
