using System.Numerics;

namespace Gridwise.Games.NoughtsCrosses;

/// <summary>The two buttons, O and X, that pop up beside a touched cell.</summary>
public sealed class SymbolChooser : Component
{
    /// <summary>The names of the buttons' objects, by which a drag knows them.</summary>
    public const string Cross = "CrossButton", Nought = "NoughtButton";

    // Set by the scene.
    public Tween NoughtAndCrossInputAnimator { get; set; } = null!;
    public Button CrossButton { get; set; } = null!;
    public Button NoughtButton { get; set; } = null!;

    /// <summary>What it may not stand out of, to the left and right.</summary>
    public float Margin { get; set; } = 24;

    public bool IsOpen => Node.Active;

    /// <summary>Opens above a cell, or below it in the first row.</summary>
    public void OpenAt(Graphic board, Vector2 cell, float cellSide)
    {
        Node.Active = true;
        Light("");
        var below = cell.Y < cellSide;
        Rect.Pivot = new Vector2(0.5f, below ? 1 : 0);
        var edge = cell + new Vector2(0, below ? cellSide / 2 + 12 : -cellSide / 2 - 12);
        var place = board.Rect.FromDrawing(edge);
        var reach = Rect.Width / 2 + Margin;
        Rect.WorldPosition = place with { X = Math.Clamp(place.X, reach, World.Width - reach) };
        NoughtAndCrossInputAnimator.Set(false);
        NoughtAndCrossInputAnimator.Open();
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
