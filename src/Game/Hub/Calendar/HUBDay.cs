using System.Globalization;
using SkiaSharp;

namespace Gridwise.Hub;

/// <summary>One page as a small round cell: the number of the day, and a ring with an arc for each puzzle.
/// Once all are solved, a medal replaces the ring.</summary>
public sealed class HUBDay : Graphic
{
    private const int MarkWobbles = 3;
    private const float MarkWidth = 4;
    private const float MarkSwell = 5;
    private const float Wobble = 0.4f;
    private const float WobbleSwell = 0.4f;
    private const float MonthLine = 0.56f;

    /// <summary>The seconds without input after which nothing wobbles any more, as that would keep the game busy while nobody plays.</summary>
    private const float Patience = 30;
    private const float Faded = 0.15f;
    private const float ArcShare = 0.9f;
    private const float RingGoes = 0.9f;

    private static readonly Color OnMedal = Color.Bytes(148, 105, 42);
    private static readonly Color OnFadedMedal = Color.Bytes(84, 46, 0).Fade(0.8f);
    public static readonly Gradient SunShine = Gradient.Down(Color.Bytes(250, 150, 44), Color.Bytes(226, 92, 34));

    private readonly List<Segment> segments = [];
    private bool highlighted;
    private bool available;
    private bool wobbles;
    private bool anyInProgress;
    private PuzzleOnAPage? pointedAt;
    private Routine? wobbling;
    private float gold = 1;
    private float medal = 1;
    private float mark;

    /// <summary>The sizes and colours to draw it with; set by the scene.</summary>
    public DayLook Look { get; set; } = DayLook.Calendar;

    /// <summary>The button that opens the page. Disabled for days in the future. Set by the scene.</summary>
    public Button? Button { get; set; }

    public PageDefinition? pageDef { get; private set; }

    /// <summary>The number shown, from 1.</summary>
    public int Day { get; private set; }

    public bool Weekend { get; private set; }

    public bool IsToday { get; private set; }

    /// <summary>Whether all puzzles of the page are solved.</summary>
    public bool Completed { get; private set; }

    /// <summary>Whether the day is today or earlier.</summary>
    public bool Available
    {
        get => available;
        private set
        {
            available = value;
            if (Button is not null)
                Button.Interactable = value;
        }
    }

    /// <summary>Whether the ring shows a search.</summary>
    public bool ShowingSearch { get; private set; }

    public IReadOnlyList<Segment> Segments => segments;

    /// <summary>Whether a puzzle of a completed day is being played again.</summary>
    public bool AnyInProgress => anyInProgress;

    /// <summary>Whether to print month and year below the day, for use outside the calendar.</summary>
    public bool NamesMonth { get; set; }

    /// <summary>Whether to repaint wobbling arcs in this frame. Every second one is enough, and a whole month may wobble at once.</summary>
    public static bool WobbleIsDue(World world) => world.Clock.Frame % 2 == 0 && world.Input.IdleSeconds < Patience;

    /// <summary>How far a wobbling arc has swollen, from 0 to 1.</summary>
    public static float SwellAt(double time) => 0.5f + 0.5f * MathF.Sin((float)(time % Wobble) * MathF.Tau / Wobble);

    /// <summary>Whether a puzzle's arc wobbles: an unsolved one that was searched for, or is highlighted.</summary>
    public bool Wobbles(Segment segment) => (ShowingSearch ? segment.Found : segment.Puzzle == pointedAt) && !segment.Puzzle.cache_Completed;

    /// <summary>Shows a page as a day of the month.</summary>
    public void Show(int day, PageDefinition? page, bool isAvailable, bool weekend = false, bool isToday = false)
    {
        Day = day;
        pageDef = page;
        Weekend = weekend;
        IsToday = isToday;
        Available = isAvailable;
        Node.Active = true;
        UpdateProgess();
    }

    /// <summary>Highlights the selected day. The highlight wobbles only for a moment, as an endless animation would keep the game busy.</summary>
    public void SetHighlight(bool show)
    {
        if (highlighted == show)
            return;
        Set(ref highlighted, show);
        wobbling?.Stop();
        mark = 0;
        if (show && Node.ActiveInTree)
            wobbling = Run(Animations.Steps(MarkWobbles * Wobble, share =>
                {
                    mark = MathF.Pow(MathF.Sin(share * MarkWobbles * MathF.PI), 2);
                    Repaint();
                }));
    }

    /// <summary>Reads again which puzzles are solved.</summary>
    public void UpdateProgess()
    {
        segments.Clear();
        ShowingSearch = wobbles = false;
        pointedAt = null;
        gold = medal = 1;
        foreach (var puzzle in pageDef?.Puzzles ?? [])
        {
            if (puzzle.Type < PuzzleType.Codeword)
                continue;
            if (Available)
                puzzle.cache_Completed = PuzzleDataManager.instance!.IsPuzzleAwarded(puzzle.Type, puzzle.ID, out puzzle.cache_InProgress);
            segments.Add(new Segment(puzzle, true));
        }
        Completed = Available && segments.TrueForAll(segment => segment.Puzzle.cache_Completed);
        anyInProgress = segments.Exists(segment => segment.Puzzle.cache_InProgress);
        Repaint();
    }

