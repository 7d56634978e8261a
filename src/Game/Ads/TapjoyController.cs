namespace Gridwise.Ads;

/// <summary>Offers and paid surveys by others. There are none.</summary>
public static class TapjoyController
{
    public static bool InstanceExists => false;

    public static bool ShowOfferPlacementIfAvailable() => false;
}
