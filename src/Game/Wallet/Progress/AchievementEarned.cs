using System.Collections;

namespace Gridwise.Wallet;

/// <summary>Celebrates a level that was reached by merging the progress of two computers, so that no solved puzzle has shown it.
/// The reward is already paid.</summary>
public sealed class AchievementEarned : PopupHandler
{
    private const float BarAfter = 0.5f;
    private const float BarTime = 0.75f;

    /// <summary>The social networks, by their names in the ledger and in the content.</summary>
    private static readonly (string Type, string Name)[] Networks = [("FB", "Facebook"), ("TW", "Twitter")];

    private static readonly WorldLocal<Queue<AchievementAward>> Waiting = new(static () => []);

    private AchievementAward award = null!;

    // Set by the scene.
    public Text rewardLabel { get; set; } = null!;
    public Achievement row { get; set; } = null!;

    /// <summary>The buttons for those networks that the publisher supports.</summary>
    public IReadOnlyList<StoreItem> Shares { get; set; } = [];

    /// <summary>Lays out the visible buttons.</summary>
    public Action Arrange { get; set; } = null!;

    /// <summary>Queues a new level until no other popup is open.</summary>
    public static void Announce(AchievementAward reached)
    {
        if (!reached.IsNew)
            return;
        Waiting.Value.Enqueue(reached);
        MessageQueue.Add(MessageKind.News, ShowNext);
    }

    /// <summary>Shows the next level in the queue, if the player is at home.</summary>
    private static Wait? ShowNext() =>
        Waiting.Value.Count == 0 || Tutorial.IsActive || GameState.currentState != GameState.STATE.ShowingHUB
            ? null
            : PopupController.Instance?.ShowAwardReceived(Waiting.Value.Dequeue()).Closed;

    public void SetAward(AchievementAward reached) => award = reached;

    /// <summary>Opens the network's page for sharing the achievement. That pays once, and the button disappears.</summary>
    public void Clicked_Share(int network)
    {
        var (type, name) = Networks[network];
        if (PageOf(name) is not { } page || !ScreenTransitions.ShowWebPage(page.AbsoluteUri))
            return;
        Transactions.Awarded_Social(type, Prices.Share(name), Shares[network].Node);
        Shares[network].Configure(0);
    }

    public override void Setup(Popup popup)
    {
        row.Count(award);
        row.UpdateFromStats_Previous(-1);
        rewardLabel.Value = StringTable.Get(
            "ladder_earned.reward",
            StringTable.Count("count_coins", award.Coins),
            StringTable.Count("count_tokens", award.Tokens)
        );
        foreach (var (place, (type, name)) in Networks.Index())
        {
            var page = Transactions.WasShared(type) ? null : PageOf(name);
            Shares[place].Title.Value = StringTable.Get("ladder_earned.share", Text.Escape((page?.Host ?? "").Replace("www.", "", StringComparison.Ordinal)));
            Shares[place].Configure(page is null ? 0 : Prices.Share(name));
        }
        Arrange();
    }

    public override void TotallyVisible() => Run(Reveal());

    public void Clicked_Continue() => Close(PopupButton.Continue);

    /// <summary>The network's page for sharing, from the content. {0} in the address is replaced by the text.</summary>
    private Uri? PageOf(string network)
    {
        var words = StringTable.Get("ladder_earned.post", award.Description);
        var address = PuzzleDataManager.instance?.GetConfigString($"{network}PostPage")?.Replace("{0}", Uri.EscapeDataString(words), StringComparison.Ordinal);
        return address is { Length: > 0 } ? WebBrowser.FindPage(address) : null;
    }

    private IEnumerator Reveal()
    {
        yield return Wait.Seconds(BarAfter);
        yield return row.AnimateProgressBar(BarTime);
        Sfx.Play("PuzzleFinishedPopup1");
        row.UpdateFromStats(0);
    }
}
