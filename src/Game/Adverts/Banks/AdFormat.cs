namespace Gridwise.Adverts;

/// <summary>How an advert is shown.</summary>
public enum AdFormat
{
    /// <summary>A strip at the foot of a page.</summary>
    Banner,

    /// <summary>Fills the window, between two things that the player does.</summary>
    Interstitial,

    /// <summary>Fills the window because the player has asked for it, and pays him.</summary>
    Rewarded,
}
