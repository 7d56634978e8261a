using System.Collections;

namespace Gridwise.Adverts;

/// <summary>Names the places in which adverts are kept ready, two for each format: while one is filled again, the other can be shown.</summary>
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
