namespace Gridwise.Adverts;

/// <summary>The publisher's adverts, as they come and go while the game is open.</summary>
public sealed class PublishedAdverts : Component
{
    public const string List = "adverts";

    /// <summary>Who has solved so many of a kind likes it.</summary>
    private const int Liked = 3;

    private const float LookAgain = 10;

    private static readonly LiveComponent<PublishedAdverts> Live = new();

    private Dictionary<string, (string Text, PublishedAdvert? Advert, string Fault)> read = [];
    private IReadOnlyDictionary<string, string>? latest;
    private bool forSome;

    public static PublishedAdverts? Instance => Live.Value;

    /// <summary>One was published, changed or taken back.</summary>
    public event Action? Changed;

    /// <summary>All that can be shown to this player today.</summary>
    public IEnumerable<Advert> All(AdFormat format)
    {
        var chosen = PrivacyFlow.Instance is { TargetedAdsSettingState: true };
        return Held.Where(advert => advert.Formats.Contains(format) && (!chosen || advert.For.Count == 0 || advert.Suits(Liked))).Select(static advert => advert.Advert);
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
        Firebase_Database.Instance?.Listen(List, Take);
        StartTimer(LookForWhom, LookAgain, LookAgain);
    }

    /// <summary>However many there are, they are read on another thread. What hasn't changed stays what it was.</summary>
    private async void Take(IReadOnlyDictionary<string, string> documents)
    {
        latest = documents;
        var known = read;
        var now = await Task.Run(() => documents.ToDictionary(static document => document.Key, document =>
            known.TryGetValue(document.Key, out var before) && before.Text == document.Value ? before : (document.Value, PublishedAdvert.Read(document.Key, document.Value, out var fault), fault)));
        if (latest != documents) return;
        read = now;
        foreach (var (name, (_, advert, fault)) in now) Tell(name, advert, fault);
        LookForWhom();
        Changed?.Invoke();
    }

    /// <summary>Tells the publisher what is wrong with one.</summary>
    internal static void Tell(string name, PublishedAdvert? advert, string fault)
    {
        if (fault.Length > 0) World.Log.WarnOnce($"The advert {name} {(advert is null ? "can't be shown" : "has a mistake")}. {fault}");
    }

    /// <summary>Players are asked whether they want adverts that suit them once there are some.</summary>
    private void LookForWhom()
    {
        var now = Held.Any(static advert => advert.For.Count > 0);
        if (now == forSome || PrivacyFlow.Instance is not { } privacy) return;
        privacy.TargetedAdsSettingIsExposed = forSome = now;
    }
}
