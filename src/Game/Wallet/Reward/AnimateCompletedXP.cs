using System.Collections;
using System.Numerics;

namespace Gridwise.Wallet;

/// <summary>One thing that the player has completed, with its points. It turns golden, and the points fly to the level bar.</summary>
public sealed class AnimateCompletedXP : Component
{
    private const float FadeTime = 0.3f;
    private const float GoldTime = 0.5f;
    private const float FlightTime = 0.75f;
    private const float CountTime = 0.3f;
    private const float RestTime = 0.1f;
    private const float PaleTime = 0.45f;

    /// <summary>The opacity once the points have left.</summary>
    private const float Pale = 0.8f;

    private Routine? animatingCR;
    private Action<float> turnGolden = static _ => { };
    private int rewardPoints;

    public required CanvasGroup Group { get; init; }
    public required Graphic Medal { get; init; }
    public required Icon CategoryIcon { get; init; }
    public required HUBDay hubDay { get; init; }
    public required HUBSpecialIssue specialIssue { get; init; }
    public required MonthLeaf MonthlyImage { get; init; }

    /// <summary>Shows its points, until they fly off.</summary>
    public required BrightnessBar MiniXPBar { get; init; }
    public required Text Description { get; init; }
    public required AutoFlyAmount FlyingText { get; init; }

    /// <summary>The target of the points.</summary>
    public required Node Goal { get; init; }

    public bool IsAnimating => animatingCR is { Done: false };

    /// <summary>Shows a medal with an icon.</summary>
    public void ShowSign(string sign)
    {
        CategoryIcon.Picture = sign;
        Show(Medal.Node.Parent!, delta =>
        {
            Medal.Alpha = delta;
            CategoryIcon.Color = Color.Lerp(Theme.OnColour, Theme.OnGold, delta);
        });
    }

    /// <summary>Shows a puzzle as an arc in the ring of its page.</summary>
    public void ShowPuzzle(PageDefinition page, PuzzleType type, int id)
    {
        hubDay.Show(page.PageNumber, page, true);
        hubDay.HighlightPuzzle(type, id);
        Show(hubDay.Node, hubDay.FadePuzzle);
    }

    /// <summary>Shows a page, whose ring is replaced by a medal.</summary>
    public void ShowPage(PageDefinition page)
    {
        hubDay.Show(page.PageNumber, page, true);
        Show(hubDay.Node, hubDay.FadeCompleted);
    }

    /// <summary>Shows the cover of a special issue, which gets a medal.</summary>
    public void ShowIssue(Issue issue)
    {
        specialIssue.Completion = 0;
        specialIssue.Configure(issue);
        Show(specialIssue.Node, delta => specialIssue.Completion = delta);
    }

    public void ShowMonth(DateTime month)
    {
        MonthlyImage.Month = month;
        Show(MonthlyImage.Node, delta => MonthlyImage.Gold = delta);
    }

    /// <summary>Shows what was completed, in its previous state. Call it after choosing the picture.</summary>
    public void Setup(string caption, int points)
    {
        rewardPoints = points;
        Description.Value = caption;
        FlyingText.Node.Get<Text>()!.Value = MiniXPBar.SetRewardAmount(points);
        animatingCR?.Stop();
        FlyingText.Stop();
        SetIconDelta(0);
        Group.Alpha = 0;
        Node.Active = true;
    }

    public void Animate()
    {
        animatingCR?.Stop();
        animatingCR = Run(Reveal());
    }

    /// <summary>Skips to the end of the animation.</summary>
    public void SetAnimationComplete()
    {
        animatingCR?.Stop();
        FlyingText.Stop();
        Group.Alpha = Pale;
        SetIconDelta(1);
        MiniXPBar.SetRewardAmountEnd(rewardPoints);
    }

    private IEnumerator Reveal()
    {
        yield return Animations.FadeInCanvas(Group, 0, FadeTime);
        Sfx.Play("HintAdd");
        yield return Animations.Steps(GoldTime, share => SetIconDelta(Curve.Ease(share)));
        FlyingText.Rect.WorldPosition = MiniXPBar.XPValue!.Rect.WorldPosition;
        FlyingText.Fly(() => Goal, rewardPoints, FlightTime);
        yield return Animations.Steps(CountTime, share => MiniXPBar.SetRewardAmount((int)(rewardPoints * (1 - Curve.Ease(share)))));
        MiniXPBar.SetRewardAmountEnd(rewardPoints);
        yield return Animations.Steps(PaleTime, share => Group.Alpha = float.Lerp(1, Pale, Curve.Ease(share)));
        yield return Wait.Seconds(RestTime);
    }

    private void Show(Node picture, Action<float> golden)
    {
        turnGolden = golden;
        foreach (var other in new[] { Medal.Node.Parent!, hubDay.Node, specialIssue.Node, MonthlyImage.Node })
            other.Active = other == picture;
    }

    private void SetIconDelta(float delta)
    {
        turnGolden(delta);
        // The pictures may be destroyed already, if the window was closed during the animation.
        if (Medal.Node.Parent?.Parent is { } pictures)
            pictures.Rect.Scale = new Vector2(1 + 0.25f * MathF.Sin(delta * MathF.PI));
    }
}
