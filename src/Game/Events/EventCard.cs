using System.Numerics;

namespace Gridwise.Events;

/// <summary>An event among the suggestions: a small card in the closed panel, a large one in the open one, and the same large one beside a reward.</summary>
public abstract class EventCard : Component
{
    private const float FadeTime = 0.3f, FaceAfter = 0.6f;

    /// <summary>How much of the small card's width its drawing takes, and how it makes room for the mark of the last day.</summary>
    private const float ArtShare = 0.86f, BelowMark = 0.76f, MarkRoom = 18;

    // Set by the scene.
    public float OpenHeight { get; set; }
    /// <summary>What the small card shows, and the large one.</summary>
    public CanvasGroup Small { get; set; } = null!;
    public CanvasGroup Face { get; set; } = null!;
    public Text Count { get; set; } = null!;
    public Node SmallArt { get; set; } = null!;
    public Text TitleT { get; set; } = null!;
    public Text TimeRemainingT { get; set; } = null!;
    /// <summary>The time with its clock.</summary>
    public Node Remaining { get; set; } = null!;
    /// <summary>Stand on the small face and on the large one when the event ends today.</summary>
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
        foreach (var mark in LastDay) mark.Active = Event.IsLastDay;
    }

    /// <summary>Shows how far the player is.</summary>
    public void ShowProgress()
    {
        Count.Value = PiecesFoundT.Value = $"{Event.PiecesCollected}/{Event.Pieces.Count}";
        findPieces.Interactable = Event.Pieces.Exists(static piece => piece is { Collected: false, PuzzleLocation: not null });
        ShowPieces();
    }

    /// <summary>Shows the pieces themselves, and what else there is to say of them in <see cref="Lines"/>.</summary>
    protected abstract void ShowPieces();

    /// <summary>Stands beside a reward. A press on the card belongs to the sheet below.</summary>
    public void ShowWithReward(Node parent)
    {
        Node.SetParent(parent);
        Node.Active = true;
        findPieces.Node.Active = false;
        if (playNow is not null) playNow.Node.Active = false;
        Node.Get<Button>()!.Enabled = false;
        SetSize(default, default, new(parent.Rect.Width, OpenHeight), 0, 1);
        Rect.Scale = Vector2.One;
    }

    /// <summary>All pieces are won: nothing is left to read up on or to hurry for.</summary>
    public virtual void ShowFinished()
    {
        Remaining.Active = Info.Node.Active = false;
        ShowInstructions(false, false);
    }

    /// <summary>The new piece has joined the others there: the event can be played right away.</summary>
    public void OfferPlay()
    {
        if (playNow is not null) playNow.Node.Active = true;
    }

    /// <summary>Stands between its place on the strip and the one on the list.</summary>
    /// <param name="covered">How much of the small card the one before it hides.</param>
    public void SetSize(Vector2 closedPlace, Vector2 openPlace, Vector2 openSize, float covered, float openness)
    {
        var place = Vector2.Lerp(closedPlace, openPlace, openness);
        var size = Vector2.Lerp(HUBTicket.SmallSize, openSize, openness);
        Rect.Place(place.X, place.Y, size.X, size.Y);
        Count.Rect.Place(covered, 0, HUBTicket.SmallSize.X - covered, HUBTicket.LabelHeight);
        // The drawing keeps to what is seen of the small card, and below the mark on it.
        var (isMarked, seen) = (LastDay[0].Active, Math.Min(1, (HUBTicket.SmallSize.X - covered) / (HUBTicket.SmallSize.X * ArtShare)));
        SmallArt.Rect.Scale = new(Math.Min(seen, isMarked ? BelowMark : 1));
        SmallArt.Rect.Shift = new(covered / 2, isMarked ? -MarkRoom : 0);
        LastDay[0].Rect.Shift = new(covered, 0);
        Small.Alpha = Math.Max(0, 1 - 2 * openness);
        Face.Alpha = Math.Max(0, openness - FaceAfter) / (1 - FaceAfter);
        Small.Node.Active = Small.Alpha > 0;
        Face.Node.Active = Face.Alpha > 0;
        // The small card is a button; the large one has its own.
        Node.Get<Button>()!.TakesFocus = openness == 0;
    }

    public void Clicked_Info() => ShowInstructions(!instructionsShown, true);

    public void Clicked_Play()
    {
        Sfx.Play("SelectPuzzle");
        if (instructionsShown) ShowInstructions(false, true);
        else Event.Play();
    }

    public void Clicked_Find()
    {
        Sfx.Play("SelectPuzzle");
        if (instructionsShown) ShowInstructions(false, true);
        else Event.FindPieces();
    }

    private void ShowInstructions(bool show, bool animate)
    {
        instructionsShown = show;
        turning?.Stop();
        if (show) Layers.Show(LayerKind.Panel, this, () => instructionsShown && Face.Node.Active, Clicked_Info);
        if (animate && Running) turning = Run(Animations.Steps(FadeTime, share => Fade(Curve.Ease(show ? share : 1 - share))));
        else Fade(show ? 1 : 0);
    }

    private void Fade(float instructions)
    {
        (PuzzleCG.Alpha, InstructionsCG.Alpha) = (1 - instructions, instructions);
        (PuzzleCG.Node.Active, InstructionsCG.Node.Active) = (instructions < 1, instructions > 0);
    }
}
