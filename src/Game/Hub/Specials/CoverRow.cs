using System.Numerics;

namespace Gridwise.Hub;

/// <summary>A row of covers that scrolls sideways. Only creates as many covers as are visible at once.</summary>
public sealed class CoverRow : Component
{
    public const float Step = 276;

    private readonly List<HUBSpecialIssue> covers = [];
    private IReadOnlyList<Issue> issues = [];
    private float start;

    // Set by the scene.
    public required ScrollView Scroller { get; init; }

    /// <summary>Creates a cover as the child of an object.</summary>
    public required Func<Node, HUBSpecialIssue> MakeCover { get; init; }

    /// <summary>Shown if the row has no covers; may be null.</summary>
    public Node? Empty { get; set; }

    /// <summary>The margin around the covers, for their shadows.</summary>
    public float Edge { get; set; }

    /// <summary>The width available for covers.</summary>
    public float Width
    {
        set
        {
            var room = value - Step + HUBSpecialIssue.Width + 2 * Edge;
            if (Rect.Width == room)
                return;
            Rect.Width = room;
            ShowCovers();
        }
    }

    /// <summary>Scrolls to the cover of an issue, if the row has it.</summary>
    public void Reveal(Issue issue)
    {
        if (issues.ToList().IndexOf(issue) is not (>= 0 and var place))
            return;
        var (left, right) = (start + place * Step - Edge, start + place * Step + HUBSpecialIssue.Width + Edge);
        var seen = -Scroller.Position.X;
        if (left < seen)
            Scroller.ScrollTo(new(-left, 0));
        else if (right > seen + Scroller.Rect.Width)
            Scroller.ScrollTo(new(Scroller.Rect.Width - right, 0));
    }

    protected override void OnCreated() => Scroller.Moved += _ => ShowCovers();

    /// <param name="before">The space to leave free before the covers.</param>
    public void Show(IReadOnlyList<Issue> shown, float before = 0)
    {
        (issues, start) = (shown, Edge + before);
        Empty?.Active = issues.Count == 0;
        var content = Scroller.Content!.Rect;
        content.SizeOffset = new Vector2(start + Math.Max(0, issues.Count * Step - (Step - HUBSpecialIssue.Width)) + Edge, content.SizeOffset.Y);
        ShowCovers();
    }

    private void ShowCovers()
    {
        var content = Scroller.Content!;
        var width = Scroller.Rect.Width;
        while (covers.Count < Math.Min(issues.Count, (int)(width / Step) + 2))
            covers.Add(MakeCover(content));
        var left = -Scroller.Position.X - start;
        var first = Math.Max(0, (int)MathF.Floor(left / Step));
        var last = Math.Min(issues.Count - 1, (int)MathF.Floor((left + width) / Step));
        for (var i = 0; i < covers.Count; i++)
        {
            // Reuse each cover for every n-th issue, so that scrolling by one issue changes only one cover.
            var place = first + ((i - first) % covers.Count + covers.Count) % covers.Count;
            var cover = covers[i];
            cover.Node.Active = place <= last;
            if (place > last)
                continue;
            cover.Rect.Place(start + place * Step, Edge, HUBSpecialIssue.Width, HUBSpecialIssue.Height);
            cover.Configure(issues[place]);
        }
    }
}
