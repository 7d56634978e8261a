using System.Collections;
using System.Numerics;

namespace Gridwise.Events;

/// <summary>What every event's screen is made of.</summary>
/// <param name="BothSheets">Holds the board and the header, on both sheets.</param>
/// <param name="Hint">What to do, below the title as long as there is something to do.</param>
/// <param name="GameView">All that is played with; the reward takes its place.</param>
public sealed record EventScreenParts(Tween Slide, SheetLayer BothSheets, Text Title, Node? Hint, Button Close, Node GameView, EventReward Reward, Button Exit);

/// <summary>The screen on which an event is played. It lies over the home screen until it is closed, and ends with the event's reward.</summary>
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

    /// <summary>The event that is played, or null while the screen is closed.</summary>
    public PieceEvent? ActiveEvent { get; private set; }

    /// <summary>The one that is open.</summary>
    public static EventScreen? Open => World.Root.GetAllBelow<EventScreen>(inactiveToo: false).Find(static screen => screen.ActiveEvent is not null);

    /// <summary>Whether the board takes presses; none while it slides away.</summary>
    private bool TakesPresses { set => (gameView.Get<CanvasGroup>() ?? gameView.Add<CanvasGroup>()).BlocksHits = value; }

    /// <summary>Where nothing of it shows.</summary>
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

    /// <summary>Leaves the board as it is.</summary>
    public void Clicked_Close()
    {
        if (!closeButton.Interactable || !MayClose || ActiveEvent is not { } held) return;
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

    /// <summary>Takes the reward, and leaves for good.</summary>
    public void Clicked_CompletedExit()
    {
        if (ActiveEvent is not { } held) return;
        held.UseCurrencyRewards();
        PuzzleEvents.Instance?.EventCompleted(held);
        closeButton.Interactable = true;
        Clicked_Close();
    }

    /// <summary>Fills the board.</summary>
    protected abstract void OnShow();

    protected virtual void OnHide() { }

    /// <summary>False while something is in the player's hand.</summary>
    protected virtual bool MayClose => true;

    /// <summary>The last move was made: nothing is left to be told, and the way back waits for the celebration.</summary>
    protected void EndPlay()
    {
        closeButton.Interactable = false;
        Hint?.Active = false;
    }

    /// <summary>The event is finished: its own celebration is over, and the reward comes.</summary>
    protected void ShowReward(Texture? picture = null)
    {
        if (ActiveEvent is not { } held) return;
        EndPlay();
        Reward.Show(held, picture);
        Run(Change());
    }

    /// <summary>The board makes room, and the reward grows in its place.</summary>
    private IEnumerator Change()
    {
        var sheet = Reward.Sheet ?? Reward.Node;
        yield return Animations.Steps(ChangeTime, share =>
        {
            gameView.Rect.Scale = new(1 - Curve.Ease(share));
            sheet.Rect.Scale = new(Curve.Ease(share));
            if (Reward.Wide is { } wide) wide.Group.Alpha = Curve.Ease(share);
        });
        (gameView.Active, gameView.Rect.Scale, exitButton.Node.Active) = (false, Vector2.One, true);
    }

    protected override void OnCreated() => Slide.CloseDone += () => Node.Active = false;

    protected override void OnPauseChanged(bool paused)
    {
        if (paused) ActiveEvent?.SaveProgress();
    }
}
