using System.Collections;

namespace Gridwise.Adverts;

/// <summary>Defines the slots in which adverts are kept loaded. Each format has two: while one is loading, the other can be shown.</summary>
public sealed class Ads : Component
{
    protected override void OnStarted() => Run(HandOver());

    private static IEnumerator HandOver()
    {
        yield return Wait.Until(static () => ALM.Instance is { IsInitialised: true });
        ALM.Instance!.SetRewardedId("rewarded.1", "rewarded.2");
        ALM.Instance.SetInterstitialId("interstitial.1", "interstitial.2");
        ALM.Instance.SetBannerId("banner.1", "banner.2");
    }
}
