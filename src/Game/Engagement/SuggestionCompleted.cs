using System.Collections;
using System.Numerics;

namespace Gridwise.Engagement;

/// <summary>Shown after the reward if the puzzle was a suggestion: ticks it off, updates the progress to the next bonus card,
/// and offers a new suggestion.</summary>
public sealed class SuggestionCompleted : Component
{
    private const float TickTime = 0.25f;
    private const float GrowTime = 0.4f;
    private const float OpenTime = 0.35f;
    private const float CardTime = 0.45f;
    private const float AwayTime = 0.4f;
    private const float Away = 2400;
    private const int SparksOfArc = 7;
    private const int Stars = 40;
    private const float NextAfter = 0.3f;
    private const float ShakeTime = 0.5f;
    private const float RingEnd = 930;
    private const float TicketHeight = 300;
    private const float CardsHeight = 340;
    private const float FootHeight = 200;

    private FinishedTask finished = null!;
    private Tasks.Task? next;
    private Routine? showing;

    // Set by the scene.
    public Tween Sheet { get; set; } = null!;
    public SuggestionTicket Done { get; set; } = null!;
    public Node Tick { get; set; } = null!;
    public CircularProgress Progress { get; set; } = null!;

    /// <summary>The present in the ring, whose lid flies off.</summary>
    public Node Present { get; set; } = null!;
    public Icon Lid { get; set; } = null!;

    /// <summary>The sparks of the arcs that go out.</summary>
    public ParticleBurst Sparks { get; set; } = null!;
    public ParticleBurst StarBurst { get; set; } = null!;
    public CanvasGroup Rays { get; set; } = null!;
    public Node Card { get; set; } = null!;

    /// <summary>Contains only the card, and slides away with it.</summary>
    public Node CardLayer { get; set; } = null!;
    public GiftCard giftcard { get; set; } = null!;
    public Button collectButton { get; set; } = null!;
    public Button useNowButton { get; set; } = null!;
    public SuggestionTicket New { get; set; } = null!;

    /// <summary>The player's other bonus cards, which can be used before the next puzzle.</summary>
    public HUBBonusCards bonusCards { get; set; } = null!;

    /// <summary>The parts that appear after the ring: the new suggestion and the cards.</summary>
    public CanvasGroup NewGroup { get; set; } = null!;
    public Button continueButton { get; set; } = null!;

    /// <summary>Raised when the player continues, with the slot of the completed suggestion.</summary>
    public event Action<Tasks.Task_SlotType>? Continued;

    /// <summary>Raised when the player selects the new suggestion.</summary>
    public event Action<Tasks.Task>? Chosen;

    public void Show(FinishedTask task, Tasks.Task? newTask)
    {
        (finished, next) = (task, newTask);
        // Another computer can have used the card since it was won.
        if (IsPrizeGone)
            finished = finished with { Prize = null, Done = 0 };
        bonusCards.ShownApart = finished.Prize;
        Arrange();
        Done.Show(task.Task);
        if (next is not null)
        {
            // The puzzle may have been on the same page.
            next.UpdateIfChanged();
            New.Show(next);
        }
        Progress.Show(task.Done - 1);
        Tick.Active = Card.Active = false;
        Rays.Alpha = 0;
        ClosePresent();
        New.Node.Active = next is not null;
        NewGroup.Alpha = 0;
        Node.Active = true;
        Sheet.Set(false);
        Sheet.Open();
        Sfx.Play("PopupOn");
        showing = Run(Reveal());
    }

    /// <summary>Skips to the end of the animation.</summary>
    public void Clicked_Skip()
    {
        if (showing is not { Done: false })
            return;
        showing.Stop();
        Finish();
    }

    public void Clicked_Collect() => TakeCard(false);

    public void Clicked_UseNow() => TakeCard(true);

    /// <summary>Continues, even during the animation. If there is a prize, the first click only skips the animation,
    /// so that the player sees the card.</summary>
    public void Clicked_Continue()
    {
        if (finished.Prize is not null && showing is { Done: false })
        {
            Clicked_Skip();
            return;
        }
        Sfx.Play("SelectPuzzle");
        Node.Active = false;
        Continued?.Invoke(finished.Task.slotType);
    }

    public void Clicked_New()
    {
        if (next is null)
            return;
        Sfx.Play("SelectPuzzle");
        next.DoingIt();
        Node.Active = false;
        Chosen?.Invoke(next);
    }

    private bool IsPrizeGone => finished is { Prize: { } card } && !GameSaveManager.rewards.Holds(card);

    /// <summary>Another card can start or end a boost of the prize's kind, and another computer can use the prize.</summary>
    protected override void OnCreated()
    {
        bonusCards.Updated += () =>
        {
            if (IsPrizeGone)
                PutCardAway();
            else if (finished is { Prize: { } card } && Card.Active)
                OfferPrize(card);
        };
        GameSaveManager.NewsTaken.Listen(this, _ =>
        {
            if (Node.ActiveInTree)
                bonusCards.UpdateBonusCards(false);
        });
    }

