using System.Numerics;
using Gridwise.Rules.WordStack;
using SkiaSharp;

namespace Gridwise.Events.WordStack;

/// <summary>Paints the words to find, the selected letters and the stack, and lets the player select words by dragging over the stack.</summary>
public sealed class StackBoard : Graphic, IPointerDown, IPointerUp, IPotentialDrag, IDrag, IEndDrag
{
    private const float BlockGap = 4;
    private const float FallAfter = 0.5f;
    private const float Stagger = 0.01f;
    private const float LetterDelay = 0.05f;
    private const float AppearTime = 0.1f;

    /// <summary>The time in which the selected letters disappear.</summary>
    public const float VanishTime = 0.2f;

    /// <summary>The places of the words, the selected letters and the stack.</summary>
    private readonly record struct Sheet(SKRect Words, SKRect Field, SKRect Grid, Vector2 Chosen, float ChosenSide, float ChosenStep);

    private static readonly Sheet Page = new(
        SKRect.Create(48, 226, 1440, 550),
        SKRect.Create(48, 924, 1440, 1084),
        SKRect.Create(80, 950, 1376, 1032),
        new(World.Width / 2, 852),
        96,
        104
    );
    private static readonly Sheet Wide = new(
        SKRect.Create(WideDesk.ColumnLeft, 456, WideDesk.ColumnWidth, 880),
        SKRect.Create(WideDesk.Edge, WideDesk.Edge, WideDesk.Side, WideDesk.Side),
        SKRect.Create(80, 80, 1376, 1376),
        new(WideDesk.ColumnLeft + WideDesk.ColumnWidth / 2, 358),
        104,
        112
    );
    private static readonly SKRect Spelled = SKRect.Create(WideDesk.ColumnLeft, 284, WideDesk.ColumnWidth, 148);
    private static readonly Color Dark = Color.Bytes(28, 14, 62).Fade(0.5f);
    private static readonly Color Slot = Color.Bytes(28, 14, 62).Fade(0.42f);
    private static readonly Color SlotLine = Color.White.Fade(0.5f);

    private const float WordsPadding = 56;

    private readonly List<WordStackLetter> letters = [];
    private readonly List<WordStackLetter> chosen = [];
    private Sheet sheet = Page;
    private List<WordToFind> slots = [];
    private Glide spelledSize;
    private string spelled = "";
    private WordStackPuzzle puzzle = null!;
    private float side;

    /// <summary>The pointer that is selecting a word. Others are ignored meanwhile.</summary>
    private PointerEvent? drawing;

    /// <summary>The time until the stack closes its gaps; 0 if it has none.</summary>
    private float fallsIn;

    public required WordStackGame Game { get; init; }

    /// <summary>Whether a word is being selected, or letters are moving.</summary>
    public bool IsBusy => drawing is not null || fallsIn > 0 || letters.Exists(static letter => letter.Moving);

    public bool AnyChosen => chosen.Count > 0;

    public void Show(WordStackPuzzle shown)
    {
        puzzle = shown;
        letters.Clear();
        chosen.Clear();
        (drawing, fallsIn, spelled) = (null, 0, "");
        Measure();
        var columns = puzzle.PlayerGrid.Columns;
        for (var x = 0; x < columns.Count; x++)
        for (var y = 0; y < columns[x].Length; y++)
            letters.Add(new(columns[x][y], x, y));
        foreach (var letter in letters)
            letter.SetPosition(PlaceOf(letter.Column, letter.Row));
        foreach (var slot in slots.Where(slot => puzzle.HasFoundWord(slot.Index)))
            for (var i = 0; i < slot.Letters; i++)
            {
                var letter = new WordStackLetter(puzzle.Words[slot.Index][i], -1, -1) { Found = (slot.Index, i) };
                letter.SetAsFound(slot.GetLetterPos(i), slot.LetterSide);
                letters.Add(letter);
            }
        Repaint();
    }

    /// <summary>Lays everything out for the other sheet, including a word that is being selected.</summary>
    public void SheetTurned()
    {
        if (puzzle is null)
            return;
        Measure();
        foreach (var letter in letters)
        {
            if (letter.InStack)
                letter.SetPosition(PlaceOf(letter.Column, letter.Row));
            else if (slots.Find(slot => slot.Index == letter.Found.Word) is { } slot)
                letter.SetAsFound(slot.GetLetterPos(letter.Found.Place), slot.LetterSide);
        }
        Game.ChosenChanged();
        Repaint();
    }

