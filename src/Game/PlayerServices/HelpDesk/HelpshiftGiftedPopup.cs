namespace Gridwise.PlayerServices;

/// <summary>Shows a gift, and credits it when the player accepts. Several gifts are shown one after the other.</summary>
public sealed class HelpshiftGiftedPopup : NamedPopup<HelpshiftGiftedPopup>
{
    private readonly List<Given> waiting = [];
    private Given? gifted;
    private HelpshiftAttachmentObject laid = null!;

    // Set by the scene.
    public Action<HelpshiftAttachmentObject> Print { get; set; } = static _ => { };
    public Node GiftedCoins { get; set; } = null!;
    public Node GiftedTokens { get; set; } = null!;

    /// <summary>Queues a gift, to be shown as soon as no other popup is open.</summary>
    /// <param name="occasion">As for <see cref="Gifts.Pay(string?, IEnumerable{string}, int, int, string)"/>.</param>
    public static void Offer(HelpshiftAttachmentObject gift, string occasion)
    {
        if (!gift.Holds || instance is not { } popup || popup.gifted?.Occasion == occasion || popup.waiting.Exists(other => other.Occasion == occasion))
            return;
        popup.waiting.Add(new Given(gift, occasion, CloudSaveManager.currentPlayerIdentifier));
        MessageQueue.Add(MessageKind.Letter, popup.ShowNext);
        if (GameState.CanProcessPayload())
            popup.ShowNext();
    }

    /// <summary>Escape accepts the gift. But it doesn't restore a backup, as that would replace the player's progress.</summary>
    public override void GoBack()
    {
        if (gifted?.Gift.RestoresSave == true)
            Clicked_Later();
        else
            Clicked_Continue();
    }

    /// <summary>Closes the popup. The gift can still be opened from the notices.</summary>
    public void Clicked_Later()
    {
        gifted = null;
        Close(PopupButton.Cancel);
    }

    public void Clicked_Restore()
    {
        if (gifted is not var (gift, _, _))
            return;
        gifted = null;
        Close(PopupButton.Continue);
        Firebase_RestoreBackup_Popup.instance?.Show(gift);
    }

    public void Clicked_Continue()
    {
        if (gifted is not var (gift, occasion, _))
            return;
        gifted = null;
        if (Gifts.Take(gift, occasion))
        {
            RewardController.AddCoinReward(GiftedCoins, gift.addCoins);
            RewardController.AddTokenReward(GiftedTokens, gift.addTokens);
        }
        Close(PopupButton.Continue);
        HelpshiftAssistant.Instance?.Look();
    }

    public void Lay(HelpshiftAttachmentObject gift) => Print(laid = gift);

    public override void SheetTurned() => Print(laid);

    /// <summary>Another popup has replaced this one before the player has accepted, so the gift goes back to the queue.</summary>
    public override void Delete(Popup popup)
    {
        if (gifted is { } untaken)
            waiting.Insert(0, untaken);
        gifted = null;
    }

    private Wait? ShowNext()
    {
        // The gift may have been accepted on another computer, or be for another player.
        waiting.RemoveAll(static gift => Gifts.IsPaid(gift.Occasion) || gift.Player != CloudSaveManager.currentPlayerIdentifier);
        if (waiting.Count == 0 || PopupController.Instance is not { } popups)
            return null;
        var next = waiting[0];
        waiting.RemoveAt(0);
        Lay(next.Gift);
        var shown = popups.ShowCustomPopup(this);
        gifted = next;
        return shown.Closed;
    }

    private sealed record Given(HelpshiftAttachmentObject Gift, string Occasion, string Player);
}
