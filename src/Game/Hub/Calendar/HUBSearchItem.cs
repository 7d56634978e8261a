using SkiaSharp;

namespace Gridwise.Hub;

/// <summary>One size or variant in a search for a kind of puzzle: a mark for each of its puzzles this month, and a switch to exclude it.</summary>
public sealed class HUBSearchItem : Component
{
    private int unplayed;
    private int completed;
    private int inProgress;

    private bool Any => unplayed + completed + inProgress > 0;

    public required Icon icon { get; init; }
    public required Text title { get; init; }
    public required Shape Marks { get; init; }
    public required Toggle radiobutton { get; init; }

    public PuzzleType puzzleType { get; private set; }

    /// <summary>The size, or -1 for all.</summary>
    public int puzzleSize { get; private set; } = -1;

    public void Show(PuzzleType type, int size)
    {
        (puzzleType, puzzleSize) = (type, size);
        icon.Picture = PuzzleDataManager.GetPuzzleIcon(type);
        title.Value = NameOf(type, size);
        Node.Active = true;
    }

    public void Hide()
    {
        puzzleType = PuzzleType.Undefined;
        Node.Active = false;
    }

    public void UpdateStats(Issue issue, int totalDays, bool resetRadio)
    {
        if (!Node.Active)
            return;
        var size = puzzleSize < 0 ? Issue.AllSizes : puzzleSize - (Kinds.Find(puzzleType)?.FirstSize ?? 0);
        issue.GetPuzzleStatsToDay(totalDays, puzzleType, size, out unplayed, out completed, out inProgress);
        if (resetRadio)
            radiobutton.SetQuietly(true);
        // If the kind has only one size, that can't be excluded.
        radiobutton.Interactable = Any && Kinds.Find(puzzleType)?.Sizes.Count != 0;
        ShowSwitch();
        Marks.Repaint();
    }

    public void Clicked_Show(bool state)
    {
        Sfx.Play("SelectPuzzle");
        ShowSwitch();
        ManageIssues.instance?.HUBAdjustSearch(puzzleType, puzzleSize, state);
    }

    /// <summary>Paints a mark for each puzzle: solved, begun, not begun.</summary>
    public void PaintMarks(Painter painter, SKSize size)
    {
        const float radius = 16;
        const float step = 40;
        var count = completed + inProgress + unplayed;
        if (count == 0)
        {
            painter.Write(StringTable.Get("calendar_search.none"), SKRect.Create(size), Theme.Label, Theme.OnColourSoft, Face.Figtree500, TextAlign.Left);
            return;
        }
        var row = Math.Max(1, (int)(size.Width / step));
        var top = (size.Height - (count + row - 1) / row * step) / 2;
        for (var i = 0; i < count; i++)
        {
            var (x, y) = (i % row * step + radius, top + i / row * step + step / 2);
            PuzzleMark.Paint(painter, x, y, radius, i < completed, i < completed + inProgress, Theme.OnColour);
        }
    }

    public static string NameOf(PuzzleType type, int size)
    {
        var name = PuzzleDataManager.GetPuzzleName(type);
        var crossword = PuzzleDataManager.GetPuzzleName(PuzzleType.Crossword);
        name = type switch
        {
            PuzzleType.Crossword => StringTable.Get("calendar_search.standard", name),
            PuzzleType.Crossword_Challenger or PuzzleType.Crossword_Diamond or PuzzleType.OneClue => $"{name} {crossword}",
            _ => name,
        };
        if (size < 0 || Kinds.Find(type) is not { } kind)
            return name;
        // Sizes such as "6 x 6" are the same in all languages.
        return $"{name} - {StringTable.FindString($"kind_size.{kind.Sizes[size]}") ?? kind.Sizes[size]}";
    }

    /// <summary>Fades an excluded line.</summary>
    private void ShowSwitch() => icon.Alpha = Marks.Alpha = radiobutton.On && Any ? 1 : 0.45f;
}
