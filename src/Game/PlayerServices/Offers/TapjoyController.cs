namespace Gridwise.PlayerServices;

/// <summary>Chooses what is offered to the player: in the purse, and once a day by itself.</summary>
public sealed class TapjoyController : Component
{
    private static readonly LiveComponent<TapjoyController> Live = new();

    /// <summary>The names of those that the player has looked at, the latest last.</summary>
    private readonly List<string> seen = [];

    public static TapjoyController? Instance => Live.Value;

    /// <summary>A survey ends with its answers, so it comes first. Pages stay, and take turns.</summary>
    private IEnumerable<PublishedOffer> InTurn =>
        (TapjoyAssistant.Instance?.Offers ?? []).Where(IsAvailable).OrderByDescending(static offer => offer.IsSurvey).ThenBy(offer => seen.IndexOf(offer.Name));

    public static bool IsAvailable(PublishedOffer offer) => offer.IsSurvey ? TR.IsSurveyWallAvailable(offer) : TJ.IsPlacementAvailable;

    /// <summary>The one that the purse has for coins or tokens now; null for none.</summary>
    /// <param name="currency">As on a card.</param>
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
        WaitingLine.Join(Turn.Survey, ShowOfferPlacementIfAvailable);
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
