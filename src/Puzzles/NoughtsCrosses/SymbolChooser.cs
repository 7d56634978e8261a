using System.Numerics;

namespace Gridwise.Puzzles.NoughtsCrosses;

/// <summary>The two buttons, O and X, that pop up on a touched cell. They cover nothing but that cell, since its neighbours decide.</summary>
public sealed class SymbolChooser : Component
{
    /// <summary>The second half of a double click comes within this time.</summary>
    private const float DoubleClick = 0.4f;

    /// <summary>The names of the buttons' objects, by which a drag knows them.</summary>
    public const string Cross = "CrossButton", Nought = "NoughtButton";

    private double openedAt;

    public required Tween NoughtAndCrossInputAnimator { get; init; }

    public required Button CrossButton { get; init; }

    public required Button NoughtButton { get; init; }

    public bool IsOpen => Node.Active;

    /// <summary>A press now is still the second half of the one that opened it.</summary>
    public bool JustOpened => Clock.UnscaledNow - openedAt < DoubleClick;

    /// <summary>Opens on a cell, as wide as that is.</summary>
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

    /// <summary>Shows one of the buttons as chosen.</summary>
    public void Light(string name)
    {
        Show(CrossButton, name == Cross);
        Show(NoughtButton, name == Nought);

        static void Show(Button button, bool lit) => ((Panel)button.Target!).Color = lit ? Theme.Chosen : Theme.Action;
    }
}
