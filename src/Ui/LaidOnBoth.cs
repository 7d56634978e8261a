using SkiaSharp;

namespace Gridwise.Ui;

/// <summary>Knows where parts of a screen lie on the wide sheet. On the page each keeps the place that it was built for.</summary>
public class LaidOnBoth : Component
{
    private readonly List<(RectTransform Part, SKRect Place, float Scale)> places = [];
    private readonly Dictionary<RectTransform, KeptPlace> onPage = [];
    private bool isWide;

    /// <summary>The window shows the other sheet, or has another shape, and all parts have followed.</summary>
    public event Action? Turned;

    /// <summary>Says where a part lies on the wide sheet, measured from its own parent.</summary>
    /// <param name="scale">Enlarges it as a whole; its size is that before.</param>
    public void Place(Component part, float left, float top, float width, float height, float scale = 1)
    {
        places.RemoveAll(place => place.Part == part.Rect);
        places.Add((part.Rect, SKRect.Create(left, top, width, height), scale));
        if (isWide) LayWide(places[^1]);
    }

    protected override void OnCreated()
    {
        World.ViewChanged += Follow;
        Follow();
    }

    protected override void OnDestroyed() => World.ViewChanged -= Follow;

    /// <summary>Lays what the parts stand on.</summary>
    protected virtual void LayGround() { }

    private void Follow()
    {
        LayGround();
        isWide = WideSheet.IsShown;
        if (isWide) places.ForEach(LayWide);
        else
        {
            foreach (var (part, place) in onPage)
                if (!part.Node.Destroyed) place.GiveBack(part);
            onPage.Clear();
        }
        Turned?.Invoke();
    }

    private void LayWide((RectTransform Part, SKRect Place, float Scale) part)
    {
        if (part.Part.Node.Destroyed) return;
        onPage.TryAdd(part.Part, KeptPlace.Of(part.Part));
        Lay.Scaled(part.Part, part.Place.Left, part.Place.Top, part.Place.Width, part.Place.Height, part.Scale);
    }
}
