using System.Collections;
using System.Numerics;

namespace Gridwise.Puzzles.Desk;

/// <summary>A sheet that covers the board while the cells that the difficulty reveals are filled in.</summary>
public sealed class DifficultyWipe : Component
{
    private const float StaysCovered = 0.6f;

    private Routine? going;

    public required Tween Sheet { get; init; }

    public required Icon Sign { get; init; }

    public required Text Words { get; init; }

    /// <summary>Covers the board, calls a function, and uncovers the board again.</summary>
    public void Show(PuzzleDifficulty difficulty, Action covered)
    {
        Sign.Picture = difficulty == PuzzleDifficulty.Medium ? "medium" : "easy";
        Words.Value = StringTable.Of(difficulty);
        Node.Active = true;
        Lay();
        Sheet.Set(false);
        // Stop an earlier animation, as it would hide this one at its end.
        going?.Stop();
        going = Run(CoverAndGo(covered));
    }

    protected override void OnCreated() => World.ViewChanged += Lay;

    protected override void OnDestroyed() => World.ViewChanged -= Lay;

    /// <summary>Covers the page below its header, or the board on the wide sheet.</summary>
    private void Lay()
    {
        var isWide = WideSheet.IsShown;
        Ui.Pieces.Lay.OpenEdge(Node.Parent, isWide);
        var corner = isWide ? WideSheet.ToPage(WideDesk.Edge, WideDesk.Edge) : new Vector2(0, Theme.HeaderHeight);
        Ui.Pieces.Lay.Scaled(
            Rect,
            corner.X,
            corner.Y,
            World.Width,
            isWide ? World.Width : World.Height + World.Longer - Theme.HeaderHeight,
            isWide ? WideSheet.Scale * WideDesk.Side / World.Width : 1
        );
        Sheet.OpenPosition = Rect.AnchoredPosition;
        Sheet.ClosedPosition = Sheet.OpenPosition - new Vector2(isWide ? World.View.Width : World.Width, 0);
        Sheet.Refresh();
    }

    private IEnumerator CoverAndGo(Action covered)
    {
        Sheet.Open();
        yield return Wait.While(() => Sheet.IsPlaying);
        World.Guard("Filling in the difficulty's cells", covered);
        yield return Wait.Seconds(StaysCovered);
        Sheet.Close();
        yield return Wait.While(() => Sheet.IsPlaying);
        Node.Active = false;
    }
}
