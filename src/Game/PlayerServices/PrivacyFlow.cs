using System.Collections;
using System.Globalization;

namespace Gridwise.PlayerServices;

/// <summary>The player's consent. Nothing here needs any, so that the game goes on at once.</summary>
public static class PrivacyFlow
{
    /// <summary>Where the player is, as the computer is set.</summary>
    public static string CountryCode => RegionInfo.CurrentRegion.TwoLetterISORegionName.ToUpperInvariant();

    public static IEnumerator OnStart(Action action)
    {
        action();
        yield break;
    }
}
