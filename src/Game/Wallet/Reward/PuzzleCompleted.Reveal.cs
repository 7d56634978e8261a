/*
 * Runs two coroutines side by side from FullyVisible: Celebrate moves the paper and the seal,
 * while AnimatePanels opens panels and plays the gains and new levels in turn. PrepareReveal sets
 * up the start by stopping earlier runs, posing the picture and locking the buttons. The natural
 * end and a skip both finish in ShowRest, which opens what still fits, starts the remaining rows
 * and unlocks the buttons. Points reach the level bar flight by flight through FlyingXPComplete,
 * or through EndReveal on a skip.
 */
using System.Collections;
using System.Numerics;

namespace Gridwise.Wallet;

/// <summary>Reveals the picture, the points and the achievements, one after the other. A click skips to the end.</summary>
public sealed partial class PuzzleCompleted
{
    private const float PaperTurn = 2;
    private const float PaperTime = 0.45f;
    private const float PartyTime = 1.5f;
    private const float StampAt = 0.4f;
    private const float StampTime = 0.16f;
    private const float StampSize = 2;
    private const float Looking = 1.75f;
    private const float Spacing = 16;
    private const float RowsAfterSkip = 0.5f;

    private Routine? animatingPanels;
    private Routine? celebration;

    /// <summary>Starts the animations once the screen is fully visible.</summary>
    public void FullyVisible()
    {
        Analytics.Record_CurrentScreen("PUZZLE-COMPLETE", "");
        CurrencyPanel.instance?.ColorForDaily();
        // Panels lists the rewards first, so skipping is only offered if the progress or the
        // achievements are shown as well.
        skipReveal.Node.Active = Panels.Skip(1).Any(static panel => panel.Node.Active);
        celebration = Run(Celebrate());
        animatingPanels = Run(AnimatePanels());
    }

    /// <summary>Skips to the end of the animations.</summary>
    public void Clicked_SkipReveal()
    {
        EndReveal();
        // ShowRest leaves the progress panel alone and opens the others only where they fit.
        // Panels with something new are therefore opened here, whatever the room.
        if (panel_Progress.Node.Active)
            panel_Progress.OpenIfClosed();
        panel_Rewards.OpenIfClosed();
        if (HasNewLevels)
            panel_Achievements.OpenIfClosed();
        ShowRest(RowsAfterSkip);
    }

    /// <summary>Adds points to the level bar after they have landed there.</summary>
    public void FlyingXPComplete(int points) => LevelBar.AddToPreviousXP(points);

    protected override void OnCreated()
    {
        // Subscribing on every reveal instead would add the points of one flight several times.
        foreach (var gain in Gains)
            gain.FlyingText.FlightCompleted += FlyingXPComplete;
        Suggestion.Continued += GoOn;
        Suggestion.Chosen += GoTo;
    }

    private IEnumerable<PuzzleComplete_Panel> Stacked => Panels.Where(static panel => panel.Node.Active && panel.IsStacked);

    private bool HasNewLevels => panel_Achievements.Node.Active && reward!.Achievements.Any(static award => award.IsNew);

    private IEnumerable<PuzzleComplete_Panel> Panels => [panel_Rewards, panel_Progress, panel_Achievements];

    private void PrepareReveal(bool picturePresent)
    {
        animatingPanels?.Stop();
        celebration?.Stop();
        // With a picture present, the pose goes straight to its end. Party.Share is then 1, which
        // makes Celebrate stop at once.
        ShowCelebration(picturePresent ? PartyTime : 0);
        // The player sees from the start what there is to collect.
        continueButton.Interactable = againButton.Interactable = false;
        OfferAgain();
        WobbleButtons(false);
        skipReveal.Node.Active = false;
    }

    private IEnumerator AnimatePanels()
    {
        yield return null;
        panel_Rewards.OpenIfClosed();
        if (panel_Progress.Node.Active || panel_Achievements.Node.Active)
        {
            yield return Wait.Seconds(Looking);
            // Collapse the picture if the other panels don't fit below it.
            if (panel_Rewards.IsStacked && Stacked.Sum(static panel => panel.OpenedHeight + Spacing) - Spacing > Scroll.Rect.Height)
                panel_Rewards.Close();
        }
        if (panel_Progress.Node.Active)
        {
            yield return Open(panel_Progress);
            foreach (var gain in Gains)
            {
                if (!gain.Node.Active)
                    continue;
                gain.Animate();
                yield return Wait.While(() => gain.IsAnimating);
            }
            yield return Wait.Seconds(0.5f);
        }
        if (HasNewLevels)
        {
            yield return Open(panel_Achievements);
            foreach (var row in Rows)
            {
                // StartAnimation returns false for a row that has already played, so there is no
                // wait for it.
                if (row.Node.ActiveInTree && row.StartAnimation(0))
                    yield return Wait.While(() => row.IsAnimating);
            }
        }
        animatingPanels = null;
        // Don't wait for achievements without a new level.
        ShowRest(Theme.PanelTime);

        static Wait Open(PuzzleComplete_Panel panel)
        {
            panel.OpenIfClosed();
            return Wait.While(() => panel.openClosedAnimator.IsPlaying);
        }
    }

