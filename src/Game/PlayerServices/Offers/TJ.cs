using System.Globalization;

namespace Gridwise.PlayerServices;

/// <summary>Offers on the publisher's own web pages. The player completes them there, and the publisher pays through the server.</summary>
public static class TJ
{
    /// <summary>Whether offers can be opened. That takes an account, as the page has to know whom to pay.</summary>
    public static bool IsPlacementAvailable => Settings.Ads_Tapjoy.Value && Firebase_Auth.Instance?.User is not null;

    public static void ShowPlacement(PublishedOffer offer)
    {
        if (Firebase_Auth.Instance?.User is not { } player)
            return;
        Note($"Opened: {offer.Name}");
        Firebase_Crashlytics.SetCustomKey("TJ", $"OnContentShow {offer.Name}");
        var page = new UriBuilder(offer.Page);
        page.Query = $"{page.Query}{(page.Query.Length > 1 ? "&" : "")}player={Uri.EscapeDataString(player.Id)}";
        ScreenTransitions.ShowWebPage(page.Uri.AbsoluteUri);
    }

    /// <summary>Credits a payment from the publisher, once for all of the player's computers.</summary>
    public static void Collect(HelpshiftAttachmentObject payment, string occasion)
    {
        if (Gifts.Pay(occasion, [], payment.addCoins, payment.addTokens, payment.addTokens > 0 ? "tapjoy.tokens" : "tapjoy.coins"))
            Note(string.Create(CultureInfo.InvariantCulture, $"Earned: {payment.addCoins + payment.addTokens}"));
    }

    private static void Note(string line) => HSX.Instance?.LogEvent(HSX.TapjoyEventsKey, line);
}
