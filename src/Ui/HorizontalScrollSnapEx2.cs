using System.Numerics;

namespace Gridwise.Ui;

/// <summary>Divides a scroll view into pages side by side, one for each child of its content.
/// After a drag or fling, it stops at a page, which is at most the next one. One step of the wheel turns one page.</summary>
public sealed class HorizontalScrollSnapEx2 : Component
{
    /// <summary>How many times the pages of a ring are repeated, half of them in each direction.</summary>
    private const int Rounds = 1001;

    private bool moving;

    /// <summary>The index of the page where the view is or is going. In a ring, it continues beyond the last page.</summary>
    private int goal;

    /// <summary>The scroll view. By default, the one of the same object.</summary>
    public ScrollView View
    {
        get => field ?? Get<ScrollView>()!;
        set;
    }

    public int StartingScreen { get; set; }

    /// <summary>The seconds for turning a page.</summary>
    public float TurnTime { get; set; } = Theme.ScreenTime;

    /// <summary>Whether the first page follows after the last one, so that the pages form a ring.</summary>
    public bool Wraps { get; set; }

    /// <summary>How many pages on each side of the visible ones stay active. Null for all.</summary>
    public int? KeptAwake { get; set; }

    // Optional controls that show the current page or turn pages; set by the scene.
    public PageDots? Pagination { get; set; }
    public Button? PrevButton { get; set; }
    public Button? NextButton { get; set; }

    /// <summary>The index of the page that fills most of the view.</summary>
    public int CurrentPage { get; private set; }

    public int PageCount => Pages.Count;

    public Node CurrentPageObject => Pages[CurrentPage];

    /// <summary>Raised when the pages start to move.</summary>
    public event Action? OnSelectionChangeStart;

    /// <summary>Raised when another page fills most of the view.</summary>
    public event Action<int>? OnSelectionPageChanged;

    /// <summary>Raised when the view starts to move to a page by itself, which may be several pages away.</summary>
    public event Action<int>? OnSelectionGoalChanged;

    /// <summary>Raised when the view has stopped at a page.</summary>
    public event Action<int>? OnSelectionChangeEnd;

    /// <summary>Raised when a page becomes active, which is before it is visible. Fill it then.</summary>
    public event Action<int, Node>? OnPageVisible;

    public event Action<int, Node>? OnPageNotVisible;

    private IReadOnlyList<Node> Pages => View.Content!.Children;

    private float Step => Rect.Width;

    private bool IsRing => Wraps && PageCount > 1;

    /// <summary>The view's position, in pages.</summary>
    private float Place => -View.Position.X / Step;

    /// <summary>Turns to the page after the current target, so that each of several quick presses counts.</summary>
    public void NextScreen() => Go(goal + 1, TurnTime);

    public void PreviousScreen() => Go(goal - 1, TurnTime);

    public void GoToScreen(int page)
    {
        if (page >= 0 && page < PageCount)
            Go(PlaceOf(page, goal), TurnTime);
    }

    /// <summary>Updates the layout, and shows a page without animation.</summary>
    public void Goto(int page)
    {
        var before = CurrentPage;
        StartingScreen = CurrentPage = Math.Clamp(page, 0, Math.Max(0, PageCount - 1));
        var size = new Vector2(Step * Math.Max(1, PageCount) * (IsRing ? Rounds : 1), Rect.Height);
        View.WheelStep = Step;
        View.Content!.Rect.Attach(new Vector2(0, 1), new Vector2(0, 1), default, size);
        Go(CurrentPage + (IsRing ? Rounds / 2 * PageCount : 0), 0);
        ShowPage();
        Pagination?.SetPage(CurrentPage + 1);
        if (CurrentPage != before)
            OnSelectionPageChanged?.Invoke(CurrentPage);
    }

    /// <summary>Adds a page at the end, or before another one. The visible page stays visible.</summary>
    public void AddChild(Node page, int? before = null)
    {
        var shown = PageCount > 0 ? CurrentPageObject : page;
        page.SetParent(View.Content);
        if (before is { } index)
            page.Index = index;
        Goto(shown.Index);
    }

