using System.Numerics;

namespace Gridwise.Hub;

/// <summary>A bonus card with its reward, and the button to use it. While its boost is active, it shows the time left.
/// Several equal cards are shown as one with their number.</summary>
public sealed class HUBBonusCard : Component
{
    private const float ShrinkTime = 0.4f;

    private static readonly Color Green = Color.Bytes(125, 207, 66);
    private static readonly Color Quiet = Color.Bytes(232, 238, 249);
    private static readonly Color QuietInk = Color.Bytes(0, 98, 156);

    private string kind = "";
    private Routine? going;
    private int count;

    // Set by the scene.
    public required Icon Picture { get; init; }
    public required Icon SecondPicture { get; init; }
    public required Text Title { get; init; }
    public required Text Note { get; init; }

    /// <summary>The number of equal cards, on a ground of its own.</summary>
    public required Text Number { get; init; }
    public required Button button { get; init; }
    public required Panel ButtonGround { get; init; }
    public required Text buttonDescripton { get; init; }
    public required Icon buttonClock { get; init; }
    public required Text buttonTimeRemaining { get; init; }

    /// <summary>Checked before the card is used; set by its row.</summary>
    public Func<bool> MayBeUsed { get; set; } = static () => true;

    /// <summary>The card as it is stored, like "COIN.250".</summary>
    public string Type { get; private set; } = "";

    /// <summary>Whether the card's boost is active.</summary>
    public bool Active { get; private set; }

    /// <summary>Raised when the card's boost begins.</summary>
    public event Action? Used;

    /// <summary>Raised when the card was used up: at once if there are more in its pile, otherwise when its animation has ended.</summary>
    public event Action? Gone;

    private static Rewards Rewards => GameSaveManager.rewards;

    public void Configure(string card, bool active, int number = 1)
    {
        going?.Stop();
        Node.Active = true;
        Rect.Scale = Vector2.One;
        (Type, Active, count) = (card, active, number);
        Number.Node.Parent!.Active = count > 1;
        Number.Value = $"×{Numbers.Text(count)}";
        (kind, var value) = BonusCard.Read(card) ?? new BonusCard("", 0);
        (Picture.Picture, Title.Value, Note.Value) = kind switch
        {
            BonusCard.Coin => ("coin", StringTable.Count("bonus_coins", value), StringTable.Get("bonus_purse")),
            BonusCard.Token => ("token", StringTable.Count("bonus_tokens", value), StringTable.Get("bonus_purse")),
            BonusCard.DoubleRewards => ("coin", StringTable.Count("count_minutes", value), StringTable.Get("bonus_doubled")),
            BonusCard.FreeHelpers => ("light-bulb", StringTable.Count("count_minutes", value), StringTable.Get("bonus_free")),
            BonusCard.HalfPriceHelpers => ("light-bulb", StringTable.Count("count_minutes", value), StringTable.Get("bonus_half")),
            _ => ("present", StringTable.Get("bonus_unknown"), StringTable.Get("bonus_unknown.kind")),
        };
        var doubled = kind == BonusCard.DoubleRewards;
        SecondPicture.Node.Active = doubled;
        Picture.Rect.X = Rect.Width / 2 - (doubled ? 26 : 0);
        UpdateButton();
        UpdateTimeRemaining();
    }

    public void UpdateButton()
    {
        var usable = Rewards.CanUse(kind);
        button.Interactable = usable && !Active;
        ButtonGround.Color = Active ? Green : Quiet;
        ButtonGround.Edge = Active ? 0 : 5;
        button.Tints = Active ? Tints.None : Tints.Default;
        buttonDescripton.Node.Active = !Active;
        buttonDescripton.Value = StringTable.Get(usable ? "bonus_use" : "bonus_waits");
        buttonDescripton.Color = usable ? QuietInk : Theme.InkSoft;
        buttonClock.Node.Active = buttonTimeRemaining.Node.Active = Active;
    }

    public void UpdateTimeRemaining()
    {
        if (!Active)
        {
            UpdateButton();
            return;
        }
        var minutes = Rewards.MinutesLeft(kind);
        if (minutes <= 0)
        {
            buttonTimeRemaining.Value = StringTable.Get("bonus_over");
            Active = false;
            Rewards.EndedGiftcardReward(Type);
            Shrink();
            return;
        }
        buttonTimeRemaining.Value = StringTable.Get("bonus_remaining", BonusCard.Duration(minutes));
    }

    public void Clicked()
    {
        if (Active || !MayBeUsed())
            return;
        Sfx.Play("ButtonForward");
        RewardController.AddCardReward(Node, Type);
        if (Rewards.ActiveGiftcardReward(Type))
            Used?.Invoke();
        else if (count > 1)
            Gone?.Invoke();
        else
            Shrink();
    }

    private void Shrink()
    {
        button.Interactable = false;
        if (Node.ActiveInTree)
            going = Run(Animations.Scale(Rect, Vector2.Zero, ShrinkTime, action: () => Gone?.Invoke()));
        // Wait, as the row may be updating its cards at this moment.
        else
            World.Post(() => Gone?.Invoke());
    }
}
