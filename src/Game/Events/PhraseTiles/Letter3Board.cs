using System.Numerics;
using SkiaSharp;

namespace Gridwise.Events.PhraseTiles;

/// <summary>Paints the slots for the fact and the tray with the tiles, and lets the player drag tiles between them.</summary>
public sealed class Letter3Board : Graphic, IPointerDown, IPointerUp, IBeginDrag, IDrag, IEndDrag
{
    private const float LineStep = 160;
    private const float SlotHeight = 128;
    private const float SlotGap = 8;
    private const float Advance = 64;
    private const float MarkAdvance = 30;
    private const float Corner = 16;
    private const float BoardTop = 60;
    private const float BoardPadding = 32;
    private const float TrayStep = 284;
    private const float TrayRow = 222;
    private const float TrayHeight = 176;
    private const float TrayPadding = 46;
    private const float Raised = 182;
    private const float OverBoard = 0.65f;
    private const float WideStep = 264;
    private const float WideRow = 230;
    private const float MostEnlarged = 1.25f;
    private const float WideRoom = 1376;
    private const float PhraseWidth = 1440;
    private const float ResizeTime = 0.2f;
    private const float StemTime = 0.15f;
    private const float HighlightTime = 0.25f;
    private const float PaperTime = 0.1f;

    /// <summary>The areas of the square board and of the tray beside it, on the wide sheet.</summary>
    private static readonly SKRect WideField = SKRect.Create(0, 0, WideDesk.Side, WideDesk.Side);
    private static readonly SKRect WideTray = SKRect.Create(WideDesk.ColumnLeft - WideDesk.Edge, 236, WideDesk.ColumnWidth, 1204);

    private static readonly Color Field = Color.Bytes(28, 14, 62).Fade(0.5f);
    private static readonly Color Tray = Color.White.Fade(0.14f);
    private static readonly Color Edge = Color.Bytes(176, 154, 206);
    private static readonly Color Line = Color.White.Fade(0.5f);
    private static readonly Color Allowed = Color.Bytes(85, 165, 28);
    private static readonly Color Refused = Color.Bytes(204, 51, 51);

    private readonly List<SKRect> slots = [];
    private SlotMotion[] motions = [];

    /// <summary>The left edge of each slot's text once the fact is solved. The lines are then written without gaps between tiles.</summary>
    private readonly List<float> joined = [];
    private PhraseWordsPlayableEvent held = null!;
    private int cursor = -1;
    private string written = "";
    private float solved;
    private string? dragged;

    /// <summary>The pointer that has pressed last. While it drags a tile, others are ignored.</summary>
    private PointerEvent? holder;

    /// <summary>The dragged tile's place in the tray. A tile from the board has the last one.</summary>
    private int place;
    private Vector2 finger;
    private float raised;
    private Glide stem;
    private Glide overBoard;
    private int trayColumns;
    private bool isWide;

    /// <summary>The scale of the whole phrase, and its top left corner.</summary>
    private float enlarged = 1;
    private Vector2 origin;

    public required Letter3Game Game { get; init; }

    /// <summary>The slot that takes typed letters; -1 for none.</summary>
    public int Cursor
    {
        get => cursor;
        set => Set(ref cursor, value);
    }

    public string Written
    {
        get => written;
        set => Set(ref written, value);
    }

    /// <summary>The progress of highlighting the finished fact, from 0 to 1.</summary>
    public float Solved
    {
        get => solved;
        set => Set(ref solved, value);
    }

    /// <summary>The number of tiles in the tray, without the one being dragged.</summary>
    public int TilesInTray => held.TilesWaitingToBePlaced.Count - (dragged is null ? 0 : 1);

    public bool IsLaid => held is not null;

    /// <summary>Whether a tile is being dragged.</summary>
    public bool IsDragging => dragged is not null;

    private int UsualColumns => isWide ? 4 : 5;

    private Vector2 TraySteps => isWide ? new(WideStep, WideRow) : new(TrayStep, TrayRow);

    private float TrayTop => BoardTop + held.Template.Count * LineStep + 2 * BoardPadding;

    private SKRect TrayArea => isWide ? WideTray : new(0, TrayTop, Rect.Width, Rect.Height);

    public void Show(PhraseWordsPlayableEvent shown)
    {
        held = shown;
        cursor = -1;
        written = "";
        solved = 0;
        dragged = null;
        motions = new SlotMotion[held.Placed.Length];
        for (var slot = 0; slot < motions.Length; slot++)
            motions[slot].Paper.Set(held.Placed[slot] is null ? 0 : 1);
        Measure();
    }