    /// <summary>Removes and returns a page; null if there is none with this index. If it was visible, the next page is shown, or else the last.</summary>
    public Node? RemoveChild(int index)
    {
        if (index < 0 || index >= PageCount)
            return null;
        var page = Pages[index];
        page.SetParent(null);
        Goto(index < CurrentPage ? CurrentPage - 1 : CurrentPage);
        return page;
    }

    protected override void OnCreated()
    {
        (View.Horizontal, View.Vertical) = (true, false);
        View.Snap = Rest;
        View.Moved += _ => Follow();
        if (PrevButton is not null)
            PrevButton.Clicked += PreviousScreen;
        if (NextButton is not null)
            NextButton.Clicked += NextScreen;
    }

    protected override void OnStarted() => Goto(StartingScreen);

    protected override void OnResized()
    {
        if (PageCount > 0)
            Goto(CurrentPage);
    }

    /// <summary>If a press or the wheel has stopped the pages halfway, moves them on to the nearest one.</summary>
    protected override void OnFrame()
    {
        if (!moving || !View.AtRest || PageCount == 0)
            return;
        var nearest = (int)MathF.Round(Place);
        if (Math.Abs(Place - nearest) * Step > 0.5f)
        {
            Go(nearest, TurnTime);
            return;
        }
        goal = nearest;
        moving = false;
        OnSelectionChangeEnd?.Invoke(CurrentPage);
    }

    private void Go(int place, float seconds)
    {
        if (place < 0 || place >= PageCount * (IsRing ? Rounds : 1))
            return;
        goal = place;
        View.ScrollTo(View.Position with { X = -place * Step }, seconds);
        if (seconds > 0)
            OnSelectionGoalChanged?.Invoke(PageAt(place));
    }

    private void Follow()
    {
        if (PageCount == 0)
            return;
        if (!moving)
        {
            moving = true;
            OnSelectionChangeStart?.Invoke();
        }
        var before = CurrentPage;
        var place = (int)MathF.Round(Place);
        CurrentPage = PageAt(place);
        ShowPage();
        if (CurrentPage == before)
            return;
        Pagination?.SetPage(CurrentPage + 1);
        OnSelectionPageChanged?.Invoke(CurrentPage);
    }

    private int PageAt(int place) => IsRing ? (place % PageCount + PageCount) % PageCount : Math.Clamp(place, 0, PageCount - 1);

    /// <summary>The position of a page. In a ring, the one nearest to another position.</summary>
    private int PlaceOf(int page, float near) => IsRing ? page + PageCount * (int)MathF.Round((near - page) / PageCount) : page;

    private void ShowPage()
    {
        if (PrevButton is not null)
            PrevButton.Interactable = IsRing || CurrentPage > 0;
        if (NextButton is not null)
            NextButton.Interactable = IsRing || CurrentPage < PageCount - 1;
        for (var page = 0; page < PageCount; page++)
            Pages[page].Rect.Place(PlaceOf(page, Place) * Step, 0, Step, Rect.Height);
        if (KeptAwake is not { } near)
            return;
        // Deactivate pages first, as new ones may reuse their objects.
        Wake(false);
        Wake(true);

        void Wake(bool awake)
        {
            for (var index = 0; index < PageCount; index++)
            {
                var page = Pages[index];
                if (page.Active == awake || Math.Abs(PlaceOf(index, Place) - Place) < near + 0.999f != awake)
                    continue;
                page.Active = awake;
                (awake ? OnPageVisible : OnPageNotVisible)?.Invoke(index, page);
            }
        }
    }

    private Vector2 Rest(Vector2 glide)
    {
        goal = Math.Clamp((int)MathF.Round(-glide.X / Step), goal - 1, goal + 1);
        if (!IsRing)
            goal = Math.Clamp(goal, 0, PageCount - 1);
        OnSelectionGoalChanged?.Invoke(PageAt(goal));
        return glide with { X = -goal * Step };
    }
}
