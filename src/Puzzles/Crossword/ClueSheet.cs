using System.Numerics;
using Gridwise.Rules.Words;

namespace Gridwise.Puzzles.Crossword;

/// <summary>
/// The lists with all clues. On the page, they cover the keys while no word is selected, or when the player opens them;
/// on the wide sheet and in a tall window, they are always visible, with the largest font size at which all of them fit.
/// </summary>
public sealed class ClueSheet : Component, IColumnPart
{
    /// <summary>The maximum and minimum font size in the column. If the clues don't fit at the minimum, the lists can be scrolled.</summary>
    private const int Largest = 44;
    private const int Smallest = 28;

    /// <summary>The space in the column above, below, beside and between the lists.</summary>
    private const float Above = 24;
    private const float Below = 20;
    private const float Side = 20;
    private const float Between = 16;

    private const float TitleShare = 1.3f;
    private const float TitleInset = 12;

    private const float HintHeight = 104;

    private readonly List<Entry> lines = [];
    private PuzzleData_Crossword? shown;
    private Entry? next;
    private bool inColumn;
    private bool hintFits;

    /// <summary>The scroll positions of the lists on the page.</summary>
    private (Vector2 Across, Vector2 Down) scrolled;

    /// <summary>The font size that was last calculated, with the puzzle and the height that it is for.</summary>
    private (PuzzleData_Crossword? Model, float Height, int Size) fitted;

    public required ScrollView Across { get; init; }

    public required ScrollView Down { get; init; }

    public required Text AcrossTitle { get; init; }

    public required Text DownTitle { get; init; }

    /// <summary>The instructions. In the column, they are only shown while no word is selected.</summary>
    public required Text Hint { get; init; }

    /// <summary>Restores the layout of the page.</summary>
    public required Action LayLists { get; init; }

    /// <summary>Creates an empty line, and sets what it does when pressed.</summary>
    public required Func<Node, Action, ClueLine> NewLine { get; init; }

    public bool IsRead => true;

    public bool Grows => true;

    /// <summary>Raised when a clue is pressed, with its number and whether it is a horizontal one.</summary>
    public event Action<int, bool>? Pressed;

    /// <summary>Updates the lists: solved clues are crossed out, and the clue of the selected word is highlighted.</summary>
    public void Show(PuzzleData_Crossword model, WordRun? next)
    {
        if (shown != model)
        {
            shown = model;
            lines.Clear();
            Fill(model, Across, model.acrossClues, true);
            Fill(model, Down, model.downClues, false);
            scrolled = default;
            LayOnPage();
        }
        foreach (var entry in lines)
            entry.Line.Show(model.IsWordCorrect(entry.Word), entry.Word == next);
        this.next = lines.Find(entry => entry.Word == next);
        RevealNext(Node.ActiveInTree ? Theme.PanelTime : 0);
        ShowHint();
    }

    private void ShowHint() => Hint.Node.Active = !inColumn || hintFits && shown is { Entry: null, Completed: false };

    private void RevealNext(float seconds) => next?.List.Reveal(next.Line.Node, next.Line.Rect.Height, seconds);

    private void Fill(PuzzleData_Crossword model, ScrollView list, IEnumerable<PuzzleData_Crossword.Clue> clues, bool across)
    {
        list.Content!.DestroyChildren();
        foreach (var clue in clues)
        {
            if (model.WordOf(clue, across) is not { } word)
                continue;
            var line = NewLine(list.Content, () => Pressed?.Invoke(clue.number, across));
            line.Write(clue.number, clue.text, clue.letters);
            lines.Add(new(word, line) { List = list });
        }
    }

    public void LayOnPage()
    {
        inColumn = false;
        Hint.Align = TextAlign.Right;
        LayLists();
        ShowHint();
        foreach (var list in new[] { Across, Down })
        {
            var (content, top) = (list.Content!, 0f);
            foreach (var entry in lines)
            {
                if (entry.Word.Across != (list == Across))
                    continue;
                Put(entry, list);
                entry.Line.LayOnPage(list.Rect.Width);
                entry.Line.Rect.Place(0, top, list.Rect.Width, entry.Line.Rect.Height);
                top += entry.Line.Rect.Height;
            }
            content.Rect.Size = new(list.Rect.Width, top);
            list.ScrollTo(list == Across ? scrolled.Across : scrolled.Down, 0);
        }
    }

