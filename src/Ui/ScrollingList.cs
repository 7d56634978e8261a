using System.Numerics;

namespace Gridwise.Ui;

/// <summary>A list of any length in a scroll view. Only the lines in view are objects; they come from a pool and go back to it.</summary>
public sealed class ScrollingList<T> : Component where T : Component, IUIPoolObject
{
    private readonly Dictionary<int, T> shown = [];
    private readonly List<int> gone = [];

    /// <summary>Where each line begins, and after the last where the list ends.</summary>
    private float[] starts = [0];

    // Set by the scene.
    public ScrollView scrollRect { get; set; } = null!;
    public UIPool<T> Pool { get; set; } = null!;
    public LayoutAxis axis { get; set; } = LayoutAxis.Vertical;
    public float Spacing { get; set; }

    /// <summary>The room a line takes along the list.</summary>
    public Func<int, float> GetSize { get; set; } = static _ => 100;

    /// <summary>Writes a line's content into the object that shows it now.</summary>
    public Action<T, int> Fill { get; set; } = static (_, _) => { };

    public int GetNumItems() => starts.Length - 1;

    /// <summary>The object that shows a line, or null while it is out of view.</summary>
    public T? GetItem(int index) => shown.GetValueOrDefault(index);

    private int Along => (int)axis;

    /// <summary>Lays the list out anew, with so many lines, and fills those in view again.</summary>
    public void Refresh(int count)
    {
        starts = new float[count + 1];
        for (var i = 0; i < count; i++) starts[i + 1] = starts[i] + GetSize(i) + (i < count - 1 ? Spacing : 0);
        var content = scrollRect.Content!.Rect;
        content.Pivot = new Vector2(0, 1);
        var size = content.Size;
        size[Along] = starts[count];
        content.Size = size;
        Pool.ReturnAllObjects();
        shown.Clear();
        ShowLines();
    }

    /// <summary>The content has a new line at this place.</summary>
    public void Insert(int index) => Change(index, 1);

    /// <summary>The content has lost the line at this place.</summary>
    public void Remove(int index) => Change(index, -1);

    /// <summary>Scrolls just as far as needed to show a line whole.</summary>
    public void ScrollTo(int index, float seconds = 0.3f)
    {
        var (from, to) = InView();
        var move = Math.Min(0, starts[index] - from) + Math.Max(0, EndOf(index) - to);
        scrollRect.ScrollTo(scrollRect.Position + Way(move), seconds);
        if (seconds <= 0) ShowLines();
    }

    protected override void OnCreated() => scrollRect.Moved += _ => ShowLines();

    protected override void OnResized() => ShowLines();

    /// <summary>What is in view stays in view, also when lines come or go above it.</summary>
    private void Change(int index, int by)
    {
        var above = starts[index] < InView().From;
        var before = starts[^1];
        Refresh(GetNumItems() + by);
        if (!above) return;
        scrollRect.Position += Way(starts[^1] - before);
        ShowLines();
    }

    private float EndOf(int index) => starts[index + 1] - (index < GetNumItems() - 1 ? Spacing : 0);

    /// <summary>A distance along the list as the content moves: up, or to the left.</summary>
    private Vector2 Way(float distance) => axis == LayoutAxis.Vertical ? new Vector2(0, distance) : new Vector2(-distance, 0);

    private (float From, float To) InView()
    {
        var content = scrollRect.Content!.Rect.LocalPosition;
        var corner = new Vector2(scrollRect.Viewport.Rect.LocalMin.X, scrollRect.Viewport.Rect.LocalMax.Y);
        var from = axis == LayoutAxis.Vertical ? content.Y - corner.Y : corner.X - content.X;
        return (from, from + scrollRect.Viewport.Rect.Size[Along]);
    }

    private void ShowLines()
    {
        var (from, to) = InView();
        var first = Array.BinarySearch(starts, from);
        if (first < 0) first = Math.Max(0, ~first - 1);
        var last = first;
        while (last < GetNumItems() && starts[last] < to) last++;
        gone.Clear();
        foreach (var index in shown.Keys)
            if (index < first || index >= last) gone.Add(index);
        foreach (var index in gone)
        {
            Pool.ReturnObject(shown[index]);
            shown.Remove(index);
        }
        for (var index = first; index < last; index++)
        {
            if (shown.ContainsKey(index)) continue;
            var item = shown[index] = Pool.GetObject(scrollRect.Content!);
            var rect = item.Rect;
            var size = scrollRect.Content!.Rect.Size;
            size[Along] = EndOf(index) - starts[index];
            var place = Way(-starts[index]);
            rect.Place(place.X, -place.Y, size.X, size.Y);
            Fill(item, index);
        }
    }
}