    /// <summary>Highlights the arc of one puzzle.</summary>
    public void HighlightPuzzle(PuzzleType type, int id)
    {
        pointedAt = segments.Find(segment => segment.Puzzle.Type == type && segment.Puzzle.ID == id).Puzzle;
        wobbles = pointedAt is { cache_Completed: false };
        Repaint();
    }

    /// <summary>Animates the highlighted puzzle from begun to solved, without the medal.</summary>
    public void FadePuzzle(float delta)
    {
        (gold, medal) = (delta, 0);
        Repaint();
    }

    /// <summary>Animates a page from the full ring to its medal.</summary>
    public void FadeCompleted(float delta)
    {
        medal = delta;
        Repaint();
    }

    /// <summary>Fades all puzzles that don't match a search; unsolved matches wobble. An empty search ends it.</summary>
    public void SearchPuzzles(PuzzleSearch search)
    {
        if (!Available || pageDef is null)
            return;
        ShowingSearch = search.IsOn;
        wobbles = false;
        for (var i = 0; i < segments.Count; i++)
        {
            var puzzle = segments[i].Puzzle;
            var found = !ShowingSearch || search.Finds(puzzle);
            segments[i] = new Segment(puzzle, found);
            wobbles |= ShowingSearch && found && !puzzle.cache_Completed;
        }
        Repaint();
    }

    /// <summary>The colour of a puzzle's arc.</summary>
    public static Color ColorOf(PuzzleOnAPage puzzle, Color notBegun) =>
        puzzle.cache_InProgress ? Theme.Going
        : puzzle.cache_Completed ? Theme.Done
        : notBegun;

    protected override float Overhang => MarkSwell;

    protected override void OnFrame()
    {
        if (wobbles && WobbleIsDue(World))
            Repaint();
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        var scale = size.Width / Look.Side;
        var (x, y) = (size.Width / 2, size.Height / 2);
        var canvas = painter.Canvas;
        var words = Day.ToString("D2", CultureInfo.InvariantCulture);
        var ink = Weekend ? Theme.Weekend : Look.Ink;
        // The medal and the highlight enclose the ring.
        var rim = Look.Ring + Look.Thickness / 2;
        if (!Available)
        {
            canvas.DrawCircle(x, y, 37 * scale, painter.Fill(Theme.OnColour.Fade(0.07f)));
            Number(38, ink.Fade(0.78f), Face.Figtree600);
            return;
        }
        if (Look.Ground.A > 0)
            canvas.DrawCircle(x, y, size.Width / 2, painter.Fill(Look.Ground));
        if (Completed)
            Rosette.Paint(painter, x, y, (rim + 1.5f) * scale, ShowingSearch ? 0.5f : medal);
        if (IsToday && !Completed)
        {
            var sun = Look.Sun * scale;
            canvas.Save();
            canvas.Translate(x - sun, y - sun);
            canvas.DrawCircle(sun, sun, sun, painter.Fill(SunShine, new SKSize(2 * sun, 2 * sun)));
            canvas.Restore();
        }
        if (highlighted)
            canvas.DrawCircle(x, y, (rim + 4.5f) * scale, painter.Stroke(Theme.Chosen, MarkWidth + MarkSwell * mark));
        if (!Completed || ShowingSearch || anyInProgress || medal < RingGoes)
            Ring();
        if (Completed)
            Number(Look.Number * 1.09f, ShowingSearch ? OnFadedMedal : Color.Lerp(ink, OnMedal, medal), Face.Figtree700);
        else
            Number(Look.Number, IsToday ? Theme.OnColour : ink, Face.Figtree700);

        void Number(float height, Color color, Face face)
        {
            var place = SKRect.Create(size);
            if (!NamesMonth || pageDef is not { Date: not 0 } page)
            {
                painter.Write(words, place, height * scale, color, face);
                return;
            }
            var line = height * MonthLine * scale;
            place.Offset(0, -line);
            foreach (var part in Statistics.ConvertCompressedDate(page.Date).ToString("dd MMM yy", StringTable.Dates).ToLowerInvariant().Split(' '))
            {
                painter.Write(part, place, line, color, face);
                place.Offset(0, line);
            }
        }

        void Ring()
        {
            var radius = Look.Ring * scale;
            var box = new SKRect(x - radius, y - radius, x + radius, y + radius);
            var turn = 360f / segments.Count;
            for (var i = 0; i < segments.Count; i++)
            {
                var (puzzle, found) = segments[i];
                var swell = Wobbles(segments[i]) ? 1 + WobbleSwell * SwellAt(Clock.Now) : 1;
                var color = puzzle == pointedAt && gold < 1 ? Color.Lerp(Theme.Going, Theme.Done, gold) : ColorOf(puzzle, Look.NotBegun);
                var paint = painter.Stroke(color.Fade(found ? 1 : Faded), Look.Thickness * scale * swell);
                canvas.DrawArc(box, -90 + turn * (i + (1 - ArcShare) / 2), turn * ArcShare, false, paint);
            }
        }
    }

    /// <summary>A puzzle of the page.</summary>
    /// <param name="Found">Whether it matches the search; true for all if there is no search.</param>
    public readonly record struct Segment(PuzzleOnAPage Puzzle, bool Found);
}
