using SkiaSharp;

namespace Gridwise.Hub;

/// <summary>One month as a calendar, with weeks from Monday. The first and last week are filled up with the numbers of the neighbouring months.</summary>
public sealed class HUBCalendarMonth : Graphic
{
    private int lead;
    private int count;

    /// <summary>The height of the weekday names, the maximum height of a row, and the height that all rows share; set by the scene.</summary>
    public (float Names, float MostRow, float Rows) Measures { get; set; } = (50, 122, 610);

    /// <summary>31 day cells; set by the scene.</summary>
    public IReadOnlyList<HUBDay> Days { get; set; } = [];

    public Issue? ActiveIssue { get; private set; }

    /// <summary>The number of days up to today, which can be played.</summary>
    public int TotalAvailableDays { get; private set; }

    private int Weeks => (lead + count + 6) / 7;
    private float Row => Math.Min(Measures.MostRow, Measures.Rows / Math.Max(1, Weeks));

    /// <summary>Shows a monthly issue; the same one again changes nothing.</summary>
    public void Setup(Issue issue)
    {
        if (issue == ActiveIssue)
            return;
        ActiveIssue = issue;
        ConfigureVisibleDays();
    }

    /// <summary>Places the day cells, and enables those up to today.</summary>
    public void ConfigureVisibleDays()
    {
        if (ActiveIssue is not { } issue)
            return;
        var first = ManageIssues.FirstOfMonth(issue.Date);
        var today = GameSaveManager.TimeNow().Date;
        count = DateTime.DaysInMonth(first.Year, first.Month);
        lead = (first - Statistics.Monday(first)).Days;
        TotalAvailableDays = 0;
        for (var index = 0; index < Days.Count; index++)
        {
            var cell = Days[index];
            if (index >= count)
            {
                cell.Node.Active = false;
                continue;
            }
            var date = first.AddDays(index);
            var page = issue.GetPage(index);
            var available = date <= today && page is not null;
            if (available)
                TotalAvailableDays++;
            cell.Show(index + 1, page, available, date.DayOfWeek is DayOfWeek.Saturday or DayOfWeek.Sunday, date == today);
        }
        PlaceDays();
    }

    public void UpdateProgress()
    {
        foreach (var day in Days)
            if (day.Available)
                day.UpdateProgess();
    }

    public void UpdateProgress(int page)
    {
        if (GetDay(page) is { Available: true } day)
            day.UpdateProgess();
    }

    /// <summary>Highlights the day of a page, or no day if the page is in another issue.</summary>
    public void HighlightPage(Issue? issue, int page)
    {
        for (var index = 0; index < Days.Count; index++)
            Days[index].SetHighlight(issue == ActiveIssue && index == page);
        if (issue == ActiveIssue && GetDay(page) is { } day)
            Node.Get<ArrowList>()?.Entrance = day.Node;
    }

    public void HilightPuzzles(PuzzleSearch search)
    {
        foreach (var day in Days)
            day.SearchPuzzles(search);
    }

    /// <summary>The cell of a page, counted from 0.</summary>
    public HUBDay? GetDay(int page) => page >= 0 && page < count ? Days[page] : null;

    protected override void OnResized() => PlaceDays();

    protected override void OnPaint(Painter painter, SKSize size)
    {
        for (var i = 0; i < 7; i++)
        {
            var width = size.Width / 7;
            var name = StringTable.Dates.AbbreviatedDayNames[(i + 1) % 7];
            painter.Write(width < 90 ? name[..1] : name, SKRect.Create(width * i, 0, width, Measures.Names), 28, Theme.OnColour.Fade(0.66f), Face.Figtree600);
        }
        if (ActiveIssue is null)
            return;
        var first = ManageIssues.FirstOfMonth(ActiveIssue.Date);
        for (var cell = 0; cell < Weeks * 7; cell++)
        {
            if (cell >= lead && cell < lead + count)
                continue;
            var middle = CellMiddle(cell);
            var number = Numbers.Text(first.AddDays(cell - lead).Day);
            painter.Write(
                number,
                SKRect.Create(middle.X - Row / 2, middle.Y - Row / 2, Row, Row),
                34 * Row / DayLook.Calendar.Side,
                Theme.OnColour.Fade(0.3f),
                Face.Figtree500
            );
        }
    }

    private void PlaceDays()
    {
        // Leave a gap between neighbouring days.
        var side = Math.Min(Row, Rect.Width / 7 * 0.94f);
        for (var index = 0; index < Math.Min(count, Days.Count); index++)
        {
            var middle = CellMiddle(lead + index);
            Days[index].Rect.Place(middle.X - side / 2, middle.Y - side / 2, side, side);
        }
        Repaint();
    }

    private SKPoint CellMiddle(int cell) => new(Rect.Width / 7 * (cell % 7 + 0.5f), Measures.Names + Row * (cell / 7 + 0.5f));
}
