namespace Gridwise.Games.Digits;

/// <summary>Two keys for each digit, one for the pen and one for the pencil. The brighter sign before a row tells which of them a keyboard presses.</summary>
public sealed class DigitKeys : Component
{
    private const float Gap = 15, PenHeight = 164, PencilHeight = 96, Between = 4, SignRoom = 80, SignSide = 56;

    private bool pencilling;
    private Icon pen = null!, pencil = null!;

    public SudokuNumberButton[] Pens { get; private set; } = [];

    public SudokuPencilButton[] Pencils { get; private set; } = [];

    /// <summary>Whether typed digits press the pencil's keys.</summary>
    public bool Pencilling
    {
        get => pencilling;
        set
        {
            pencilling = value;
            (pen.Color, pencil.Color) = value ? (Theme.InkFaint, Theme.Action) : (Theme.Action, Theme.InkFaint);
        }
    }

    /// <summary>Makes the keys for a scene. The signs stand to the left of them.</summary>
    public static DigitKeys Build(Node desk, float left, float top, float width, Action<int> pen, Action<int> pencil, Action<int> pencilHeld)
    {
        var node = Node.At("Keys", desk, left, top, width, PenHeight + Between + PencilHeight);
        return node.Add<DigitKeys>(keys =>
        {
            keys.Pens = [.. Enumerable.Range(1, 9).Select(digit => Key<SudokuNumberButton>(node, "Pen", digit, pen, pen))];
            keys.Pencils = [.. Enumerable.Range(1, 9).Select(digit => Key<SudokuPencilButton>(node, "Pencil", digit, pencil, pencilHeld))];
            keys.pen = keys.Sign("pen", PenHeight / 2, false);
            keys.pencil = keys.Sign("pencil", PenHeight + Between + PencilHeight / 2, true);
            keys.Pencilling = false;
        });
    }

    /// <summary>The keys of a board's digits share the whole width.</summary>
    public void Show(int largest)
    {
        Pencilling = false;
        var width = (Rect.Width + Gap) / largest - Gap;
        for (var i = 0; i < Pens.Length; i++)
        {
            Pens[i].Node.Active = Pencils[i].Node.Active = i < largest;
            Pens[i].Rect.Place(i * (width + Gap), 0, width, PenHeight);
            Pencils[i].Rect.Place(i * (width + Gap), PenHeight + Between, width, PencilHeight);
        }
    }

    /// <summary>How the keys of a digit look.</summary>
    /// <param name="count">What the pen key tells about it.</param>
    /// <param name="isUsedUp">It can only be taken back.</param>
    /// <param name="isChosen">The selected cell holds it.</param>
    /// <param name="asMark">That cell holds pencil marks.</param>
    public void Show(int digit, string count, bool isUsedUp, bool isChosen, bool asMark)
    {
        var (pen, pencil) = (Pens[digit - 1], Pencils[digit - 1]);
        pen.CountText = count;
        pen.Greyed = pencil.Greyed = isUsedUp;
        (pen.Chosen, pencil.Chosen) = (isChosen && !asMark, isChosen && asMark);
    }

    private static T Key<T>(Node row, string name, int digit, Action<int> pressed, Action<int> held) where T : DigitKey, new()
    {
        var node = new Node($"{name} {digit}", row);
        var key = node.Add(new T { Digit = digit });
        key.Button = node.Add<ButtonEx>(button => button.Target = key);
        key.Button.Clicked += () => pressed(digit);
        key.Button.LongPressed += () => held(digit);
        return key;
    }

    private Icon Sign(string name, float middle, bool pencils)
    {
        var sign = Lay.Glyph(Node, name, -SignRoom, middle - SignSide / 2, SignSide);
        sign.TakesHits = true;
        sign.Node.Add<Button>(button => button.TakesFocus = false).Clicked += () =>
        {
            Sfx.Play("SelectPuzzle");
            Pencilling = pencils;
        };
        return sign;
    }
}
