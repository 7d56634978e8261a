namespace Gridwise.Puzzles.Digits;

/// <summary>The keys for entering digits: one for the pen and one for the pencil each.
/// The brighter icon beside a row shows which one the keyboard uses.</summary>
public sealed class DigitKeys : Component, IColumnPart
{
    private const float Gap = 15;
    private const float PenHeight = 164;
    private const float PencilHeight = 96;
    private const float Between = 4;
    private const float SignRoom = 80;
    private const float SignSide = 56;

    /// <summary>In the column, the digits are arranged like on a telephone, each with its pencil key on the right.</summary>
    private const float KeyHeight = 240;
    private const float PenShare = 0.66f;

    private bool pencilling;
    private bool inColumn;
    private int largest = 9;
    private Icon pen = null!;
    private Icon pencil = null!;

    public SudokuNumberButton[] Pens { get; private set; } = [];

    public SudokuPencilButton[] Pencils { get; private set; } = [];

    /// <summary>Whether typed digits enter pencil marks.</summary>
    public bool Pencilling
    {
        get => pencilling;
        set
        {
            pencilling = value;
            (pen.Color, pencil.Color) = value ? (Theme.InkFaint, Theme.Action) : (Theme.Action, Theme.InkFaint);
        }
    }

    /// <summary>Creates the keys. The icons for pen and pencil are to the left of them on the page, and above them in the column.</summary>
    public static DigitKeys Build(Node desk, float left, float top, float width, Action<int> pen, Action<int> pencil, Action<int> pencilHeld)
    {
        var node = Node.At("Keys", desk, left, top, width, PenHeight + Between + PencilHeight);
        return node.Add<DigitKeys>(keys =>
        {
            keys.Pens = [.. Enumerable.Range(1, 9).Select(digit => Key<SudokuNumberButton>(node, "Pen", digit, pen, pen))];
            keys.Pencils = [.. Enumerable.Range(1, 9).Select(digit => Key<SudokuPencilButton>(node, "Pencil", digit, pencil, pencilHeld))];
            (keys.pen, keys.pencil) = (keys.Sign("pen", false), keys.Sign("pencil", true));
            keys.Pencilling = false;
        });
    }

    /// <summary>Shows the keys for the digits of a board. They fill the whole width.</summary>
    public void Show(int largest)
    {
        Pencilling = false;
        this.largest = largest;
        for (var i = 0; i < Pens.Length; i++)
            Pens[i].Node.Active = Pencils[i].Node.Active = i < largest;
        LayOnPage();
    }

    public void LayOnPage()
    {
        inColumn = false;
        // Put the pencil keys last, so that Tab follows the visual order.
        foreach (var key in Pencils)
            key.Node.ToFront();
        var width = (Rect.Width + Gap) / largest - Gap;
        for (var i = 0; i < largest; i++)
        {
            Place(Pens[i], i * (width + Gap), 0, width, PenHeight);
            Place(Pencils[i], i * (width + Gap), PenHeight + Between, width, PencilHeight);
        }
        Place(pen, -SignRoom, (PenHeight - SignSide) / 2);
        Place(pencil, -SignRoom, PenHeight + Between + (PencilHeight - SignSide) / 2);
    }

    public float LayIn(float width, float height)
    {
        inColumn = true;
        const float gap = WideDesk.Gap;
        var rows = largest == 9 ? 3 : 2;
        var perRow = (largest + rows - 1) / rows;
        var key = (width + gap) / perRow - gap;
        for (var i = 0; i < largest; i++)
        {
            var (left, top) = (i % perRow * (key + gap), i / perRow * (KeyHeight + gap));
            Pens[i].Node.ToFront();
            Pencils[i].Node.ToFront();
            Place(Pens[i], left, top, key * PenShare, KeyHeight);
            Place(Pencils[i], left + key * PenShare + Between, top, key * (1 - PenShare) - Between, KeyHeight);
        }
        Place(pen, width - 2 * SignRoom, -SignRoom);
        Place(pencil, width - SignSide, -SignRoom);
        return rows * (KeyHeight + gap) - gap;
    }

    /// <summary>Updates the keys of a digit.</summary>
    /// <param name="count">The text on the pen's key.</param>
    /// <param name="isUsedUp">Whether the digit can only be erased.</param>
    /// <param name="isChosen">Whether the selected cell contains the digit.</param>
    /// <param name="asMark">Whether that cell contains pencil marks.</param>
    public void Show(int digit, string count, bool isUsedUp, bool isChosen, bool asMark)
    {
        var (pen, pencil) = (Pens[digit - 1], Pencils[digit - 1]);
        pen.CountText = count;
        pen.Greyed = pencil.Greyed = isUsedUp;
        (pen.Chosen, pencil.Chosen) = (isChosen && !asMark, isChosen && asMark);
    }

    private void Place(DigitKey key, float left, float top, float width, float height)
    {
        key.StandsBeside = inColumn;
        key.Rect.Place(left, top, width, height);
    }

    private static void Place(Icon sign, float left, float top) => sign.Rect.Place(left, top, SignSide, SignSide);

    private static T Key<T>(Node row, string name, int digit, Action<int> pressed, Action<int> held)
        where T : DigitKey, new()
    {
        var node = new Node($"{name} {digit}", row);
        var key = node.Add(new T { Digit = digit });
        var button = node.Add<ButtonEx>(button => (button.Target, button.Toggles) = (key, true));
        button.Clicked += () => pressed(digit);
        button.LongPressed += () => held(digit);
        return key;
    }

    private Icon Sign(string name, bool pencils)
    {
        var sign = Lay.Glyph(Node, name, 0, 0, SignSide);
        sign.TakesHits = true;
        sign.Node.Add<Button>(button => button.TakesFocus = false).Clicked += () =>
        {
            Sfx.Play("SelectPuzzle");
            Pencilling = pencils;
        };
        return sign;
    }
}
