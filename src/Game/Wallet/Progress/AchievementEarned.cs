using System.Collections;

namespace Gridwise.Wallet;

/// <summary>Celebrates a level that no last move has led to: two computers had each done a part of it. What it brings is in the purse already.</summary>
public sealed class AchievementEarned : PopupHandler
{
    private const float BarAfter = 0.5f, BarTime = 0.75f;

    private static readonly WorldLocal<Queue<AchievementAward>> Waiting = new(static () => []);

    private AchievementAward award = null!;

    // Set by the scene.
    public Text rewardLabel { get; set; } = null!;
    public Achievement row { get; set; } = null!;

    /// <summary>Keeps a new level until the player is free to hear of it.</summary>
    public static void Announce(AchievementAward reached)
    {
        if (!reached.IsNew) return;
        Waiting.Value.Enqueue(reached);
        WaitingLine.Join(Turn.News, ShowNext);
    }

    /// <summary>Shows the next level that waits, at home.</summary>
    private static Wait? ShowNext() => Waiting.Value.Count == 0 || Tutorial.IsActive || GameState.currentState != GameState.STATE.ShowingHUB ? null
        : PopupController.Instance?.ShowAwardReceived(Waiting.Value.Dequeue()).Closed;

    public void SetAward(AchievementAward reached) => award = reached;

    public override void Setup(Popup popup)
    {
        row.Count(award);
        row.UpdateFromStats_Previous(-1);
        rewardLabel.Value = StringTable.Get("ladder_earned.reward", StringTable.Count("count_coins", award.Coins), StringTable.Count("count_tokens", award.Tokens));
    }

    public override void TotallyVisible() => Run(Reveal());

    public void Clicked_Continue() => Close(PopupButton.Continue);

    private IEnumerator Reveal()
    {
        yield return Wait.Seconds(BarAfter);
        yield return row.AnimateProgressBar(BarTime);
        Sfx.Play("PuzzleFinishedPopup1");
        row.UpdateFromStats(0);
    }
}
