using System.Collections;
using System.Numerics;

namespace Gridwise.Wallet;

/// <summary>An achievement on the reward screen. Its bar grows by the solved puzzle, and a new level gets a tick.</summary>
public sealed class PuzComplete_AnimateAchievement : Component
{
    private const float BarTime = 0.5f;
    private const float TickTime = 0.45f;
    private const float TickSize = 2.5f;
    private const float Reading = 0.9f;

    private Routine? animateCR;
    private bool animated;
    private bool hasReward;

    // Set by the scene.
    public Achievement Row { get; set; } = null!;
    public CanvasGroup Tick { get; set; } = null!;
    public AmountsRow Paid { get; set; } = null!;

    public bool IsAnimating => animateCR is { Done: false };

    /// <summary>Shows the achievement as it was before the puzzle was solved.</summary>
    public void Setup(AchievementAward award)
    {
        animateCR?.Stop();
        (animated, hasReward) = (false, award.IsNew);
        Row.Count(award);
        Paid.Show(award.Coins, award.Tokens);
        Tick.Node.Active = false;
        if (hasReward)
            Row.UpdateFromStats_Previous(-1);
        else
            Row.UpdateFromStats(-1);
        if (hasReward)
            Row.Description.Value = "";
        Node.Active = true;
    }

    /// <summary>False if the animation was already started.</summary>
    public bool StartAnimation(float delay)
    {
        if (animated || IsAnimating)
            return false;
        animateCR = Run(Animate(delay));
        return true;
    }

    public void StopAnimation()
    {
        if (animated)
            return;
        animateCR?.Stop();
        Finish();
    }

    private IEnumerator Animate(float delay)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        yield return Row.AnimateProgressBar(BarTime);
        if (hasReward)
        {
            Row.Description.Value = StringTable.Get("reward_ladder.reached");
            yield return Animations.Steps(TickTime, share => ShowTick(Curve.Ease(share)));
            Sfx.Play("PuzzleFinishedPopup1");
            yield return Wait.Seconds(0.5f);
            Row.UpdateFromStats(0);
            Row.Description.Value = StringTable.Get("reward_ladder.opened");
            yield return Wait.Seconds(Reading);
        }
        Finish();
    }

    private void Finish()
    {
        animated = true;
        Row.UpdateFromStats(0);
        if (hasReward)
            ShowTick(1);
    }

    private void ShowTick(float share)
    {
        Tick.Node.Active = true;
        Tick.Alpha = share;
        Tick.Node.Rect.Scale = new Vector2(float.Lerp(TickSize, 1, share));
    }
}