    /// <summary>The card was added to the player's others when it was won, so it only has to be used, or shown among them.</summary>
    private void TakeCard(bool useNow)
    {
        if (finished.Prize is not { } card)
            return;
        Sfx.Play("ButtonForward");
        if (useNow)
            RewardController.AddCardReward(Card, card);
        PutCardAway();
        if (useNow)
            GameSaveManager.rewards.ActiveGiftcardReward(card);
        PlaceCards();
        bonusCards.UpdateBonusCards(true);
    }

    /// <summary>Lets the card slide away, and shows the ring for the next round.</summary>
    private void PutCardAway()
    {
        // Clear the prize, so that it isn't offered again at the end of the animation.
        finished = finished with { Prize = null, Done = 0 };
        bonusCards.ShownApart = null;
        collectButton.Interactable = useNowButton.Interactable = false;
        ClosePresent();
        if (!Card.Active)
        {
            // Without the card, there is nothing left to reveal.
            Clicked_Skip();
            return;
        }
        Progress.Show(0);
        CardLayer.ToFront();
        Run(Slide());

        IEnumerator Slide()
        {
            yield return Animations.Steps(AwayTime, share =>
            {
                CardLayer.Rect.Y = -Away * Curve.Ease(share);
                Rays.Alpha = 1 - share;
            });
            Card.Active = false;
        }
    }

    /// <summary>Offers to use the prize. Not if a boost of this kind is active, as that would be lost; the card is kept for later.</summary>
    private void OfferPrize(string card)
    {
        var isUsable = GameSaveManager.rewards.CanUse(BonusCard.Read(card)?.Kind);
        useNowButton.Node.Active = useNowButton.Interactable = isUsable;
        collectButton.Interactable = true;
        SuggestionCompletedScene.PlaceCollect(collectButton, isUsable);
    }

    /// <summary>Fits the height of the sheet to its content. The prize has its space among the cards from the start.</summary>
    private void Arrange()
    {
        var hasCards = finished.Prize is not null || bonusCards.ReadPiles().Count > 0;
        var height = CardsTop + (hasCards ? CardsHeight : 0) + FootHeight;
        Sheet.Rect.Place((World.Width - Sheet.Rect.Width) / 2, (World.Height - height) / 2, Sheet.Rect.Width, height);
        PlaceCards();
    }

    private float CardsTop => RingEnd + (next is null ? 0 : TicketHeight);

    private void PlaceCards()
    {
        var cards = bonusCards.ReadPiles().Count;
        bonusCards.Node.Active = cards > 0;
        // Centre the row if there are only a few cards.
        var left = Math.Max(Theme.PopupPadding, (Sheet.Rect.Width - cards * bonusCards.Step + Theme.Gap) / 2);
        bonusCards.Rect.Place(left - bonusCards.Edge, CardsTop, bonusCards.Rect.Width, bonusCards.Rect.Height);
    }

    private IEnumerator Reveal()
    {
        yield return Wait.While(() => Sheet.IsPlaying);
        Tick.Active = true;
        yield return Animations.Steps(TickTime, share => Land(Tick, 2.2f, share));
        Sfx.Play("PuzzleFinishedPopup1");
        Progress.Show(finished.Done);
        yield return Wait.Seconds(ShakeTime);
        if (finished.Prize is not null)
        {
            yield return Progress.PutOut(place => Sparks.Burst(SparksOfArc, place));
            yield return Animations.Steps(OpenTime, ShowLid);
            Sfx.Play("TokenRewardLong");
            StarBurst.Burst(Stars);
            ShowPrize();
            yield return Animations.Steps(CardTime, share =>
            {
                Land(Card, 0.2f, share);
                // The player can put the card away before it has landed.
                if (finished.Prize is not null)
                    Rays.Alpha = share;
            });
        }
        yield return Wait.Seconds(NextAfter);
        yield return Animations.FadeInCanvas(NewGroup, 0, GrowTime);
        Finish();
    }

    private void Finish()
    {
        Tick.Active = true;
        Tick.Rect.Scale = Card.Rect.Scale = Vector2.One;
        Progress.Show(finished.Done);
        if (finished.Prize is not null)
        {
            ShowPrize();
            Rays.Alpha = 1;
        }
        NewGroup.Alpha = 1;
    }

    private void ShowPrize()
    {
        giftcard.Configure(finished.Prize!);
        Progress.LightArcs(0);
        Present.Active = false;
        CardLayer.Rect.Y = 0;
        // The card comes before them when the player presses Tab.
        NewGroup.Node.ToFront();
        continueButton.Node.ToFront();
        Card.Active = true;
        OfferPrize(finished.Prize!);
    }

    private void ClosePresent()
    {
        Present.Active = true;
        ShowLid(0);
    }

    /// <param name="share">How far the lid has flown off.</param>
    private void ShowLid(float share)
    {
        Lid.Rect.AnchoredPosition = new Vector2(90, 150) * Curve.Ease(share);
        Lid.Rect.Rotation = -50 * share;
        Lid.Alpha = 1 - share * share;
    }

    private static void Land(Node node, float from, float share) => node.Rect.Scale = new Vector2(float.Lerp(from, 1, Curve.Landing.At(share)));
}
