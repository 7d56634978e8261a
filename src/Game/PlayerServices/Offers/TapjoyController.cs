namespace Gridwise.PlayerServices;

/// <summary>Chooses which offer the player sees, in the wallet and once a day by itself.</summary>
public sealed class TapjoyController : Component
{
    private static readonly LiveComponent<TapjoyController> Live = new();

    /// <summary>The names of the offers that the player has opened, latest last.</summary>
    private readonly List<string> seen = [];

    public static TapjoyController? Instance => Live.Value;

    /// <summary>The available offers, in the order in which they are shown: surveys first, as each can only be answered once, then web pages in turn.</summary>
    private IEnumerable<PublishedOffer> InTurn =>
        (TapjoyAssistant.Instance?.Offers ?? []).Where(IsAvailable).OrderByDescending(static offer => offer.IsSurvey).ThenBy(offer => seen.IndexOf(offer.Name));

    public static bool IsAvailable(PublishedOffer offer) => offer.IsSurvey ? TR.IsSurveyWallAvailable(offer) : TJ.IsPlacementAvailable;

    /// <summary>The offer to show in the wallet for coins or for tokens; null if there is none.</summary>
    /// <param name="currency">The currency's name, as on a bonus card.</param>
    public PublishedOffer? Find(string currency) => InTurn.FirstOrDefault(offer => offer.Pay.Kind == currency);

    public void Show(PublishedOffer offer)
    {
        NoteSeen(offer);
        if (offer.IsSurvey) TR.ShowSurveyWall(offer);
        else TJ.ShowPlacement(offer);
    }

    protected override void OnCreated()
    {
        Live.Value = this;
        MessageQueue.Add(MessageKind.Survey, ShowOfferPlacementIfAvailable);
    }

    private void NoteSeen(PublishedOffer offer)
    {
        seen.Remove(offer.Name);
        seen.Add(offer.Name);
    }

    private Wait? ShowOfferPlacementIfAvailable()
    {
        if (GameSaveManager.HasShownTajoy() || InTurn.FirstOrDefault(static offer => offer.Daily) is not { } offer || SurveySheet.instance is not { } sheet) return null;
        GameSaveManager.ShownTapjoy();
        if (Settings.NoOffersByThemselves.Value) return null;
        NoteSeen(offer);
        return sheet.Invite(offer).Closed;
    }
}