    private void Measure()
    {
        sheet = WideSheet.IsShown ? Wide : Page;
        side = Math.Min(MathF.Round(sheet.Grid.Width / puzzle.Width) - BlockGap, MathF.Round(sheet.Grid.Height / puzzle.Height));
        var words = sheet.Words;
        if (sheet == Wide)
            words.Inflate(0, -WordsPadding);
        slots = WordToFind.Lay(puzzle.Words, words.Left, words.Top, words.Width, words.Height, sheet == Wide);
    }

    /// <summary>Shows the letters of a word as selected, or none.</summary>
    public void Choose(StackedWord? word)
    {
        drawing = null;
        SetChosen(word is { } place ? [.. place.Cells.Select(cell => At(cell.Column, cell.Row)!)] : []);
    }

    /// <summary>Moves the letters of a found word to their squares, and closes the gaps in the stack.</summary>
    public void Take(int word, StackedWord place)
    {
        var slot = slots.Find(slot => slot.Index == word)!;
        var taken = place.Cells.Select(cell => At(cell.Column, cell.Row)!).ToArray();
        Choose(null);
        for (var i = 0; i < taken.Length; i++)
        {
            taken[i].Found = (word, i);
            taken[i].Reveal(LetterDelay * (i + 1), slot.GetLetterPos(i), slot.LetterSide);
        }
        // Draw the moving letters above the others.
        letters.RemoveAll(taken.Contains);
        letters.AddRange(taken);
        var x = 0;
        foreach (
            var column in letters.Where(static letter => letter.InStack).GroupBy(static letter => letter.Column).OrderBy(static column => column.Key).ToArray()
        )
        {
            foreach (var (y, letter) in column.OrderBy(static letter => letter.Row).ToArray().Index())
                (letter.Column, letter.Row) = (x, y);
            x++;
        }
        fallsIn = FallAfter;
        Repaint();
    }

    /// <summary>Permanently marks the first letter of a word.</summary>
    public void HilightFirstLetter(StackedWord word)
    {
        if (At(word.Column, word.Row) is not { } letter)
            return;
        letter.FirstLetter = true;
        letter.Hilight(false);
    }

    public void OnPotentialDrag(PointerEvent pointer) => pointer.DragThreshold = 0;

    public void OnPointerDown(PointerEvent pointer)
    {
        var finger = Rect.ToDrawing(pointer.Position);
        // A thumb may rest on the stack, but not disturb a word.
        if (drawing is { Dragging: true } && chosen.Count > 1 || !Game.CanDraw || SeenAt(finger) is not { } first)
            return;
        drawing = pointer;
        Game.DropWritten();
        SetChosen([first]);
        Sfx.Play("SelectLetter");
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (pointer != drawing)
            return;
        var finger = Rect.ToDrawing(pointer.Position);
        var first = chosen[0];
        // The letters may not have fallen yet, so prefer the one that the player sees there.
        var (x, y) = SeenAt(finger) is { } seen
            ? (seen.Column, seen.Row)
            : ((int)MathF.Round((finger.X - PlaceOf(0, 0).X) / (side + BlockGap)), (int)MathF.Round((PlaceOf(0, 0).Y - finger.Y) / side));
        // The second letter determines the direction. The player can change it by going back to the first one.
        var upright = chosen.Count > 1 ? chosen[1].Column == first.Column : x == first.Column;
        if (chosen.Count == 1 && !upright && y != first.Row)
            return;
        var (steps, stepX, stepY) = upright
            ? (Math.Abs(y - first.Row), 0, Math.Sign(y - first.Row))
            : (Math.Abs(x - first.Column), Math.Sign(x - first.Column), 0);
        List<WordStackLetter> next = [first];
        for (var i = 1; i <= steps && At(first.Column + i * stepX, first.Row + i * stepY) is { } letter; i++)
            next.Add(letter);
        if (next.Count > chosen.Count)
            Sfx.Play("SelectLetter");
        SetChosen(next);
    }

    public void OnPointerUp(PointerEvent pointer) => LetGo(pointer);

