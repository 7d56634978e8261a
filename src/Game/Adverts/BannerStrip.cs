namespace Gridwise.Adverts;

/// <summary>The strip at the foot of a page that shows a banner. The page makes room for it.</summary>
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

    /// <summary>Brings the strip, and shrinks the page above it.</summary>
    public Tween Rising { get; set; } = null!;
    public Tween PageShrinking { get; set; } = null!;

    /// <summary>How much title and words have; set by the scene for the sheet that shows.</summary>
    public (float Title, float Words) Room { get; set; } = (WordsWidth - MarkWidth - MarkGap, WordsWidth);

    /// <summary>It has come or gone, and others can have its place.</summary>
    public event Action? ComesOrGoes;

    /// <summary>Its advert is over, or was taken back.</summary>
    public bool IsOver => advert is not null && !isHeld();

    /// <param name="held">Whether the advert is still to be seen.</param>
    /// <param name="action">Told the end, once.</param>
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

    /// <summary>Writes as much as there is room for now.</summary>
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

    /// <summary>Shows as much as there is room for: an advert that also fills the window may have more to say.</summary>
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

    /// <summary>Only a page that stands before the player glides.</summary>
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
