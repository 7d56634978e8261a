namespace Gridwise.Events.PhotoAlbum;

/// <summary>The screen with the album: one large page, and thumbnails of all pages below it. On the wide sheet, two pages are open.</summary>
public sealed class PhotoAlbumViewer(EventScreenParts parts) : EventScreen(parts)
{
    private int activePage;
    private bool rewardWaits;

    // Set by the scene.
    /// <summary>The two pages of the open album. In a tall window, only the first is visible.</summary>
    public IReadOnlyList<AlbumPage> Pages { get; set; } = [];
    public ScrollView Strip { get; set; } = null!;

    /// <summary>Continues to the reward once the album is full.</summary>
    public Button Claim { get; set; } = null!;

    /// <summary>The frame around the thumbnails of the open pages.</summary>
    public Graphic OpenFrame { get; set; } = null!;
    public Action<PhotoAlbumViewer, IReadOnlyList<PhotoAlbumMiniPage>> LayMiniPages { get; set; } = null!;

    /// <summary>Lays out the header above the page, or above the reward.</summary>
    public Action LayHead { get; set; } = null!;
    public Func<Node, PhotoAlbumMiniPage> MakeMiniPage { get; set; } = null!;

    private readonly List<PhotoAlbumMiniPage> minis = [];

    private static int PagesOpen => WideSheet.IsShown ? 2 : 1;

    /// <summary>The left one of the open pages.</summary>
    public int FirstPage => activePage / PagesOpen * PagesOpen;

    private PhotoAlbumEvent Album => (PhotoAlbumEvent)ActiveEvent!;

    /// <param name="overReward">Whether the album covers its reward, which is shown when the album is closed.</param>
    public void ShowPage(PhotoAlbumEvent album, int page, bool overReward = false)
    {
        (activePage, rewardWaits) = (page, overReward);
        Show(album);
    }

    public void Clicked_Page(int page)
    {
        if (page < 0 || page >= Album.Pages.Count || page / PagesOpen == activePage / PagesOpen)
            return;
        activePage = Album.LatestPage = page;
        Sfx.Play("LittleScroll");
        ShowActivePage();
    }

    public void SheetTurned()
    {
        if (ActiveEvent is null || minis.Count == 0)
            return;
        ShowActivePage();
        LayHead();
    }

    protected override void OnShow()
    {
        while (minis.Count < Album.Pages.Count)
        {
            var (mini, page) = (MakeMiniPage(Strip.Content!), minis.Count);
            mini.Button.Clicked += () => Clicked_Page(page);
            minis.Add(mini);
        }
        Hint?.Active = Album.Pieces.Exists(static photo => !photo.Collected);
        Claim.Node.Active = rewardWaits;
        ShowActivePage();
        if (Album.Completed && !rewardWaits)
            ShowReward();
        LayHead();
    }

    protected override void OnFrame()
    {
        if (ActiveEvent is null)
            return;
        if (World.Input.WasPressed(Key.Left))
            Clicked_Page(FirstPage - PagesOpen);
        else if (World.Input.WasPressed(Key.Right))
            Clicked_Page(FirstPage + PagesOpen);
        else if (rewardWaits && World.Input.WasPressed(Key.Enter))
            Clicked_Close();
    }

    private void ShowActivePage()
    {
        Pages[0].Show(Album, FirstPage);
        if (PagesOpen == 1)
            Pages[1].Node.Active = false;
        else
            Pages[1].Show(Album, FirstPage + 1);
        LayMiniPages(this, minis.GetRange(0, Album.Pages.Count));
        for (var page = 0; page < minis.Count; page++)
        {
            minis[page].Node.Active = page < Album.Pages.Count;
            if (page < Album.Pages.Count)
                minis[page].Show(Album, page, PagesOpen == 1 && page == activePage);
        }
        Strip.Reveal(minis[activePage].Node, 48);
    }
}