    public void OnEndDrag(PointerEvent pointer) => LetGo(pointer);

    protected override void OnFrame()
    {
        // The stack stands still while the player selects the next word.
        if (fallsIn > 0 && drawing is null && (fallsIn -= Clock.SmoothFrameTime) <= 0)
            Fall();
        var changed = spelledSize.Step(Clock.SmoothFrameTime);
        foreach (var letter in letters)
            changed |= letter.Step(Clock.SmoothFrameTime);
        if (changed)
            Repaint();
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (puzzle is null)
            return;
        var canvas = painter.Canvas;
        var words = sheet.Words;
        if (sheet == Wide)
        {
            words.Bottom = slots.Max(static slot => slot.Top + slot.Side) + WordsPadding;
            canvas.DrawRoundRect(Spelled, Theme.RadiusLarge, Theme.RadiusLarge, painter.Fill(Color.White.Fade(0.09f)));
        }
        canvas.DrawRoundRect(words, Theme.RadiusLarge, Theme.RadiusLarge, painter.Fill(Color.White.Fade(0.09f)));
        canvas.DrawRoundRect(sheet.Field, Theme.RadiusLarge, Theme.RadiusLarge, painter.Fill(Dark));
        foreach (var slot in slots)
            for (var i = 0; i < slot.Letters; i++)
            {
                var square = SKRect.Create(slot.Left + i * slot.Side + 4, slot.Top + 4, slot.Side - 8, slot.Side - 8);
                canvas.DrawRoundRect(square, 11, 11, painter.Fill(Slot));
                canvas.DrawRoundRect(square, 11, 11, painter.Stroke(SlotLine, 4));
            }
        for (var i = 0; i < spelled.Length && spelledSize.Value > 0; i++)
            LetterBlock.Paint(
                painter,
                sheet.Chosen + new Vector2((i - (spelled.Length - 1) / 2f) * sheet.ChosenStep, 0),
                sheet.ChosenSide * spelledSize.Value,
                LetterBlock.Hilight,
                spelled[i]
            );
        foreach (var letter in letters)
            letter.Paint(painter, side - BlockGap);
    }

    /// <summary>Moves the letters to their new places, from the bottom to the top.</summary>
    private void Fall()
    {
        var moved = 0;
        foreach (var letter in letters.Where(static letter => letter.InStack).OrderBy(static letter => letter.Row).ThenBy(static letter => letter.Column))
            if (PlaceOf(letter.Column, letter.Row) is var goal && goal != letter.Place)
                letter.Relocate(goal, Stagger * moved++);
    }

    private WordStackLetter? SeenAt(Vector2 place) =>
        letters.Find(letter => letter.InStack && Vector2.Abs(letter.Place - place) is var away && Math.Max(away.X, away.Y) <= (side + BlockGap) / 2);

    private WordStackLetter? At(int column, int row) => letters.Find(letter => letter.InStack && letter.Column == column && letter.Row == row);

    /// <summary>The middle of a letter in the stack. Rows are counted from the bottom.</summary>
    public Vector2 PlaceOf(int column, int row) =>
        new(sheet.Grid.MidX + (column - (puzzle.PlayerGrid.Columns.Count - 1) / 2f) * (side + BlockGap), sheet.Grid.Bottom - side / 2 - row * side);

    private void SetChosen(List<WordStackLetter> next)
    {
        foreach (var letter in chosen.Except(next))
            letter.Hilight(false);
        foreach (var letter in next)
            letter.Hilight(true);
        chosen.Clear();
        chosen.AddRange(next);
        if (next.Count > 0)
            spelled = string.Concat(next.Select(static letter => letter.Letter));
        spelledSize.To(next.Count > 0 ? 1 : 0, next.Count > 0 ? AppearTime : VanishTime);
        Game.ChosenChanged();
        Repaint();
    }

    private void LetGo(PointerEvent pointer)
    {
        if (pointer != drawing)
            return;
        drawing = null;
        var word = new StackedWord(chosen[0].Column, chosen[0].Row, 0, 0, chosen.Count);
        if (chosen.Count > 1)
            word = word with { StepX = chosen[1].Column - word.Column, StepY = chosen[1].Row - word.Row };
        if (chosen.Count < 2 || !Game.Drawn(word))
            SetChosen([]);
    }
}
