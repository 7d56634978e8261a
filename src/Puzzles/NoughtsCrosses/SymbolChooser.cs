using System.Numerics;

namespace Gridwise.Puzzles.NoughtsCrosses;

/// <summary>The buttons O and X that appear on the touched cell. They only cover that cell, as the player needs to see its neighbours.</summary>
public sealed class SymbolChooser : Component, IOpensUnderPointer
{
    /// <summary>The maximum seconds between the two clicks of a double click.</summary>
    private const float DoubleClick = 0.4f;

    /// <summary>The names of the buttons' objects, which identify them during a drag.</summary>
    public const string Cross = "CrossButton";
    public const string Nought = "NoughtButton";

    private double openedAt;

    public required Tween NoughtAndCrossInputAnimator { get; init; }

    public required Button CrossButton { get; init; }

    public required Button NoughtButton { get; init; }

    public bool IsOpen => Node.Active;

    /// <summary>Whether a click now would be the second one of a double click that has opened the chooser.</summary>
    public bool JustOpened => Clock.UnscaledNow - openedAt < DoubleClick;

    /// <summary>Opens the chooser on a cell, in the cell's size.</summary>
    public void OpenAt(Vector2 cell, float cellSide)
    {
        Node.Active = true;
        openedAt = Clock.UnscaledNow;
        Light("");
        Rect.AnchoredPosition = cell with { Y = -cell.Y };
        var motion = NoughtAndCrossInputAnimator;
        motion.OpenScale = new Vector2(cellSide / Rect.Width);
        motion.ClosedScale = motion.OpenScale * 0.7f;
        motion.Set(false);
        motion.Open();
    }

    public void Close() => Node.Active = false;

    /// <summary>Highlights one of the buttons.</summary>
    public void Light(string name)
    {
        Show(CrossButton, name == Cross);
        Show(NoughtButton, name == Nought);

        static void Show(Button button, bool lit) => ((Panel)button.Target!).Color = lit ? Theme.Chosen : Theme.Action;
    }
}
