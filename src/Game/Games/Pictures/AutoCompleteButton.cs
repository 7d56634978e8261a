using System.Collections;

namespace Gridwise.Games.Pictures;

/// <summary>Shows how many lives the player has for letting a game complete what is certain, and offers new ones when they are spent.</summary>
public sealed class AutoCompleteButton : Component
{
    /// <summary>What all lives together cost.</summary>
    public const int RechargeCost = 100;

    private const float Rise = 0.15f, Fall = 0.25f, Swell = 0.2f;

    public static readonly Color AtRest = Color.Bytes(77, 77, 77);

    private static readonly Color Used = Theme.Right, Lost = Theme.Wrong;

    private Routine? pulse;

    // Set by the scene.
    public Text LivesRemaining { get; set; } = null!;
    public Icon Icon { get; set; } = null!;
    public Node OKButton { get; set; } = null!;
    public Text Message { get; set; } = null!;

    /// <summary>The card that the message stands on.</summary>
    public Node MessageCard { get; set; } = null!;

    /// <summary>Gives the message the whole card, or what the price of new lives leaves of it.</summary>
    public Action<bool>? LayMessage { get; set; }

    /// <summary>The price of new lives.</summary>
    public Node TokensTextAndIcon { get; set; } = null!;

    /// <summary>The game it belongs to.</summary>
    public PuzzleType puzzleType { get; set; }

    public int Lives { get; private set; }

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
        LayMessage?.Invoke(Lives < 1);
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
