using System.Numerics;

namespace Gridwise.Events;

/// <summary>The card of an event among the suggestions: small in the closed panel, large in the open one. The large card is also shown with a reward.</summary>
public abstract class EventCard : Component
{
    private const float FadeTime = 0.3f;
    private const float FaceAfter = 0.6f;

    /// <summary>The drawing's share of the small card's width, and its scale and offset below the mark for the last day.</summary>
    private const float ArtShare = 0.86f;
    private const float BelowMark = 0.76f;
    private const float MarkRoom = 18;

    // Set by the scene.
    public float OpenHeight { get; set; }

    /// <summary>The content of the small card, and that of the large one.</summary>
    public CanvasGroup Small { get; set; } = null!;
    public CanvasGroup Face { get; set; } = null!;
    public Text Count { get; set; } = null!;
    public Node SmallArt { get; set; } = null!;
    public Text TitleT { get; set; } = null!;
    public Text TimeRemainingT { get; set; } = null!;

    /// <summary>The remaining time with its clock icon.</summary>
    public Node Remaining { get; set; } = null!;

    /// <summary>The marks on the small and the large card for an event that ends today.</summary>
    public IReadOnlyList<Node> LastDay { get; set; } = [];
    public Button Info { get; set; } = null!;
    public Text PiecesFoundT { get; set; } = null!;
    public Text Lines { get; set; } = null!;
    public CanvasGroup PuzzleCG { get; set; } = null!;
    public CanvasGroup InstructionsCG { get; set; } = null!;
    public Text InstructionsT { get; set; } = null!;
    public Button findPieces { get; set; } = null!;
    public Button? playNow { get; set; }

    public PieceEvent Event { get; private set; } = null!;

    private bool instructionsShown;
    private Routine? turning;

    public void SetDetails(PieceEvent theEvent)
    {
        Event = theEvent;
        (TitleT.Value, InstructionsT.Value) = (Text.Escape(theEvent.Title), Text.Escape(theEvent.Instructions));
        ShowInstructions(false, false);
        ShowProgress();
    }

    public void UpdateRemaining(string remainingText)
    {
        TimeRemainingT.Value = remainingText;
        foreach (var mark in LastDay)
            mark.Active = Event.IsLastDay;
    }

    /// <summary>Whether the newest piece hasn't joined the others yet, and isn't counted.</summary>
    protected bool PieceIsComing { get; private set; }

    /// <summary>Shows the event as it was before the newest piece.</summary>
    protected void AwaitPiece()
    {
        PieceIsComing = true;
        ShowProgress();
    }

    /// <summary>Shows the newest piece among the others.</summary>
    public void PieceHasCome()
    {
        PieceIsComing = false;
        ShowProgress();
    }

    /// <summary>Updates the player's progress.</summary>
    public void ShowProgress()
    {
        Count.Value = PiecesFoundT.Value = $"{Event.PiecesCollected - (PieceIsComing ? 1 : 0)}/{Event.Pieces.Count}";
        findPieces.Interactable = Event.Pieces.Exists(static piece => piece is { Collected: false, PuzzleLocation: not null });
        ShowPieces();
    }

    /// <summary>Shows the pieces, and any other text about them in <see cref="Lines"/>.</summary>
    protected abstract void ShowPieces();

    /// <summary>Shows the card with a reward. Clicks on it go to the sheet behind.</summary>
    public void ShowWithReward(Node parent)
    {
        Node.SetParent(parent);
        Node.Active = true;
        findPieces.Node.Active = false;
        playNow?.Interactable = false;
        Node.Get<Button>()!.Enabled = false;
        SetSize(default, default, new(parent.Rect.Width, OpenHeight), 0, 1);
        Rect.Scale = Vector2.One;
    }

    /// <summary>Hides the buttons and the remaining time, as all pieces are won.</summary>
    public void ShowFinished()
    {
        Remaining.Active = Info.Node.Active = false;
        playNow?.Node.Active = false;
        ShowInstructions(false, false);
    }

    /// <summary>Enables the Play button, after the new piece has joined the others.</summary>
    public void OfferPlay() => playNow?.Interactable = true;

    /// <summary>Places the card between its place in the closed panel and that in the open one.</summary>
    /// <param name="covered">The width of the small card that is hidden by the one before it.</param>
    public void SetSize(Vector2 closedPlace, Vector2 openPlace, Vector2 openSize, float covered, float openness)
    {
        var place = Vector2.Lerp(closedPlace, openPlace, openness);
        var size = Vector2.Lerp(HUBTicket.SmallSize, openSize, openness);
        Rect.Place(place.X, place.Y, size.X, size.Y);
        Count.Rect.Place(covered, 0, HUBTicket.SmallSize.X - covered, HUBTicket.LabelHeight);
        // Fit the drawing into the visible part of the small card, and below the mark.
        var (isMarked, seen) = (LastDay[0].Active, Math.Min(1, (HUBTicket.SmallSize.X - covered) / (HUBTicket.SmallSize.X * ArtShare)));
        SmallArt.Rect.Scale = new(Math.Min(seen, isMarked ? BelowMark : 1));
        SmallArt.Rect.Shift = new(covered / 2, isMarked ? -MarkRoom : 0);
        LastDay[0].Rect.Shift = new(covered, 0);
        Small.Alpha = Math.Max(0, 1 - 2 * openness);
        Face.Alpha = Math.Max(0, openness - FaceAfter) / (1 - FaceAfter);
        Small.Node.Active = Small.Alpha > 0;
        Face.Node.Active = Face.Alpha > 0;
        // The small card is a button itself. The large one contains buttons.
        Node.Get<Button>()!.TakesFocus = openness == 0;
    }

    public void Clicked_Info() => ShowInstructions(!instructionsShown, true);

    public void Clicked_Play()
    {
        Sfx.Play("SelectPuzzle");
        if (instructionsShown)
            ShowInstructions(false, true);
        else
            Event.Play();
    }

    /// <summary>A click on the open card closes its instructions, or leads to the pieces.</summary>
    public void Clicked()
    {
        if (instructionsShown || findPieces.Interactable)
            Clicked_Find();
    }

    public void Clicked_Find()
    {
        Sfx.Play("SelectPuzzle");
        if (instructionsShown)
            ShowInstructions(false, true);
        else
            Event.FindPieces();
    }

    protected void CloseInstructions()
    {
        if (instructionsShown)
            ShowInstructions(false, true);
    }

    private void ShowInstructions(bool show, bool animate)
    {
        instructionsShown = show;
        turning?.Stop();
        if (show)
            Layers.Show(LayerKind.Panel, this, () => instructionsShown && Face.Node.Active, Clicked_Info);
        if (animate && Running)
            turning = Run(Animations.Steps(FadeTime, share => Fade(Curve.Ease(show ? share : 1 - share))));
        else
            Fade(show ? 1 : 0);
    }

    private void Fade(float instructions)
    {
        (PuzzleCG.Alpha, InstructionsCG.Alpha) = (1 - instructions, instructions);
        (PuzzleCG.Node.Active, InstructionsCG.Node.Active) = (instructions < 1, instructions > 0);
    }
}
