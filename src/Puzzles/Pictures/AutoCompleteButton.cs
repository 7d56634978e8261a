using System.Collections;

namespace Gridwise.Puzzles.Pictures;

/// <summary>The button with the number of lives for automatic completion. It also sells new ones when they are used up.</summary>
public sealed class AutoCompleteButton : Component, IResponsivePart
{
    /// <summary>The price of a full set of lives.</summary>
    public const int RechargeCost = 100;

    private const float Rise = 0.15f;
    private const float Fall = 0.5f;
    private const float Swell = 0.2f;

    public static readonly Color AtRest = Color.Bytes(77, 77, 77);

    private static readonly Color Used = Theme.Right;
    private static readonly Color Lost = Theme.Wrong;

    private Routine? pulse;

    public required Text LivesRemaining { get; init; }

    public required Icon Icon { get; init; }

    public required Node OKButton { get; init; }

    public required Text Message { get; init; }

    /// <summary>The card with the message.</summary>
    public required Node MessageCard { get; init; }

    /// <summary>Arranges the message: it fills the card, or leaves space for the price of new lives.</summary>
    public required Action<bool> LayMessage { get; init; }

    /// <summary>The display of the price for new lives.</summary>
    public required Node TokensTextAndIcon { get; init; }

    /// <summary>The kind of puzzle that the button belongs to.</summary>
    public required PuzzleType puzzleType { get; init; }

    public int Lives { get; private set; }

    /// <summary>Arranges the heart and the number side by side, centred.</summary>
    public void LayOnPage()
    {
        const float heart = 68;
        const float number = 74;
        var left = (Rect.Width - heart - number + 8) / 2;
        Icon.Rect.Place(left, (Rect.Height - heart) / 2, heart, heart);
        LivesRemaining.Rect.Place(left + heart, 0, number, Rect.Height);
    }

    public void SetLivesRemaining(int amount)
    {
        Lives = amount;
        Settle();
    }

    /// <summary>Called when a completion was successful. This doesn't cost a life.</summary>
    public void AnimateUsed() => Pulse(Used);

    /// <summary>Called when a life was lost, because nothing was certain. Shows an explanation, and offers new lives if there are none left.</summary>
    public void AnimateUnused(int lives)
    {
        Lives = lives;
        Pulse(Lost);
        ShowMessage();
        if (lives > 0)
            Message.Value = StringTable.Of(puzzleType, "autocomplete.lost");
    }

    /// <summary>Shows or hides the explanation of the lives.</summary>
    public void Clicked()
    {
        Sfx.Play(MessageCard.Active ? "ButtonBack" : "ButtonForward");
        if (MessageCard.Active)
            HideMessage();
        else
            ShowMessage();
    }

    public void HideMessage() => MessageCard.Active = false;

    private void ShowMessage()
    {
        MessageCard.Active = true;
        TokensTextAndIcon.Active = OKButton.Active = Lives < 1;
        LayMessage(Lives < 1);
        Message.Value = Lives < 1 ? StringTable.Get("Puzzle_autocomplete.empty", RechargeCost) : StringTable.Of(puzzleType, "autocomplete");
        Layers.Show(LayerKind.Panel, this, () => MessageCard.Active, HideMessage);
    }

    private void Pulse(Color flash)
    {
        Settle();
        pulse = Run(Beat());

        IEnumerator Beat()
        {
            yield return Animations.Steps(Rise, share => Show(Curve.Ease(share)));
            yield return Animations.Steps(Fall, share => Show(1 - Curve.Ease(share)));
        }

        void Show(float share)
        {
            Icon.Color = Color.Lerp(AtRest, flash, share);
            Icon.Rect.Scale = new(1 + Swell * share);
        }
    }

    private void Settle()
    {
        pulse?.Stop();
        Icon.Color = AtRest;
        Icon.Rect.Scale = new(1);
        LivesRemaining.Value = Numbers.Text(Lives);
    }
}
