using System.Numerics;

namespace Gridwise.Wallet;

/// <summary>The player's level, points and achievements: a bar above each page, a strip on the home screen, and the whole page,
/// which opens from both.</summary>
public sealed class PlayerProgress : Component
{
    private const float OpenTop = 210;
    private const float OpenHeight = 1830;
    private const float SideMargin = 48;

    private readonly List<AwardedEvent> awardedEventList = [];
    private RectTransform? origin;
    private float shown = -1;

    // Set by the scene.
    /// <summary>The bar above the tiles of a page.</summary>
    public Panel ClosedBar { get; set; } = null!;
    public BrightnessBar brightnessBar { get; set; } = null!;

    /// <summary>The strip on the home screen.</summary>
    public LevelHead Strip { get; set; } = null!;
    public Tween StripMotion { get; set; } = null!;

    /// <summary>The whole page.</summary>
    public Node Sheet { get; set; } = null!;
    public PanelLayer Place { get; set; } = null!;
    public LevelHead Head { get; set; } = null!;
    public Tween openClosePanel { get; set; } = null!;
    public CanvasGroup Backdrop { get; set; } = null!;
    public ScrollView verticalScroller { get; set; } = null!;
    public IReadOnlyList<PointsSource> Sources { get; set; } = [];
    public IReadOnlyList<Achievement> achievements { get; set; } = [];
    public HUBStats Statistics { get; set; } = null!;
    public Text xpPoints { get; set; } = null!;
    public Text achievementBriefText1 { get; set; } = null!;

    public Node noAwardedEvents { get; set; } = null!;
    public Func<AwardedEvent> MakeMedal { get; set; } = null!;
    public EventDetails? Details { get; set; }

    public bool IsOpen => openClosePanel.IsOpen;

    /// <summary>Matches the bar's background to that of the page.</summary>
    public void ColorClosed(Color color, float duration) => ClosedBar.GlideTo(color, duration);

    /// <summary>Closes everything before a game opens.</summary>
    public void FadeOut() => SetToStart();

    /// <summary>Shows the strip on the home screen.</summary>
    public void OpenMini()
    {
        Strip.Node.Active = true;
        StripMotion.Open();
    }

    /// <summary>Hides the strip, to make space for a panel of the home screen.</summary>
    public void CloseMini(bool animated)
    {
        if (animated && Strip.Node.ActiveInTree)
            StripMotion.Close();
        else
        {
            StripMotion.Set(false);
            Strip.Node.Active = false;
        }
        if (IsOpen)
            ClickedClose();
    }

    public void UpdateXP(bool animate)
    {
        if (!GameSaveManager.Stats.XP_Active)
            return;
        brightnessBar.UpdateXP(animate);
        Strip.UpdateXP(animate);
        if (IsOpen)
            UpdateStats();
    }

    /// <summary>Updates the whole page, if it is open. Otherwise that happens when it opens.</summary>
    public void UpdateStats()
    {
        if (!IsOpen)
            return;
        var statistics = GameSaveManager.Stats;
        Head.UpdateXP(false);
        foreach (var source in Sources)
            source.UpdateFrom(statistics);
        xpPoints.Value = BrightnessBar.Named(statistics.XP);
        foreach (var row in achievements)
            row.UpdateFromStats(0);
        ConfigureCompletedEvents();
        Statistics.ShowGameStats(statistics);
        var nearest = statistics.FindNearestAchievement(out var distance);
        achievementBriefText1.Value = StringTable.Get("ladder_nearest", PuzzleDataManager.GetPuzzleName(nearest), StringTable.Count("count_puzzles", distance));
    }

    /// <summary>Shows a medal for each event that the player has finished.</summary>
    public void ConfigureCompletedEvents()
    {
        var wanted = GameSaveManager.GetEventSaves().Where(static save => save.Value).Select(static save => save.Key).ToHashSet();
        foreach (var medal in awardedEventList.FindAll(medal => !wanted.Remove(medal.ID)))
        {
            awardedEventList.Remove(medal);
            medal.Node.Destroy();
        }
        foreach (var id in wanted)
        {
            var medal = MakeMedal();
            if (medal.Setup(id))
                awardedEventList.Add(medal);
            else
                medal.Node.Destroy();
        }
        noAwardedEvents.Active = awardedEventList.Count == 0;
    }

    public void Clicked_ShowEventDetails(int id)
    {
        if (Details is null || PuzzleEvents.Instance?.EventAwards.GetValueOrDefault(id) is not { } award)
            return;
        Sfx.Play("PopupOn");
        Details.Show(award);
        PopupController.Instance?.ShowCustomPopup(Details);
    }

    public void SetToStart()
    {
        openClosePanel.Set(false);
        Rest();
    }

    public void SetToEnd()
    {
        Sheet.Active = Backdrop.Node.Active = true;
        openClosePanel.Set(true);
        UpdateStats();
    }

    public void ClickedStrip() => ClickedOpen(Strip.Rect);

    /// <summary>Opens the page, or closes it: on the wide sheet, the bar stays visible beside the tiles.</summary>
    public void ClickedBar()
    {
        if (IsOpen)
            ClickedClose();
        else
            ClickedOpen(ClosedBar.Rect);
    }

    public void ClickedClose()
    {
        if (!IsOpen)
            return;
        Sfx.Play("ButtonBack");
        openClosePanel.Close();
    }

    protected override void OnCreated()
    {
        openClosePanel.CloseDone += Rest;
        StripMotion.CloseDone += () => Strip.Node.Active = false;
        StripMotion.Set(true);
        Rest();
    }

    protected override void OnFrame()
    {
        if (!Sheet.Active || openClosePanel.Progress == shown)
            return;
        shown = openClosePanel.Progress;
        var share = Curve.Ease(shown);
        var (left, top, size) = Place.Left is { } beside
            ? (beside, PanelLayer.Top, new(PanelLayer.Side))
            : (SideMargin, OpenTop, new Vector2(World.Width - 2 * SideMargin, OpenHeight + World.Longer));
        if (origin is not null)
        {
            var corner = Place.Rect.ToDrawing(origin.FromDrawing(default));
            (left, top, size) = (float.Lerp(corner.X, left, share), float.Lerp(corner.Y, top, share), Vector2.Lerp(origin.Size, size, share));
        }
        Sheet.Rect.Place(left, top, size.X, size.Y);
        Backdrop.Alpha = share;
    }

    /// <summary>Opens the whole page with an animation that starts at the clicked bar or strip.</summary>
    private void ClickedOpen(RectTransform from)
    {
        if (Tutorial.IsActive || openClosePanel.IsPlaying || IsOpen)
            return;
        Sfx.Play("PopupOn");
        origin = from;
        Place.Arrange();
        Sheet.Active = Backdrop.Node.Active = true;
        openClosePanel.Open();
        Layers.Show(LayerKind.Panel, this, () => IsOpen, ClickedClose);
        verticalScroller.NormalisedY = 1;
        UpdateStats();
    }

    /// <summary>Draws the page again after its place has changed.</summary>
    public void Redraw() => shown = -1;

    private void Rest()
    {
        shown = -1;
        Sheet.Active = Backdrop.Node.Active = false;
    }
}
