using System.Collections;

namespace Gridwise.Puzzles.Pictures;

/// <summary>Shows how many lives the player has for letting a game complete what is certain, and offers new ones when they are spent.</summary>
public sealed class AutoCompleteButton : Component, ILaidOnBothSheets
{
    /// <summary>What all lives together cost.</summary>
    public const int RechargeCost = 100;

    private const float Rise = 0.15f, Fall = 0.25f, Swell = 0.2f;

    public static readonly Color AtRest = Color.Bytes(77, 77, 77);

    private static readonly Color Used = Theme.Right, Lost = Theme.Wrong;

    private Routine? pulse;

    public required Text LivesRemaining { get; init; }

    public required Icon Icon { get; init; }

    public required Node OKButton { get; init; }

    public required Text Message { get; init; }

    /// <summary>The card that the message stands on.</summary>
    public required Node MessageCard { get; init; }

    /// <summary>Gives the message the whole card, or what the price of new lives leaves of it.</summary>
    public required Action<bool> LayMessage { get; init; }

    /// <summary>The price of new lives.</summary>
    public required Node TokensTextAndIcon { get; init; }

    /// <summary>The game it belongs to.</summary>
    public required PuzzleType puzzleType { get; init; }

    public int Lives { get; private set; }

    /// <summary>Puts heart and number side by side into the middle.</summary>
    public void LayOnPage()
    {
        const float heart = 68, number = 74;
        var left = (Rect.Width - heart - number + 8) / 2;
        Icon.Rect.Place(left, (Rect.Height - heart) / 2, heart, heart);
        LivesRemaining.Rect.Place(left + heart, 0, number, Rect.Height);
    }

    public void SetLivesRemaining(int amount)
    {
        Lives = amount;
        Settle();
    }

    /// <summary>A life did its work and stays.</summary>
    public void AnimateUsed() => Pulse(Used);

    /// <summary>A life was lost on something that wasn't certain, and the card says so. Without any left, it offers new ones.</summary>
    public void AnimateUnused(int lives)
    {
        Lives = lives;
        Pulse(Lost);
        ShowMessage();
        if (lives > 0) Message.Value = StringTable.Of(puzzleType, "autocomplete.lost");
    }

    /// <summary>Shows what the lives are for, or puts that away again.</summary>
    public void Clicked()
    {
        Sfx.Play(MessageCard.Active ? "ButtonBack" : "ButtonForward");
        if (MessageCard.Active) HideMessage();
        else ShowMessage();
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
