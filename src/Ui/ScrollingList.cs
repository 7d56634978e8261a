using System.Numerics;

namespace Gridwise.Ui;

/// <summary>A list in a scroll view. Only the visible lines have objects, which are taken from a pool and returned to it.</summary>
public sealed class ScrollingList<T> : Component
    where T : Component, IUIPoolObject
{
    private readonly Dictionary<int, T> shown = [];
    private readonly List<int> gone = [];

    /// <summary>The start of each line, followed by the end of the list.</summary>
    private float[] starts = [0];

    // Set by the scene.
    public ScrollView scrollRect { get; set; } = null!;
    public UIPool<T> Pool { get; set; } = null!;
    public LayoutAxis axis { get; set; } = LayoutAxis.Vertical;
    public float Spacing { get; set; }

    /// <summary>Returns the length of a line along the list.</summary>
    public Func<int, float> GetSize { get; set; } = static _ => 100;

    /// <summary>Fills the object that shows a line.</summary>
    public Action<T, int> Fill { get; set; } = static (_, _) => { };

    public int GetNumItems() => starts.Length - 1;

    /// <summary>The object that shows a line. Null if the line isn't visible.</summary>
    public T? GetItem(int index) => shown.GetValueOrDefault(index);

    private int Along => (int)axis;

    /// <summary>Sets the number of lines, updates the layout, and fills the visible lines again.</summary>
    public void Refresh(int count)
    {
        starts = new float[count + 1];
        for (var i = 0; i < count; i++)
            starts[i + 1] = starts[i] + GetSize(i) + (i < count - 1 ? Spacing : 0);
        var content = scrollRect.Content!.Rect;
        content.Pivot = new Vector2(0, 1);
        var size = content.Size;
        size[Along] = starts[count];
        content.Size = size;
        Pool.ReturnAllObjects();
        shown.Clear();
        ShowLines();
    }

    /// <summary>Call this after a line was inserted into the data.</summary>
    public void Insert(int index) => Change(index, 1);

    /// <summary>Call this after a line was removed from the data.</summary>
    public void Remove(int index) => Change(index, -1);

    /// <summary>Scrolls just far enough to make a line completely visible.</summary>
    public void ScrollTo(int index, float seconds = 0.3f)
    {
        var (from, to) = InView();
        var move = Math.Min(0, starts[index] - from) + Math.Max(0, EndOf(index) - to);
        scrollRect.ScrollTo(scrollRect.Position + Way(move), seconds);
        if (seconds <= 0)
            ShowLines();
    }

    protected override void OnCreated() => scrollRect.Moved += _ => ShowLines();

    protected override void OnResized() => ShowLines();

    /// <summary>Updates the list after a change. The visible lines stay in place, even if the change was above them.</summary>
    private void Change(int index, int by)
    {
        var above = starts[index] < InView().From;
        var before = starts[^1];
        Refresh(GetNumItems() + by);
        if (!above)
            return;
        scrollRect.Position += Way(starts[^1] - before);
        ShowLines();
    }

    private float EndOf(int index) => starts[index + 1] - (index < GetNumItems() - 1 ? Spacing : 0);

    /// <summary>Converts a distance along the list to a movement of the content, which is up or to the left.</summary>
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
        if (first < 0)
            first = Math.Max(0, ~first - 1);
        var last = first;
        while (last < GetNumItems() && starts[last] < to)
            last++;
        gone.Clear();
        foreach (var index in shown.Keys)
            if (index < first || index >= last)
                gone.Add(index);
        foreach (var index in gone)
        {
            Pool.ReturnObject(shown[index]);
            shown.Remove(index);
        }
        for (var index = first; index < last; index++)
        {
            if (shown.ContainsKey(index))
                continue;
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
