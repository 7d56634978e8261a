namespace Gridwise.Events.PhotoAlbum;

/// <summary>The album: one large page, and all pages small below it.</summary>
public sealed class PhotoAlbumViewer : EventScreen
{
    private int activePage;
    private bool rewardWaits;

    // Set by the scene.
    public Panel Sheet { get; set; } = null!;
    public Text largePageTitle { get; set; } = null!;
    public Text largePageNumber { get; set; } = null!;
    public IReadOnlyList<Photograph> largePagePhotos { get; set; } = [];
    public ScrollView Strip { get; set; } = null!;
    public Func<Node, PhotoAlbumMiniPage> MakeMiniPage { get; set; } = null!;

    private readonly List<PhotoAlbumMiniPage> minis = [];

    private PhotoAlbumEvent Album => (PhotoAlbumEvent)ActiveEvent!;

    /// <param name="overReward">The reward lies below, and comes when the album is closed.</param>
    public void ShowPage(PhotoAlbumEvent album, int page, bool overReward = false)
    {
        (activePage, rewardWaits) = (page, overReward);
        Show(album);
    }

    public void Clicked_Page(int page)
    {
        if (page < 0 || page >= Album.Pages.Count || page == activePage) return;
        activePage = page;
        Sfx.Play("LittleScroll");
        ShowActivePage();
    }

    protected override void OnShow()
    {
        while (minis.Count < Album.Pages.Count)
        {
            var (mini, page) = (MakeMiniPage(Strip.Content!), minis.Count);
            mini.Button.Clicked += () => Clicked_Page(page);
            minis.Add(mini);
        }
        ShowActivePage();
        if (Album.Completed && !rewardWaits) ShowReward();
    }

    protected override void OnFrame()
    {
        if (ActiveEvent is null) return;
        if (World.Input.WasPressed(Key.Left)) Clicked_Page(activePage - 1);
        else if (World.Input.WasPressed(Key.Right)) Clicked_Page(activePage + 1);
        else if (rewardWaits && World.Input.WasPressed(Key.Enter)) Clicked_Close();
    }

    private void ShowActivePage()
    {
        var (title, color) = Album.Pages[activePage];
        (largePageTitle.Value, largePageNumber.Value, Sheet.Color) = (Text.Escape(title), Numbers.Text(activePage + 1), color);
        for (var slot = 0; slot < largePagePhotos.Count; slot++) largePagePhotos[slot].Show(Album.GetPhoto(activePage, slot));
        for (var page = 0; page < minis.Count; page++)
        {
            minis[page].Node.Active = page < Album.Pages.Count;
            if (page < Album.Pages.Count) minis[page].Show(Album, page, page == activePage);
        }
        Strip.Reveal(minis[activePage].Node, 48);
    }
}