    /// <summary>Lays out the phrase and its tiles for the current sheet. A dragged tile stays with the pointer.</summary>
    public void SheetTurned()
    {
        if (held is not null)
            Measure();
    }

    private void Measure()
    {
        isWide = WideSheet.IsShown;
        trayColumns = UsualColumns;
        slots.Clear();
        joined.Clear();
        for (var line = 0; line < held.Template.Count; line++)
        {
            var widths = held.Template[line].ConvertAll(WidthOf);
            var left = (PhraseWidth - widths.Sum() - (widths.Count - 1) * SlotGap) / 2;
            foreach (var width in widths)
            {
                slots.Add(SKRect.Create(left, BoardTop + BoardPadding + line * LineStep, width, SlotHeight));
                left += width + SlotGap;
            }
            var text = (PhraseWidth - held.Template[line].Sum(TextWidth)) / 2;
            foreach (var template in held.Template[line])
            {
                joined.Add(text);
                text += TextWidth(template);
            }
        }
        (enlarged, origin) = (1, default);
        if (isWide)
        {
            var longest = PhraseWidth - 2 * slots.Min(static slot => slot.Left);
            enlarged = Math.Min(MostEnlarged, WideRoom / Math.Max(longest, held.Template.Count * LineStep));
            var middle = new Vector2(PhraseWidth / 2, (slots[0].Top + slots[^1].Bottom) / 2);
            origin = new Vector2(WideField.MidX, WideField.MidY) - middle * enlarged;
        }
        Repaint();
    }

    public Vector2 MiddleOfSlot(int slot) => origin + new Vector2(slots[slot].MidX, slots[slot].MidY) * enlarged;

    /// <summary>The position of a tile in the tray.</summary>
    public Vector2 MiddleOfTile(string letters) => MiddleOfPlace(held.TilesWaitingToBePlaced.IndexOf(letters));

    /// <summary>The number of slots from the selected one to the one above or below it.</summary>
    public int SlotsToNextLine(int down)
    {
        if (cursor < 0)
            return 1;
        var (x, y) = (slots[cursor].MidX, slots[cursor].MidY + down * LineStep);
        var next = Enumerable
            .Range(0, slots.Count)
            .Where(slot => Math.Abs(slots[slot].MidY - y) < 1)
            .DefaultIfEmpty(cursor)
            .MinBy(slot => Math.Abs(slots[slot].MidX - x));
        return next - cursor;
    }

    /// <summary>Returns the dragged tile to the tray.</summary>
    public void PutBack()
    {
        dragged = null;
        Game.ShowMessages();
        Repaint();
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        if (held.Completed || IsDragging && holder is { Dragging: true })
            return;
        holder = pointer;
        finger = Rect.ToDrawing(pointer.Position);
        raised = pointer.IsFinger ? Raised : 0;
        var slot = SlotAt(finger);
        if (slot >= 0)
        {
            Game.Choose(slot);
            if (held.Placed[slot] is { } placed)
            {
                Game.Lift(slot);
                (dragged, place) = (placed, held.TilesWaitingToBePlaced.Count - 1);
            }
        }
        else
            (place, dragged, _) = TrayTiles().FirstOrDefault(tile => SKRect.Inflate(tile.Box, 20, 20).Contains(finger.X, finger.Y));
        overBoard.Set(slot >= 0 ? 1 : 0);
        stem.Set(0);
        stem.To(1, StemTime);
        Game.ShowMessages();
        Repaint();
    }

    /// <summary>A click takes a tile off the board, or puts one from the tray into the selected slot.</summary>
    public void OnPointerUp(PointerEvent pointer)
    {
        if (pointer != holder || pointer.Dragging || dragged is not { } letters)
            return;
        dragged = null;
        if (SlotAt(finger) < 0 && held.IsDropPermitted(letters, cursor))
            Game.Drop(letters, cursor);
        else
            Game.ShowMessages();
        Repaint();
    }

    public void OnBeginDrag(PointerEvent pointer) { }

    public void OnDrag(PointerEvent pointer)
    {
        if (pointer != holder || dragged is null)
            return;
        finger = Rect.ToDrawing(pointer.Position);
        Repaint();
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (pointer == holder)
            LetGo();
    }

