namespace Gridwise.PlayerServices;

/// <summary>Chooses which offer the player sees, in the wallet and once a day by itself.</summary>
public sealed class TapjoyController : Component
{
    private const string SeenKey = "OffersSeen";

    private static readonly LiveComponent<TapjoyController> Live = new();

    public static TapjoyController? Instance => Live.Value;

    /// <summary>The names of the offers that the player has seen, latest last. A name never contains a slash, as it is that of a file.</summary>
    private static string[] Seen
    {
        get => World.Preferences.GetString(SeenKey).Split('/');
        set => World.Preferences.SetString(SeenKey, string.Join('/', value));
    }

    /// <summary>The available offers in the order in which they are shown: new ones first, and then the others in turn.
    /// Of the new ones, web pages come first, then surveys for tokens, and then those for coins.</summary>
    private static IEnumerable<PublishedOffer> InTurn =>
        (TapjoyAssistant.Instance?.Offers ?? [])
            .Where(IsAvailable)
            .OrderBy(static offer => Array.IndexOf(Seen, offer.Name))
            .ThenBy(static offer => offer.IsSurvey)
            .ThenByDescending(static offer => offer.Pay.Tokens > 0);

    public static bool IsAvailable(PublishedOffer offer) => offer.IsSurvey ? TR.IsSurveyWallAvailable(offer) : TJ.IsPlacementAvailable;

    /// <summary>The survey, or the offer on a web page, to show in the wallet for coins or for tokens; null if there is none.</summary>
    /// <param name="currency">The currency's name, as on a bonus card.</param>
    public PublishedOffer? Find(string currency, bool isSurvey) => InTurn.FirstOrDefault(offer => offer.Pay.Kind == currency && offer.IsSurvey == isSurvey);

    public void Show(PublishedOffer offer)
    {
        NoteSeen(offer);
        if (offer.IsSurvey)
            TR.ShowSurveyWall(offer);
        else
            TJ.ShowPlacement(offer);
    }

    protected override void OnCreated()
    {
        Live.Value = this;
        MessageQueue.Add(MessageKind.Survey, ShowOfferPlacementIfAvailable);
    }

    private static void NoteSeen(PublishedOffer offer)
    {
        // Forget offers that have ended.
        var others = TapjoyAssistant.Instance!.Offers.Select(static other => other.Name).Where(name => name != offer.Name);
        Seen = [.. Seen.Intersect(others), offer.Name];
    }

    private Wait? ShowOfferPlacementIfAvailable()
    {
        if (GameSaveManager.HasShownTajoy() || InTurn.FirstOrDefault(static offer => offer.Daily) is not { } offer || SurveySheet.instance is not { } sheet)
            return null;
        GameSaveManager.ShownTapjoy();
        if (Settings.NoOffersByThemselves.Value)
            return null;
        NoteSeen(offer);
        return sheet.Invite(offer).Closed;
    }
}
