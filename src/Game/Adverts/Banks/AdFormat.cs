namespace Gridwise.Adverts;

/// <summary>The formats of adverts.</summary>
public enum AdFormat
{
    /// <summary>A strip at the bottom of a page.</summary>
    Banner,

    /// <summary>A full-screen advert that appears by itself, between two of the player's actions.</summary>
    Interstitial,

    /// <summary>A full-screen advert that the player has asked for, with a reward.</summary>
    Rewarded,
}
