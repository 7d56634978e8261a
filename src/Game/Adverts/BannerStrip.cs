namespace Gridwise.Adverts;

/// <summary>The strip with a banner at the bottom of a page. The page shrinks to make room for it.</summary>
public sealed class BannerStrip : Component
{
    public const float Height = 152, PictureSide = 116, WordsWidth = 860, MarkWidth = 64, MarkGap = 16;

    private static readonly LiveComponent<BannerStrip> Live = new();

    private LoadedAdvert? advert;
    private Func<bool> isHeld = static () => false;
    private Action<ShowEnd>? ended;

    public static BannerStrip? Instance => Live.Value;

    // Set by the scene.
    public AdvertImage Picture { get; set; } = null!;
    public Text Title { get; set; } = null!;
    public Text Words { get; set; } = null!;
    public Text Look { get; set; } = null!;

    /// <summary>The animations of the strip and of the page above it.</summary>
    public Tween Rising { get; set; } = null!;
    public Tween PageShrinking { get; set; } = null!;

    /// <summary>The width available for title and text; set by the scene for the current layout.</summary>
    public (float Title, float Words) Room { get; set; } = (WordsWidth - MarkWidth - MarkGap, WordsWidth);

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
        Write();
        Node.Active = true;
        ComesOrGoes?.Invoke();
        Move(true);
    }

    /// <summary>Updates the texts for the available width.</summary>
    public void Write()
    {
        if (advert?.Advert.Published is not { } words) return;
        Fill(Title, words.Title, Room.Title);
        Fill(Words, words.Words, Room.Words);
        Look.Value = words.ButtonWords;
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

    /// <summary>Shortens a text to the available width, as an advert that is also shown full-screen may have longer ones.</summary>
    private static void Fill(Text text, string words, float room)
    {
        text.Value = Text.Escape(words);
        while (text.PreferredWidth * text.ShrinkTo / text.Size > room && words.LastIndexOf(' ') is > 0 and var end)
        {
            words = words[..end];
            text.Value = $"{Text.Escape(words)} …";
        }
    }

    private void End(ShowEnd end)
    {
        if (ended is not { } told) return;
        ended = null;
        Move(false);
        told(end);
    }

    /// <summary>Shows or hides the strip. It is only animated if the page is in view.</summary>
    private void Move(bool open)
    {
        foreach (var tween in (Tween[])[PageShrinking, Rising])
        {
            if (GameState.currentState != GameState.STATE.ShowingDailyPage) tween.Set(open);
            else if (open) tween.Open();
            else tween.Close();
        }
        if (!open && !Rising.IsPlaying) Rest();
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
