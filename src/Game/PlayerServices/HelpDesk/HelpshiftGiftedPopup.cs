namespace Gridwise.PlayerServices;

/// <summary>Shows what the player is given, and pays it at a press. Several gifts come one after the other.</summary>
public sealed class HelpshiftGiftedPopup : NamedPopup<HelpshiftGiftedPopup>
{
    private readonly List<Given> waiting = [];
    private Given? gifted;

    // Set by the scene.
    public Action<HelpshiftAttachmentObject> Lay { get; set; } = static _ => { };
    public Node GiftedCoins { get; set; } = null!;
    public Node GiftedTokens { get; set; } = null!;

    /// <summary>Shows a gift as soon as no question lies before the player.</summary>
    /// <param name="occasion">As for <see cref="Gifts.Pay(string?, IEnumerable{string}, int, int, string)"/>.</param>
    public static void Offer(HelpshiftAttachmentObject gift, string occasion)
    {
        if (!gift.Holds || instance is not { } popup || popup.gifted?.Occasion == occasion || popup.waiting.Exists(other => other.Occasion == occasion)) return;
        popup.waiting.Add(new Given(gift, occasion, CloudSaveManager.currentPlayerIdentifier));
        WaitingLine.Join(Turn.Letter, popup.ShowNext);
        if (GameState.CanProcessPayload()) popup.ShowNext();
    }

    /// <summary>A gift is taken, not closed; but nobody loses his game by Escape.</summary>
    public override void GoBack()
    {
        if (gifted?.Gift.RestoresSave == true) Clicked_Later();
        else Clicked_Continue();
    }

    /// <summary>The gift stays in the notices.</summary>
    public void Clicked_Later()
    {
        gifted = null;
        Close(PopupButton.Cancel);
    }

    public void Clicked_Restore()
    {
        if (gifted is not var (gift, _, _)) return;
        gifted = null;
        Close(PopupButton.Continue);
        Firebase_RestoreBackup_Popup.instance?.Show(gift);
    }

    public void Clicked_Continue()
    {
        if (gifted is not var (gift, occasion, _)) return;
        gifted = null;
        if (Gifts.Take(gift, occasion))
        {
            RewardController.AddCoinReward(GiftedCoins, gift.addCoins);
            RewardController.AddTokenReward(GiftedTokens, gift.addTokens);
        }
        Close(PopupButton.Continue);
        HelpshiftAssistant.Instance?.Look();
    }

    /// <summary>Another popup has come before the press.</summary>
    public override void Delete(Popup popup)
    {
        if (gifted is { } untaken) waiting.Insert(0, untaken);
        gifted = null;
    }

    private Wait? ShowNext()
    {
        // Another computer may have taken it meanwhile, or another player this one.
        waiting.RemoveAll(static gift => Gifts.IsPaid(gift.Occasion) || gift.Player != CloudSaveManager.currentPlayerIdentifier);
        if (waiting.Count == 0 || PopupController.Instance is not { } popups) return null;
        var next = waiting[0];
        waiting.RemoveAt(0);
        Lay(next.Gift);
        var shown = popups.ShowCustomPopup(this);
        gifted = next;
        return shown.Closed;
    }

    private sealed record Given(HelpshiftAttachmentObject Gift, string Occasion, string Player);
}
