using System.Numerics;

namespace Gridwise.Puzzles.Spare;

/// <summary>A panel with undo and redo that slides in at the side of a screen.</summary>
public sealed class UndoPanel : Component
{
    private const float Opened = -20;
    private const float ClosedAcross = -240;
    private const float ClosedDown = -204;
    private const float SlideTime = 0.1f;

    private Tween slide = null!;
    private Tween flip = null!;

    public PuzzleData? puzzleData { get; set; }

    // Set by the scene.
    public required RectTransform undoPanel { get; init; }
    public required RectTransform undoArrow { get; init; }
    public required Button undoButton { get; init; }
    public required Button redoButton { get; init; }

    /// <summary>Whether the panel slides horizontally. Otherwise, vertically.</summary>
    public bool horizontal { get; set; } = true;

    public event Action? panelOpening,
        panelClosing,
        doneReUndo;

    public bool IsOpen => slide.IsOpen;

    public void Show() => undoPanel.Node.Active = true;

    public void Hide() => undoPanel.Node.Active = false;

    /// <summary>Called when the panel's tab is pressed.</summary>
    public void Clicked_UndoOptions()
    {
        if (slide.IsPlaying)
            return;
        Sfx.Play("LittleScroll");
        UpdateButtons();
        Slide(!IsOpen);
    }

    public void hideUndoPanel() => Slide(false);

    public void Clicked_Undo() => Step(puzzleData?.Undo() == true);

    public void Clicked_Redo() => Step(puzzleData?.Redo() == true);

    public void UpdateButtons() => (undoButton.Interactable, redoButton.Interactable) = (puzzleData?.CanUndo() == true, puzzleData?.CanRedo() == true);

    protected override void OnCreated()
    {
        slide = undoPanel.Node.Add<Tween>(tween =>
            (tween.Duration, tween.Curve, tween.OpenPosition, tween.ClosedPosition) = (
                SlideTime,
                Curve.Linear,
                At(Opened),
                At(horizontal ? ClosedAcross : ClosedDown)
            )
        );
        flip = undoArrow.Node.Add<Tween>(tween =>
        {
            tween.Duration = SlideTime;
            tween.Curve = Curve.Linear;
            tween.OpenScale = new(1, -1);
            tween.ClosedScale = Vector2.One;
        });
        slide.Set(false);
        flip.Set(false);
        UpdateButtons();
    }

    private Vector2 At(float place) => horizontal ? undoPanel.AnchoredPosition with { X = place } : undoPanel.AnchoredPosition with { Y = place };

    private void Slide(bool open)
    {
        if (open == IsOpen)
            return;
        (open ? panelOpening : panelClosing)?.Invoke();
        slide.Play();
        flip.Play();
    }

    private void Step(bool changed)
    {
        if (changed)
            doneReUndo?.Invoke();
        Sfx.Play("SelectPuzzle");
        UpdateButtons();
    }
}