    public float LayIn(float width, float height)
    {
        if (lines.Count == 0)
            return 0;
        if (!inColumn)
            scrolled = (Across.Position, Down.Position);
        inColumn = true;
        var column = (width - 2 * Side - Between) / 2;
        if (fitted.Model != shown || fitted.Height != height)
            fitted = (shown, height, FindSize(column, height));
        Measure(column, fitted.Size);
        var (title, room, second) = (TitleHeight(fitted.Size), height - Above - Below, Side + column + Between);
        PlaceTitle(AcrossTitle, Side, Above, column);
        // The vertical clues have their own column, unless they can follow below the horizontal ones.
        var goesOn = IsApart(title, room) ? null : Flow(title, room);
        if (goesOn is null)
            PlaceTitle(DownTitle, second, Above, column);
        var breakAt = goesOn ?? lines.Count(static entry => entry.Word.Across);
        var foot = Math.Max(
            LayList(Across, lines[..breakAt], Side, Above + title, column, height),
            LayList(Down, lines[breakAt..], second, Above + (goesOn is null ? title : 0), column, height)
        );
        RevealNext(0);
        // The instructions take the place of the keys, unless very long lists need it.
        Hint.Align = TextAlign.Centre;
        hintFits = foot + Below <= height;
        Hint.Rect.Place(Side, height + WideDesk.Gap, width - 2 * Side, HintHeight);
        ShowHint();
        return foot + Below;

        float LayList(ScrollView list, List<Entry> entries, float left, float top, float width, float height)
        {
            var y = 0f;
            foreach (var entry in entries)
            {
                if (goesOn is not null && entry == lines.Find(static entry => !entry.Word.Across))
                {
                    if (y > 0)
                        y += TitleInset;
                    PlaceTitle(DownTitle, left, top + y, width);
                    y += title;
                }
                Put(entry, list);
                entry.Line.Rect.Place(0, y, width, entry.Line.Rect.Height);
                y += entry.Line.Rect.Height;
            }
            // If the sheet covers the place of the keys, long lists continue there.
            var inView = Math.Min(y, Math.Max(height, Rect.Height) - top - Below);
            list.Rect.Place(left, top, width, inView);
            list.Content!.Rect.Size = new(width, y);
            list.ScrollTo(default, 0);
            return top + inView;
        }
    }

    /// <summary>Finds the largest font size at which all clues fit.</summary>
    private int FindSize(float column, float height)
    {
        var (fits, tooLarge) = (Smallest, Largest + 1);
        while (tooLarge - fits > 1)
        {
            var size = (fits + tooLarge) / 2;
            Measure(column, size);
            var (title, room) = (TitleHeight(size), height - Above - Below);
            if (IsApart(title, room) || Flow(title, room) is not null)
                fits = size;
            else
                tooLarge = size;
        }
        return fits;
    }

    private void Measure(float column, int size)
    {
        foreach (var entry in lines)
            entry.Line.LayInColumn(column, size);
    }

    private bool IsApart(float title, float room) => HeightOf(true) + title <= room && HeightOf(false) + title <= room;

    private float HeightOf(bool across) => lines.Where(entry => entry.Word.Across == across).Sum(static entry => entry.Line.Rect.Height);

    /// <summary>Whether all clues fit in a single sequence over both columns. Returns the index of the first line in the second column, or null.</summary>
    private int? Flow(float title, float room)
    {
        var (breakAt, y) = (-1, title);
        for (var at = 0; at < lines.Count; at++)
        {
            var height = lines[at].Line.Rect.Height;
            if (at > 0 && lines[at - 1].Word.Across && !lines[at].Word.Across)
                height += title + (y > 0 ? TitleInset : 0);
            if (y + height > room)
            {
                if (breakAt >= 0)
                    return null;
                (breakAt, y) = (at, 0);
                if (at > 0 && !lines[at].Word.Across && lines[at - 1].Word.Across)
                    height -= TitleInset;
            }
            y += height;
        }
        return breakAt < 0 ? lines.Count : breakAt;
    }

    private static float TitleHeight(int size) => TitleShare * TitleShare * size + 2;

    private void PlaceTitle(Text title, float left, float top, float column)
    {
        title.Rect.Place(left + TitleInset, top, column - TitleInset, TitleHeight(fitted.Size));
        title.Size = TitleShare * fitted.Size;
    }

    private static void Put(Entry entry, ScrollView list)
    {
        if (entry.List == list)
            return;
        entry.List = list;
        entry.Line.Node.SetParent(list.Content!);
    }

    private sealed record Entry(WordRun Word, ClueLine Line)
    {
        public required ScrollView List { get; set; }
    }
}
