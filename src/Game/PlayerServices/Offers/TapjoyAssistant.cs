using ImGuiNET;

namespace Gridwise.PlayerServices;

/// <summary>Watches the publisher's list of offers. Without a server there are none, as answers and payments go through it.</summary>
public sealed class TapjoyAssistant : Component
{
    public const string List = "offers";

    private static readonly LiveComponent<TapjoyAssistant> Live = new();

    private List<PublishedOffer> offers = [];

    public static TapjoyAssistant? Instance => Live.Value;

    /// <summary>All offers for this computer.</summary>
    public IEnumerable<PublishedOffer> Offers => offers.Where(static offer => Firebase_Database.IsFor(offer.Published));

    protected override void OnCreated() => Live.Value = this;

    protected override void OnStarted()
    {
        if (!Firebase_App.Available)
            return;
        Firebase_Database.Instance?.Listen(List, Take);
        World.Developer.Add("Tapjoy Assistant", DrawDeveloperPage, DeveloperLayer.Services);
    }

    private void Take(IReadOnlyDictionary<string, string> documents) => offers = Read(documents);

    internal static List<PublishedOffer> Read(IReadOnlyDictionary<string, string> documents)
    {
        var read = new List<PublishedOffer>();
        foreach (var (name, text) in documents.OrderBy(static document => document.Key, StringComparer.Ordinal))
        {
            var offer = PublishedOffer.Read(name, text, out var fault);
            if (offer is not null)
                read.Add(offer);
            if (fault.Length > 0)
                World.Log.WarnOnce($"The offer {name} {(offer is null ? "can't be shown" : "has a mistake")}. {fault}");
        }
        return read;
    }

    private void DrawDeveloperPage()
    {
        if (ImGui.Button("Let one come by itself again today"))
            GameSaveManager.instance?.RemoveShownMessagePartial(GameSaveManager.OfferTag);
        foreach (var offer in offers)
        {
            CP.Text($"{offer.Name}: {offer.Title}, {offer.Pays} - available: {TapjoyController.IsAvailable(offer)}");
            if (World.Developer.LeavesBy($"Show {offer.Name}"))
                TapjoyController.Instance?.Show(offer);
        }
    }
}
