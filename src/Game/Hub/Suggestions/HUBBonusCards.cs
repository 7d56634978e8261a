using System.Numerics;

namespace Gridwise.Hub;

/// <summary>The row of the player's bonus cards: first the active ones, then those to use. Equal ones are in a pile.</summary>
public sealed class HUBBonusCards : Component
{
    private const float Beat = 0.5f;
    private const float DoubleClick = 0.6f;

    private readonly List<HUBBonusCard> cards = [];
    private double lastUse = double.MinValue;

    // Set by the scene.
    public required ScrollView Scroller { get; init; }
    public required Func<Node, HUBBonusCard> MakeCard { get; init; }

    /// <summary>Shown when there is no card.</summary>
    public required Node noBonusCard { get; init; }

    /// <summary>Summarizes the number of cards in a few words, for the closed panel where they are hidden.</summary>
    public Text? bonusBrief { get; set; }

    public float Step { get; set; }

    /// <summary>The margin around the cards, for their shadows.</summary>
    public float Edge { get; set; }

    /// <summary>An unused card that the screen shows elsewhere, so that it isn't in the row.</summary>
    public string? ShownApart { get; set; }

    /// <summary>Raised when the row was updated.</summary>
    public event Action? Updated;

    protected override void OnEnabled()
    {
        UpdateBonusCards(false);
        StartTimer(CountDown, Beat, Beat);
    }

    /// <summary>Reads what belongs in the row.</summary>
    public List<(string Card, bool IsActive, int Count)> ReadPiles()
    {
        var rewards = GameSaveManager.rewards;
        var running = Enumerable.Range(0, rewards.TotalActiveGiftCards).Select(i => rewards.GetActiveGiftCards(i)!).ToList();
        var unused = Enumerable.Range(0, rewards.TotalAwardedGiftCards).Select(i => rewards.GetAwardedGiftCards(i)!).ToList();
        if (ShownApart is not null)
            unused.Remove(ShownApart);
        return
        [
            .. running.Select(static card => (card, true, 1)),
            .. unused.GroupBy(static card => card).Select(static pile => (pile.Key, false, pile.Count())),
        ];
    }

    public void UpdateBonusCards(bool setScrollToStart)
    {
        // Read all cards first: showing one whose time is over removes it from the player's cards.
        var piles = ReadPiles();
        var total = piles.Count;
        noBonusCard.Active = total == 0;
        if (bonusBrief is not null)
            bonusBrief.Value = Brief(piles.Count(static pile => pile.IsActive), piles.Sum(static pile => pile.IsActive ? 0 : pile.Count));
        while (cards.Count < total)
        {
            var made = MakeCard(Scroller.Content!);
            made.MayBeUsed = IsOneUse;
            made.Gone += () => UpdateBonusCards(false);
            made.Used += () => UpdateBonusCards(true);
            made.Rect.Place(Edge + cards.Count * Step, Edge, made.Rect.Width, made.Rect.Height);
            cards.Add(made);
        }
        for (var i = 0; i < cards.Count; i++)
        {
            if (i >= total)
                cards[i].Node.Active = false;
            else
                cards[i].Configure(piles[i].Card, piles[i].IsActive, piles[i].Count);
        }
        var content = Scroller.Content!.Rect;
        content.SizeOffset = content.SizeOffset with { X = total * Step + 2 * Edge };
        if (setScrollToStart)
            Scroller.ScrollTo(Vector2.Zero);
        Updated?.Invoke();
    }

    private static string Brief(int active, int available) =>
        (active, available) switch
        {
            (0, 0) => StringTable.Get("bonus_none"),
            (_, 0) => StringTable.Count("bonus_active", active),
            (0, _) => StringTable.Count("bonus_available", available),
            _ => StringTable.Get("bonus_brief", active, available),
        };

    /// <summary>Makes sure that a double click uses only one card, even if the next one has moved under the pointer in between.</summary>
    private bool IsOneUse()
    {
        if (Clock.UnscaledNow - lastUse < DoubleClick)
            return false;
        lastUse = Clock.UnscaledNow;
        return true;
    }

    private void CountDown()
    {
        foreach (var card in cards)
            if (card.Node.Active)
                card.UpdateTimeRemaining();
    }
}