    protected override void OnFrame()
    {
        if (held is null)
            return;
        var target = dragged is null ? -1 : SlotAt(Probe);
        var time = Clock.SmoothFrameTime;
        overBoard.To(IsOverBoard ? 1 : 0, ResizeTime);
        var moved = overBoard.Step(time) | stem.Step(time);
        for (var slot = 0; slot < motions.Length; slot++)
        {
            ref var motion = ref motions[slot];
            var (isFilled, isTarget) = (held.Placed[slot] is not null, slot == target && held.Placed[slot] is null);
            if (isFilled && motion.Paper.Goal == 0)
                motion.Paper.Set(0.5f);
            motion.Paper.To(isFilled ? 1 : 0, PaperTime);
            if (isTarget)
                motion.Light = held.IsDropPermitted(dragged!, slot) ? Allowed : Refused;
            motion.Highlight.To(isTarget ? 1 : 0, HighlightTime);
            moved |= motion.Paper.Step(time) | motion.Highlight.Step(time);
        }
        if (moved)
            Repaint();
    }

    protected override void OnPaint(Painter painter, SKSize size)
    {
        if (held is null)
            return;
        var canvas = painter.Canvas;
        var tray = TrayArea;
        canvas.DrawRoundRect(isWide ? WideField : new(0, BoardTop, size.Width, TrayTop - 24), 36, 36, painter.Fill(Field));
        canvas.DrawRoundRect(tray, 36, 36, painter.Fill(isWide ? Tray.Fade(Tray.A * (1 - solved)) : Tray));
        var templates = held.Template.SelectMany(static line => line).ToArray();
        canvas.Save();
        canvas.Translate(origin.X, origin.Y);
        canvas.Scale(enlarged);
        for (var slot = 0; slot < slots.Count; slot++)
            PaintSlot(painter, slot, templates[slot]);
        canvas.Restore();
        foreach (var (_, letters, box) in TrayTiles())
            PaintTile(painter, letters, box);
        if (dragged is not { } inHand)
            return;
        var scale = float.Lerp(1, OverBoard * enlarged, overBoard.Value);
        var width = TileWidth(inHand) * scale;
        var middle = finger - new Vector2(0, raised * stem.Value);
        var lifted = SKRect.Create(middle.X - width / 2, middle.Y - TrayHeight * scale / 2, width, TrayHeight * scale);
        if (raised > 0)
        {
            canvas.DrawLine(middle.X, middle.Y, finger.X, finger.Y, painter.Stroke(Color.White.Fade(0.6f), 18));
            canvas.DrawCircle(finger.X, finger.Y, 22, painter.Fill(Color.White));
        }
        painter.DrawShadow(SKRect.Create(lifted.Left, lifted.Top + 20, lifted.Width, lifted.Height), Corner, 36, Theme.PopupShadow);
        PaintTile(painter, inHand, lifted);
    }

    /// <summary>The point where a dragged tile would land. It is under the mouse, but above a finger, which would hide it.</summary>
    private Vector2 Probe => finger - new Vector2(0, raised);

    private bool IsOverBoard => isWide ? Probe.X < TrayArea.Left : Probe.Y < TrayArea.Top;

    /// <summary>Puts the tile into the slot below it, or at the nearest place in the tray.</summary>
    private void LetGo()
    {
        if (dragged is not { } letters)
            return;
        if (!IsOverBoard && PlaceOfDragged is >= 0 and var from)
            held.MoveInTray(from, Enumerable.Range(0, held.TilesWaitingToBePlaced.Count).MinBy(to => Vector2.DistanceSquared(MiddleOfPlace(to), Probe)));
        dragged = null;
        Game.Drop(letters, SlotAt(Probe));
        Repaint();
    }

    private int SlotAt(Vector2 point)
    {
        var inPhrase = (point - origin) / enlarged;
        return slots.FindIndex(slot => SKRect.Inflate(slot, SlotGap / 2, (LineStep - SlotHeight) / 2).Contains(inPhrase.X, inPhrase.Y));
    }

    /// <summary>The current place of the dragged tile, as another computer's progress may have moved it; -1 for none.</summary>
    private int PlaceOfDragged =>
        dragged is null ? -1
        : held.TilesWaitingToBePlaced.ElementAtOrDefault(place) == dragged ? place
        : held.TilesWaitingToBePlaced.IndexOf(dragged);

