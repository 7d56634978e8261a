using System.Collections;
using System.Numerics;

namespace Gridwise.Events;

/// <summary>The parts that every event's screen has.</summary>
/// <param name="BothSheets">Contains the board and the header, on both sheets.</param>
/// <param name="Hint">The instruction below the title, hidden when the event is finished.</param>
/// <param name="GameView">Contains everything to play with. The reward replaces it.</param>
public sealed record EventScreenParts(Tween Slide, SheetLayer BothSheets, Text Title, Node? Hint, Button Close, Node GameView, EventReward Reward, Button Exit);

/// <summary>The screen on which an event is played. It covers the home screen until it is closed, and shows the event's reward at the end.</summary>
public abstract class EventScreen(EventScreenParts parts) : Component
{
    private const float ChangeTime = 0.5f;

    public Tween Slide => parts.Slide;
    public SheetLayer BothSheets => parts.BothSheets;
    public Text titleT => parts.Title;
    public Node? Hint => parts.Hint;
    public Button closeButton => parts.Close;
    public Node gameView => parts.GameView;
    public EventReward Reward => parts.Reward;
    public Button exitButton => parts.Exit;

    /// <summary>The event being played, or null while the screen is closed.</summary>
    public PieceEvent? ActiveEvent { get; private set; }

    /// <summary>The event screen that is open, or null.</summary>
    public static EventScreen? Open => World.Root.GetAllBelow<EventScreen>(inactiveToo: false).Find(static screen => screen.ActiveEvent is not null);

    /// <summary>Whether the board accepts clicks. It doesn't while it slides away.</summary>
    private bool TakesPresses
    {
        set => (gameView.Get<CanvasGroup>() ?? gameView.Add<CanvasGroup>()).BlocksHits = value;
    }

    /// <summary>The position outside the window.</summary>
    private static Vector2 Aside => new(WideSheet.IsShown ? World.View.Width : World.Width, 0);

    public void Show(PieceEvent held)
    {
        ActiveEvent = held;
        TakesPresses = true;
        titleT.Value = Text.Escape(held.Title);
        (gameView.Active, exitButton.Node.Active) = (true, false);
        Reward.Hide();
        Hint?.Active = true;
        closeButton.Interactable = true;
        Node.Active = true;
        Node.ToFront();
        OnShow();
        Slide.ClosedPosition = Aside;
        Slide.Set(false);
        Slide.Open();
        Layers.Show(LayerKind.Question, this, () => ActiveEvent is not null, Clicked_Close);
        Sfx.Play("ButtonForward");
    }

    /// <summary>Closes the screen, and keeps the board as it is.</summary>
    public void Clicked_Close()
    {
        if (!closeButton.Interactable || !MayClose || ActiveEvent is not { } held)
            return;
        OnHide();
        held.SaveProgress();
        held.UpdateCard();
        ActiveEvent = null;
        TakesPresses = false;
        Sfx.Play("ButtonBack");
        Slide.ClosedPosition = Aside;
        Slide.Close();
        PuzzleEvents.Instance?.Updated.CameBackFrom(held);
    }

    /// <summary>Collects the reward, and closes the screen.</summary>
    public void Clicked_CompletedExit()
    {
        if (ActiveEvent is not { } held)
            return;
        held.UseCurrencyRewards();
        PuzzleEvents.Instance?.EventCompleted(held);
        closeButton.Interactable = true;
        Clicked_Close();
    }

    /// <summary>Fills the board.</summary>
    protected abstract void OnShow();

    protected virtual void OnHide() { }

    /// <summary>Whether the screen may close now. False while the player is dragging something.</summary>
    protected virtual bool MayClose => true;

    /// <summary>Called after the last move: hides the instruction, and disables the close button until the celebration is over.</summary>
    protected void EndPlay()
    {
        closeButton.Interactable = false;
        Hint?.Active = false;
    }

    /// <summary>Shows the reward, after the event's own celebration.</summary>
    protected void ShowReward(Texture? picture = null)
    {
        if (ActiveEvent is not { } held)
            return;
        EndPlay();
        Reward.Show(held, picture);
        Run(Change());
    }

    /// <summary>Shrinks the board, and grows the reward in its place.</summary>
    private IEnumerator Change()
    {
        var sheet = Reward.Sheet ?? Reward.Node;
        yield return Animations.Steps(ChangeTime, share =>
        {
            gameView.Rect.Scale = new(1 - Curve.Ease(share));
            sheet.Rect.Scale = new(Curve.Ease(share));
            if (Reward.Wide is { } wide)
                wide.Group.Alpha = Curve.Ease(share);
        });
        (gameView.Active, gameView.Rect.Scale, exitButton.Node.Active) = (false, Vector2.One, true);
    }

    protected override void OnCreated() => Slide.CloseDone += () => Node.Active = false;

    protected override void OnPauseChanged(bool paused)
    {
        if (paused)
            ActiveEvent?.SaveProgress();
    }
}
