namespace Gridwise.Hub;

/// <summary>A day's ring, large enough to print each puzzle's name on its arc. Clicking an arc selects its puzzle.</summary>
public sealed class HUBDay_Titles : Component
{
    private const int Many = 12;
    private const float Letters = 32;
    private const float SmallLetters = 28;

    private readonly List<DayArc> arcs = [];

    /// <summary>The text in the middle of the ring.</summary>
    public Text? Centre { get; set; }

    /// <summary>Shown in place of the arcs once the day is completed, unless one of its puzzles is being played again.</summary>
    public Rosette? Medal { get; set; }

    /// <summary>The colour of arcs for puzzles that haven't been begun.</summary>
    public Color NotBegun { get; set; } = Theme.Page;

    /// <summary>Whether the keyboard can select arcs, and the names get smaller if there are many puzzles.</summary>
    public bool LiesOpen { get; set; }

    public event Action<PuzzleOnAPage>? Chosen;

    public void Show(HUBDay day)
    {
        var hasMedal = Medal is not null && day is { Completed: true, AnyInProgress: false };
        Medal?.Node.Active = hasMedal;
        Centre?.Color = hasMedal ? Theme.OnGold : Theme.Ink;
        var count = hasMedal ? 0 : day.Segments.Count;
        while (arcs.Count < count)
            arcs.Add(MakeArc());
        for (var i = 0; i < arcs.Count; i++)
        {
            arcs[i].Node.Active = i < count;
            if (i >= count)
                continue;
            arcs[i].LetterSize = LiesOpen && count >= Many ? SmallLetters : Letters;
            arcs[i].Show(day.Segments[i].Puzzle, day.Wobbles(day.Segments[i]), i, count, Rect.Width, NotBegun);
        }
    }

    public void SetCentreText(string title) => Centre?.Value = title;

    private DayArc MakeArc()
    {
        var arc = new Node("Arc", Node).Add<DayArc>();
        arc.Node.Add<Button>(button => (button.TakesFocus, button.Tints) = (LiesOpen, DayArc.Shades)).Clicked += () => Chosen?.Invoke(arc.Puzzle);
        return arc;
    }
}