    /// <summary>The tiles in the tray. The one being dragged leaves a gap.</summary>
    private IEnumerable<(int Place, string Letters, SKRect Box)> TrayTiles()
    {
        // If there are many tiles, make all smaller. They don't grow again while the player places them.
        while (!HasRoom(held.TilesWaitingToBePlaced.Count))
            trayColumns++;
        var (gap, height) = (PlaceOfDragged, TrayHeight * TrayScale);
        foreach (var (at, letters) in held.TilesWaitingToBePlaced.Index())
        {
            var (middle, width) = (MiddleOfPlace(at), TileWidth(letters) * TrayScale);
            if (at != gap)
                yield return (at, letters, SKRect.Create(middle.X - width / 2, middle.Y - height / 2, width, height));
        }
    }

    private Vector2 MiddleOfPlace(int at)
    {
        var step = TraySteps * TrayScale;
        return new(
            TrayArea.MidX + (at % trayColumns + 0.5f - trayColumns / 2f) * step.X,
            TrayArea.Top + (TrayPadding + TrayHeight / 2) * TrayScale + at / trayColumns * step.Y
        );
    }

    private float TrayScale => (float)UsualColumns / trayColumns;

    private bool HasRoom(int tiles) =>
        (tiles + trayColumns - 1) / trayColumns * TraySteps.Y * TrayScale + TrayPadding * TrayScale <= TrayArea.Height || trayColumns >= tiles;

    private void PaintSlot(Painter painter, int slot, string template)
    {
        var (canvas, box, placed, motion) = (painter.Canvas, slots[slot], held.Placed[slot], motions[slot]);
        var fades = Math.Clamp(solved * (slots.Count + 4) - slot, 0, 1);
        if (placed is null && slot == cursor)
            canvas.DrawRoundRect(box, Corner, Corner, painter.Fill(Theme.Chosen.Fade(0.6f)));
        if (motion.Highlight.Value > 0)
            canvas.DrawRoundRect(box, Corner, Corner, painter.Fill(motion.Light.Fade(motion.Highlight.Value)));
        if (placed is null)
            canvas.DrawRoundRect(SKRect.Inflate(box, -2, -2), Corner, Corner, painter.Stroke(Line, 4));
        if (motion.Paper.Value > 0)
        {
            var paper = SKRect.Inflate(box, (motion.Paper.Value - 1) * box.Width / 2, 0);
            canvas.DrawRoundRect(paper.Left, paper.Top + 8, paper.Width, paper.Height, Corner, Corner, painter.Fill(Edge.Fade(1 - fades)));
            canvas.DrawRoundRect(paper, Corner, Corner, painter.Fill(Theme.Paper.Fade(1 - fades)));
        }
        var x = float.Lerp(box.MidX - TextWidth(template) / 2, joined[slot], Curve.Ease(fades));
        var letter = 0;
        var shown = placed ?? (slot == cursor ? written : "");
        var ink = placed is null ? Theme.OnColour : Color.Lerp(Theme.Ink, Theme.OnColour, fades);
        foreach (var sign in template)
        {
            var width = sign is '_' or ' ' ? Advance : MarkAdvance;
            var cell = SKRect.Create(x, box.Top, width, box.Height);
            if (sign == '_' && letter < shown.Length)
                painter.Write(shown[letter].ToString(), cell, 66, ink, Face.Figtree700);
            else if (sign == '_')
                canvas.DrawRoundRect(x + 10, box.Bottom - 32, width - 20, 7, 3, 3, painter.Fill(Theme.OnColour));
            else if (sign != ' ')
                painter.Write(sign.ToString(), cell, 66, ink, Face.Figtree700);
            if (sign == '_')
                letter++;
            x += width;
        }
    }

    private static void PaintTile(Painter painter, string letters, SKRect box)
    {
        painter.Canvas.DrawRoundRect(box.Left, box.Top + 9, box.Width, box.Height, Corner, Corner, painter.Fill(Edge));
        painter.Canvas.DrawRoundRect(box, Corner, Corner, painter.Fill(Theme.Paper));
        painter.Write(letters, box, box.Height * 0.47f, Theme.Ink, Face.Figtree700);
    }

    private static float TileWidth(string letters) =>
        letters.Length switch
        {
            1 => 180,
            2 => 200,
            _ => 240,
        };

    private static float TextWidth(string template) => template.Sum(static sign => sign is '_' or ' ' ? Advance : MarkAdvance);

    private static float WidthOf(string template) => Math.Max(100, TextWidth(template) + 12);

    /// <summary>What changes gradually in a slot: the width of a placed tile's paper, and the highlight below a dragged tile.</summary>
    private struct SlotMotion
    {
        public Glide Paper;
        public Glide Highlight;
        public Color Light;
    }
}
