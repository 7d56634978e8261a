using System.Collections;

namespace Gridwise.PlayerServices;

/// <summary>The player's consent. Nothing here needs any, so that every checkpoint is passed at once.</summary>
public static class PrivacyFlow
{
    public static string countryCode => "";

    public static string countryRegion => "";

    public static IEnumerator OnStart(Action action)
    {
        action();
        yield break;
    }

    public static IEnumerator OnView(Action action)
    {
        action();
        yield break;
    }
}
