using SkiaSharp;

namespace Gridwise.Ui;

/// <summary>Moves parts of a screen when the window changes between the page and the wide sheet.
/// On the page, each part has the position that it was built with.</summary>
public class ResponsiveLayout : Component
{
    private readonly List<(RectTransform Part, SKRect Place, float Scale)> places = [];
    private readonly Dictionary<RectTransform, SavedPlacement> onPage = [];
    private bool isWide;

    /// <summary>Raised after the window's shape has changed and all parts have been moved.</summary>
    public event Action? LayoutChanged;

    /// <summary>Sets a part's position on the wide sheet, relative to its parent.</summary>
    /// <param name="scale">Enlarges the part as a whole. The width and height are those before scaling.</param>
    public void Place(Component part, float left, float top, float width, float height, float scale = 1)
    {
        places.RemoveAll(place => place.Part == part.Rect);
        places.Add((part.Rect, SKRect.Create(left, top, width, height), scale));
        if (isWide)
            LayWide(places[^1]);
    }

    protected override void OnCreated()
    {
        World.ViewChanged += Follow;
        Follow();
    }

    protected override void OnDestroyed() => World.ViewChanged -= Follow;

    /// <summary>Moves the object itself, before its parts are moved.</summary>
    protected virtual void LayGround() { }

    private void Follow()
    {
        LayGround();
        isWide = WideSheet.IsShown;
        if (isWide)
            places.ForEach(LayWide);
        else
        {
            foreach (var (part, place) in onPage)
                if (!part.Node.Destroyed)
                    place.Restore(part);
            onPage.Clear();
        }
        LayoutChanged?.Invoke();
    }

    private void LayWide((RectTransform Part, SKRect Place, float Scale) part)
    {
        if (part.Part.Node.Destroyed)
            return;
        onPage.TryAdd(part.Part, SavedPlacement.Of(part.Part));
        Lay.Scaled(part.Part, part.Place.Left, part.Place.Top, part.Place.Width, part.Place.Height, part.Scale);
    }
}