    /// <summary>Shows how the solved puzzle drops in, cells fly up around it, and the seal is stamped on it.</summary>
    private IEnumerator Celebrate()
    {
        if (Party.Share >= 1)
            yield break;
        var stamped = false;
        yield return Animations.Steps(PartyTime, share =>
        {
            ShowCelebration(share * PartyTime);
            // The seal reaches its final size at 0.4 + 0.16 = 0.56 seconds. The sound waits for
            // that moment, and the flag keeps later steps from repeating it.
            if (stamped || share * PartyTime < StampAt + StampTime)
                return;
            stamped = true;
            Sfx.Play("PuzzleFinishedPopup1");
        });
    }

    /// <summary>
    /// Derives the whole pose from the elapsed time alone. The start, each step and a skip to the
    /// end can therefore share this method, in any order.
    /// </summary>
    private void ShowCelebration(float elapsed)
    {
        var paper = Curve.Landing.At(Math.Min(1, elapsed / PaperTime));
        Paper.Rect.Scale = new Vector2(float.Lerp(1.3f, 1, paper));
        Paper.Rect.Rotation = float.Lerp(-7, PaperTurn, paper);
        Party.Share = Math.Min(1, elapsed / PartyTime);
        var stamp = Math.Clamp((elapsed - StampAt) / StampTime, 0, 1);
        Stamp.Active = stamp > 0;
        // Accelerate the seal, and shrink the paper slightly when it hits.
        Stamp.Rect.Scale = new Vector2(float.Lerp(StampSize, 1, stamp * stamp));
        // The dent lasts 0.2 seconds and is deepest halfway, at a scale of 0.97. The paper's
        // landing takes only 0.45 seconds, so it is over before this replaces its scale.
        var since = elapsed - StampAt - StampTime;
        if (since is > 0 and < 0.2f)
            Paper.Rect.Scale = new Vector2(1 - 0.03f * MathF.Sin(since / 0.2f * MathF.PI));
    }

    private void EndReveal()
    {
        // The coroutines must stop before the end state is set, or their next steps would
        // overwrite it.
        animatingPanels?.Stop();
        animatingPanels = null;
        celebration?.Stop();
        ShowCelebration(PartyTime);
        foreach (var gain in Gains)
            if (gain.Node.Active)
                gain.SetAnimationComplete();
        if (earnedPoints > 0)
            LevelBar.UpdateXP(Node.ActiveInTree);
        // Clearing the points keeps a second call from updating the bar again.
        earnedPoints = 0;
    }

    /// <summary>Opens the panels that fit, and starts the achievements' animations without waiting for them.</summary>
    private void ShowRest(float rowsAfter)
    {
        // Rows that have played or are still playing refuse another start, so only the remaining
        // ones begin here.
        OpenWhereRoomIs();
        foreach (var row in Rows)
            if (row.Node.ActiveInTree)
                row.StartAnimation(rowsAfter);
        EnableEverything();
    }

    /// <summary>Opens closed panels, as long as everything fits without scrolling.</summary>
    private void OpenWhereRoomIs()
    {
        // Each panel counts with a gap below it, and the last gap is taken off again: three panels
        // have two gaps.
        var used = Stacked.Sum(static panel => (panel.IsOpen ? panel.OpenedHeight : panel.ClosedHeight) + Spacing) - Spacing;
        // The rewards get the free room first. With a height of 600 and 400 used, a panel that
        // grows by 150 opens and makes it 550; another that grows by 100 stays closed. Panels
        // outside the column ignore the limit.
        foreach (var panel in new[] { panel_Rewards, panel_Achievements })
        {
            if (!panel.Node.Active || panel.IsOpen || panel.IsStacked && used + panel.OpenedHeightDifference > Scroll.Rect.Height)
                continue;
            if (panel.IsStacked)
                used += panel.OpenedHeightDifference;
            panel.OpenIfClosed();
        }
    }

    private void EnableEverything()
    {
        skipReveal.Node.Active = false;
        continueButton.Interactable = againButton.Interactable = true;
        // Asks again, because an advert may have become available or been lost during the reveal.
        OfferAgain();
        WobbleButtons(true);
        // A panel that is still opening raises its own opacity frame by frame, and setting it here
        // would make it jump.
        foreach (var panel in Panels)
            if (!panel.openClosedAnimator.IsPlaying)
                panel.Group.Alpha = 1;
    }

    private void WobbleButtons(bool wobble)
    {
        foreach (var button in new[] { continueButton, againButton })
            button.Get<EyeCatcher>()!.Set(wobble);
    }
}
