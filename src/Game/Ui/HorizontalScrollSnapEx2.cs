using System.Numerics;

namespace Gridwise.Ui;

/// <summary>Turns a scroll view into pages side by side: each child of its content is one. A drag or fling comes to rest on a page, the next one at most.</summary>
public sealed class HorizontalScrollSnapEx2 : Component
{
    private bool moving;
    private int settled;

    /// <summary>The scroll view; the object's own by default.</summary>
    public ScrollView View { get => field ?? Get<ScrollView>()!; set; }

    public int StartingScreen { get; set; }

    /// <summary>Seconds that a turned page takes.</summary>
    public float TurnTime { get; set; } = Theme.ScreenTime;

    /// <summary>How many pages on each side of the current one stay awake; null for all.</summary>
    public int? KeptAwake { get; set; }

    // What shows and turns the pages, if there is any; set by the scene.
    public PageDots? Pagination { get; set; }
    public Button? PrevButton { get; set; }
    public Button? NextButton { get; set; }

    /// <summary>The page that fills most of the view, from 0.</summary>
    public int CurrentPage { get; private set; }

    public int PageCount => View.Content!.Children.Count;

    public Node CurrentPageObject => View.Content!.Children[CurrentPage];

    /// <summary>The pages begin to move.</summary>
    public event Action? OnSelectionChangeStart;

    /// <summary>Another page fills most of the view.</summary>
    public event Action<int>? OnSelectionPageChanged;

    /// <summary>A page has come to rest.</summary>
    public event Action<int>? OnSelectionChangeEnd;

    /// <summary>A page is awake now; fill it before it is seen.</summary>
    public event Action<int, Node>? OnPageVisible;

    public event Action<int, Node>? OnPageNotVisible;

    private float Step => Rect.Width;

    public void NextScreen() => GoToScreen(CurrentPage + 1);

    public void PreviousScreen() => GoToScreen(CurrentPage - 1);

    public void GoToScreen(int page) => Go(page, TurnTime);

    /// <summary>Lays the pages out anew and shows one of them at once.</summary>
    public void Goto(int page)
    {
        LayOut();
        var before = CurrentPage;
        CurrentPage = Math.Clamp(page, 0, Math.Max(0, PageCount - 1));
        Go(CurrentPage, 0);
        ShowPage();
        if (CurrentPage != before) OnSelectionPageChanged?.Invoke(CurrentPage);
    }

    protected override void OnCreated()
    {
        (View.Horizontal, View.Vertical) = (true, false);
        View.Snap = Rest;
        View.Moved += _ => Follow();
        if (PrevButton is not null) PrevButton.Clicked += PreviousScreen;
        if (NextButton is not null) NextButton.Clicked += NextScreen;
    }

    protected override void OnStarted() => Goto(StartingScreen);

    protected override void OnResized()
    {
        if (PageCount > 0) Goto(CurrentPage);
    }

    private void Go(int page, float seconds)
    {
        if (page < 0 || page >= PageCount) return;
        View.ScrollTo(View.Position with { X = -page * Step }, seconds);
        settled = page;
    }

    private void LayOut()
    {
        var content = View.Content!;
        content.Rect.Hang(new Vector2(0, 1), new Vector2(0, 1), default, new Vector2(Step * Math.Max(1, PageCount), Rect.Height));
        for (var i = 0; i < PageCount; i++) content.Children[i].Rect.Place(i * Step, 0, Step, Rect.Height);
    }

    private void Follow()
    {
        if (!moving)
        {
            moving = true;
            OnSelectionChangeStart?.Invoke();
        }
        var place = -View.Position.X / Step;
        var page = Math.Clamp((int)MathF.Round(place), 0, Math.Max(0, PageCount - 1));
        if (page != CurrentPage)
        {
            CurrentPage = page;
            ShowPage();
            OnSelectionPageChanged?.Invoke(page);
        }
        if (View.Dragging || Math.Abs(place - settled) * Step > 0.5f) return;
        moving = false;
        OnSelectionChangeEnd?.Invoke(CurrentPage);
    }

    private void ShowPage()
    {
        Pagination?.SetPage(CurrentPage + 1);
        if (PrevButton is not null) PrevButton.Interactable = CurrentPage > 0;
        if (NextButton is not null) NextButton.Interactable = CurrentPage < PageCount - 1;
        if (KeptAwake is not { } near) return;
        for (var i = 0; i < PageCount; i++)
        {
            var page = View.Content!.Children[i];
            var awake = Math.Abs(i - CurrentPage) <= near;
            if (page.Active == awake) continue;
            page.Active = awake;
            (awake ? OnPageVisible : OnPageNotVisible)?.Invoke(i, page);
        }
    }

    private Vector2 Rest(Vector2 glide)
    {
        settled = Math.Clamp((int)MathF.Round(-glide.X / Step), Math.Max(0, settled - 1), Math.Min(PageCount - 1, settled + 1));
        return glide with { X = -settled * Step };
    }
}
