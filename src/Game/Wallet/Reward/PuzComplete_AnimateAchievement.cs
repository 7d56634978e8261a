/*
 * Plays one achievement row from its earlier state to its current one. Setup resets the row, and
 * StartAnimation runs Animate as a coroutine. Both that coroutine and StopAnimation end in Finish,
 * so waiting and skipping lead to the same final state. Finish sets the animated flag, which
 * blocks another start until Setup clears it.
 */
using System.Collections;
using System.Numerics;

namespace Gridwise.Wallet;

/// <summary>An achievement on the reward screen. Its bar grows by the solved puzzle, and a new level gets a tick.</summary>
public sealed class PuzComplete_AnimateAchievement : Component
{
    private const float BarTime = 0.5f;
    private const float TickTime = 1.1f;
    private const float TickSize = 2.5f;
    private const float Reading = 0.3f;

    private Routine? animateCR;
    private bool animated;
    private bool hasReward;

    public required Achievement Row { get; init; }
    public required CanvasGroup Tick { get; init; }
    public required AmountsRow Paid { get; init; }

    /// <summary>Says what has happened, between the two numbers below the bar.</summary>
    public required Text News { get; init; }

    public bool IsAnimating => animateCR is { Done: false };

    /// <summary>Shows the achievement as it was before the puzzle was solved.</summary>
    public void Setup(AchievementAward award)
    {
        animateCR?.Stop();
        (animated, hasReward) = (false, award.IsNew);
        Row.Count(award);
        Paid.Show(award.Coins, award.Tokens);
        Tick.Node.Active = false;
        News.Value = StringTable.Get("reward_ladder.moved");
        if (hasReward)
        {
            Row.UpdateFromStats_Previous(-1);
            Row.Description.Value = "";
        }
        else
            Row.UpdateFromStats(-1);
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
        // Once finished, there is nothing left to skip. A row that hasn't started yet is finished
        // too, so a later StartAnimation returns false.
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
            News.Value = StringTable.Get("reward_ladder.reached");
            yield return Animations.Steps(TickTime, share => ShowTick(Curve.Ease(share)));
            Sfx.Play("PuzzleFinishedPopup1");
            yield return Wait.Seconds(0.5f);
            // Shows the new level before the pause for reading. Finish repeats this with the same
            // values, because a skip can come before this step.
            OpenLevel();
            yield return Wait.Seconds(Reading);
        }
        Finish();
    }

    private void Finish()
    {
        animated = true;
        if (hasReward)
        {
            OpenLevel();
            ShowTick(1);
        }
        else
            Row.UpdateFromStats(0);
    }

    private void OpenLevel()
    {
        Row.UpdateFromStats(0);
        News.Value = StringTable.Get("reward_ladder.opened");
    }

    private void ShowTick(float share)
    {
        // The tick fades in while it shrinks: 2.5 times its size at share 0, 1.75 times at 0.5 and
        // normal size at 1.
        Tick.Node.Active = true;
        Tick.Alpha = share;
        Tick.Node.Rect.Scale = new Vector2(float.Lerp(TickSize, 1, share));
    }
}
