using System.Collections;

namespace Gridwise.PlayerServices;

/// <summary>The player's consent. Nothing here needs any, so that the game goes on at once.</summary>
public static class PrivacyFlow
{
    /// <summary>Where the player is.</summary>
    public static string CountryCode => Localisation.Country;

    public static IEnumerator OnStart(Action action)
    {
        action();
        yield break;
    }
}
