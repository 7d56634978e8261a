namespace Gridwise.Adverts;

/// <summary>Watches the publisher's list of adverts.</summary>
public sealed class PublishedAdverts : Component
{
    public const string List = "adverts";

    /// <summary>How many puzzles of a kind a player has to solve to count as liking it.</summary>
    private const int Liked = 3;

    private const float LookAgain = 10;

    private static readonly LiveComponent<PublishedAdverts> Live = new();

    private Dictionary<string, (string Text, PublishedAdvert? Advert, string Fault)> read = [];
    private IReadOnlyDictionary<string, string>? latest;
    private bool forSome;

    public static PublishedAdverts? Instance => Live.Value;

    /// <summary>Raised when an advert was added, changed or removed.</summary>
    public event Action? Changed;

    /// <summary>All adverts that can be shown to this player today.</summary>
    public IEnumerable<Advert> All(AdFormat format)
    {
        var chosen = PrivacyFlow.Instance is { TargetedAdsSettingState: true };
        return Held.Where(advert => advert.Formats.Contains(format) && (!chosen || advert.For.Count == 0 || advert.Suits(Liked)))
            .Select(static advert => advert.Advert);
    }

    private IEnumerable<PublishedAdvert> Held
    {
        get
        {
            var now = GameSaveManager.TimeNow();
            return read.Values.Select(static entry => entry.Advert).OfType<PublishedAdvert>().Where(advert => advert.IsHeld(now));
        }
    }

    protected override void OnCreated() => Live.Value = this;

    protected override void OnStarted()
    {
        Firebase_Database.Instance?.Listen(List, documents => Take(documents).Unattended());
        StartTimer(LookForWhom, LookAgain, LookAgain);
    }

    /// <summary>Parses the adverts on another thread. Unchanged ones are kept.</summary>
    private async Task Take(IReadOnlyDictionary<string, string> documents)
    {
        latest = documents;
        var known = read;
        var now = await Task.Run(() =>
            documents.ToDictionary(
                static document => document.Key,
                document =>
                    known.TryGetValue(document.Key, out var before) && before.Text == document.Value
                        ? before
                        : (document.Value, PublishedAdvert.Read(document.Key, document.Value, out var fault), fault)
            )
        );
        if (latest != documents)
            return;
        read = now;
        foreach (var (name, (_, advert, fault)) in now)
            LogFault(name, advert, fault);
        LookForWhom();
        Changed?.Invoke();
    }

    /// <summary>Logs what is wrong with an advert, for the publisher.</summary>
    internal static void LogFault(string name, PublishedAdvert? advert, string fault)
    {
        if (fault.Length > 0)
            World.Log.WarnOnce($"The advert {name} {(advert is null ? "can't be shown" : "has a mistake")}. {fault}");
    }

    /// <summary>Players are only asked about targeted adverts if there are any.</summary>
    private void LookForWhom()
    {
        var now = Held.Any(static advert => advert.For.Count > 0);
        if (now == forSome || PrivacyFlow.Instance is not { } privacy)
            return;
        privacy.TargetedAdsSettingIsExposed = forSome = now;
    }
}
