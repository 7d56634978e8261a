namespace Gridwise.Events;

/// <summary>Shown after the reward if the puzzle has won a piece: the piece joins the others on the event's card.
/// After the last piece, the event's own reward follows.</summary>
public sealed class SuggestionEventUpdated : Component
{
    private const float SmallCard = 0.62f;
    private const float CardMiddle = 296;

    /// <summary>The scale of a card that lies beside a picture, and their distance from the middle.</summary>
    private const float SmallerCard = 0.5f;
    private const float Aside = 320;

    private PieceEvent held = null!;
    private EventCard? card;
    private Action? continued;
    private float longest;

    // Set by the scene.
    public required Tween Sheet { get; init; }
    public required Text titleText { get; init; }
    public required Node eventContainer { get; init; }
    public required EventReward Reward { get; init; }
    public required Button continueButton { get; init; }
    public Text continueButtonText { get; set; } = null!;

    protected override void OnCreated()
    {
        longest = Sheet.Rect.Height;
        World.ViewChanged += ShowSheet;
    }

    protected override void OnDestroyed() => World.ViewChanged -= ShowSheet;

    /// <summary>Hides the popup while the wide sheet shows the reward in its place.</summary>
    private void ShowSheet() => Sheet.Node.Parent!.Active = !(WideSheet.IsShown && Reward.Node.Active);

    public void Show(PieceEvent theEvent, Action onContinue)
    {
        Open(theEvent, onContinue);
        if (card is null)
        {
            RevealEnded();
            return;
        }
        held.PrepareReveal(card);
        CallLater(StartReveal, 0.5f);
    }

    /// <summary>Shows only the reward, for an event that was finished without the player seeing it.</summary>
    public void ShowReward(PieceEvent finished)
    {
        Open(finished, static () => { });
        RevealEnded();
    }

    private void Open(PieceEvent theEvent, Action onContinue)
    {
        (held, continued) = (theEvent, onContinue);
        titleText.Value = StringTable.Get("event_updated");
        continueButtonText.Value = StringTable.Get("button_continue");
        continueButton.Interactable = false;
        ((Panel)continueButton.Target!).Color = Theme.Action;
        Reward.Hide();
        ShowSheet();
        eventContainer.Active = true;
        Node.Active = true;
        Layers.Show(LayerKind.Question, this, () => Node.Active, World.Focus.PressOffered);
        Sheet.Set(false);
        Sheet.Open();
        Sfx.Play("PopupOn");
        CleanUp();
        card = held.MakeCard();
        SizeFor(card?.OpenHeight ?? 0);
        if (card is null)
            return;
        card.ShowWithReward(eventContainer);
        card.Rect.Place(0, 0, card.Rect.Width, card.OpenHeight);
    }

    /// <summary>Called every second.</summary>
    public void ShowTime() => card?.UpdateRemaining(held.BuildRemainingText());

    public void Clicked_Continue()
    {
        if (!continueButton.Interactable)
            return;
        Sfx.Play("SelectPuzzle");
        Continue();
    }

    private void Continue()
    {
        continueButton.Interactable = false;
        if (held.Completed)
        {
            held.UseCurrencyRewards();
            PuzzleEvents.Instance?.EventCompleted(held);
        }
        CleanUp();
        Node.Active = false;
        continued?.Invoke();
    }

    /// <summary>Called when the player returns from the event's own screen.
    /// If the event was finished there, its reward was collected there, too, and this popup closes.</summary>
    public void CameBackFrom(PieceEvent played)
    {
        if (!Node.Active || played != held || Reward.Node.Active)
            return;
        if (!held.Completed)
            card?.ShowProgress();
        else if (continueButton.Interactable)
            Continue();
    }

    /// <summary>Skips to the end of the animation.</summary>
    public void Clicked_Skip()
    {
        if (!continueButton.Interactable && !Sheet.IsPlaying)
            RevealEnded();
    }

    private void StartReveal() => held.DoRevealAnimation(card!, RevealEnded);

    private void RevealEnded()
    {
        if (continueButton.Interactable || !Node.Active)
            return;
        StopTimer(StartReveal);
        continueButton.Interactable = true;
        card?.PieceHasCome();
        if (!held.Completed)
        {
            card?.OfferPlay();
            return;
        }
        titleText.Value = StringTable.Get("event_completed");
        continueButtonText.Value = StringTable.Get("button_collect");
        ((Panel)continueButton.Target!).Color = Theme.Collect;
        SizeFor(eventContainer.Rect.Height);
        Reward.Show(held, held.Souvenir);
        ShowSheet();
        // Without a picture, show the finished card instead, which includes the title.
        var isBeside = Reward.Paper.Active && held.CardHasResult;
        eventContainer.Active = !Reward.Paper.Active || isBeside;
        Reward.Title.Node.Active = !eventContainer.Active;
        Reward.Paper.Rect.Shift = new(isBeside ? -Aside : 0, 0);
        held.ShowingReveal();
        if (card is null)
            return;
        card.ShowFinished();
        card.Rect.Attach(new(0.5f, 1), new(0.5f), new(isBeside ? Aside : 0, -CardMiddle), card.Rect.Size);
        (card.Rect.Scale, card.Rect.Rotation) = (new(isBeside ? SmallerCard : SmallCard), isBeside ? -2 : 2);
    }

    /// <summary>Fits the height of the sheet to its content.</summary>
    private void SizeFor(float inside)
    {
        var height = longest - eventContainer.Rect.Height + inside;
        Sheet.Rect.Place((World.Width - Sheet.Rect.Width) / 2, (World.Height - height) / 2, Sheet.Rect.Width, height);
    }

    private void CleanUp()
    {
        card?.Node.Destroy();
        card = null;
    }
}
