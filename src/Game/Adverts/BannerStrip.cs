namespace Gridwise.Adverts;

/// <summary>The strip with a banner at the bottom of a page. The page shrinks to make room for it.</summary>
public sealed class BannerStrip : Component
{
    public const float Height = 152;
    public const float PictureSide = 116;
    public const float WordsWidth = 860;
    public const float MarkWidth = 64;
    public const float MarkGap = 16;

    private static readonly LiveComponent<BannerStrip> Live = new();

    private LoadedAdvert? advert;
    private Func<bool> isHeld = static () => false;
    private Action<ShowEnd>? ended;

    public static BannerStrip? Instance => Live.Value;

    public required AdvertImage Picture { get; init; }
    public required Text Title { get; init; }
    public required Text Words { get; init; }
    public required Text Look { get; init; }

    /// <summary>The animations of the strip and of the page above it.</summary>
    public required Tween Rising { get; init; }
    public required Tween PageShrinking { get; init; }

    /// <summary>Raised when the strip has appeared or disappeared.</summary>
    public event Action? ComesOrGoes;

    /// <summary>Whether its advert has ended or was withdrawn.</summary>
    public bool IsOver => advert is not null && !isHeld();

    /// <param name="held">Returns whether the advert is still valid.</param>
    /// <param name="action">Called once, when the banner ends.</param>
    public void Show(LoadedAdvert shown, Func<bool> held, Action<ShowEnd> action)
    {
        Hide();
        Rest();
        (advert, isHeld, ended) = (shown, held, action);
        Picture.Show(shown);
        if (shown.Advert.Published is { } words)
            (Title.Value, Words.Value, Look.Value) = (Text.Escape(words.Title), Text.Escape(words.Words), words.ButtonWords);
        Node.Active = true;
        ComesOrGoes?.Invoke();
        Move(true);
    }

    public void Hide() => End(ShowEnd.Left);

    public void Clicked_Look()
    {
        Sfx.Play("SelectPuzzle");
        advert?.Advert.Offer.Open();
    }

    public void Clicked_Close()
    {
        Sfx.Play("ButtonBack");
        BannerAds.Instance?.HideForToday();
    }

    protected override void OnCreated()
    {
        Live.Value = this;
        Rising.CloseDone += Rest;
        Rising.Set(false);
        Node.Active = false;
    }

    private void End(ShowEnd end)
    {
        if (ended is not { } told)
            return;
        ended = null;
        Move(false);
        told(end);
    }

    /// <summary>Shows or hides the strip. It is only animated if the page is in view.</summary>
    private void Move(bool open)
    {
        foreach (var tween in (Tween[])[PageShrinking, Rising])
        {
            if (GameState.currentState != GameState.STATE.ShowingDailyPage)
                tween.Set(open);
            else if (open)
                tween.Open();
            else
                tween.Close();
        }
        if (!open && !Rising.IsPlaying)
            Rest();
    }

    private void Rest()
    {
        Node.Active = false;
        Picture.Show(null);
        advert?.Dispose();
        advert = null;
        ComesOrGoes?.Invoke();
    }
}
