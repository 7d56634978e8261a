namespace Gridwise.Engagement;

/// <summary>The face of a bonus card: its contents, and a bar with the remaining time while its boost is active.</summary>
public sealed class GiftCard : Component
{
    private const float Beat = 0.5f;

    private static readonly Color Full = Color.Bytes(85, 165, 28);
    private static readonly Color Empty = Color.Bytes(188, 46, 40);

    private string cardType = "";

    public required Icon Sign { get; init; }
    public required Text Description { get; init; }
    public required Node timeRemaining_Bar { get; init; }
    public required Panel BarFill { get; init; }
    public required Text timeRemaining_Text { get; init; }

    public void Configure(string cardDescription)
    {
        cardType = cardDescription;
        (Sign.Picture, Description.Value) = BonusCard.Read(cardDescription)?.Describe() ?? ("present", StringTable.Get("bonus_unknown"));
        UpdateRemainingBar();
    }

    public void UpdateRemainingBar()
    {
        var card = BonusCard.Read(cardType) ?? default;
        var minutes = GameSaveManager.rewards.MinutesLeft(card.Kind);
        timeRemaining_Bar.Active = timeRemaining_Text.Node.Active = minutes > 0;
        if (minutes <= 0)
            return;
        var share = Math.Min(1, minutes / card.Value);
        BarFill.Rect.Width = timeRemaining_Bar.Rect.Width * share;
        BarFill.Color = Color.Lerp(Empty, Full, share);
        timeRemaining_Text.Value = StringTable.Get("bonus_remaining.bar", BonusCard.Duration(minutes));
    }

    protected override void OnEnabled() => StartTimer(UpdateRemainingBar, Beat, Beat);
}
