using System.Collections;
using System.Numerics;

namespace Gridwise.Wallet;

/// <summary>One thing the player has completed, with its points: it turns to gold, and the points fly to the level bar.</summary>
public sealed class AnimateCompletedXP : Component
{
    private const float FadeTime = 0.3f, GoldTime = 0.5f, FlightTime = 0.75f, CountTime = 0.3f, RestTime = 0.55f;

    private Routine? animatingCR;
    private Action<float> turnGolden = static _ => { };
    private int rewardPoints;

    // Set by the scene.
    public CanvasGroup Group { get; set; } = null!;
    public Graphic Medal { get; set; } = null!;
    public Icon CategoryIcon { get; set; } = null!;
    public HUBDay hubDay { get; set; } = null!;
    public HUBSpecialIssue specialIssue { get; set; } = null!;
    public MonthLeaf MonthlyImage { get; set; } = null!;

    /// <summary>Its own points, which empties while they fly off.</summary>
    public BrightnessBar MiniXPBar { get; set; } = null!;
    public Text Description { get; set; } = null!;
    public AutoFlyAmount FlyingText { get; set; } = null!;

    /// <summary>Where the points fly to.</summary>
    public Node Goal { get; set; } = null!;

    public bool IsAnimating => animatingCR is { Done: false };

    /// <summary>A medal with a sign.</summary>
    public void ShowSign(string sign)
    {
        CategoryIcon.Picture = sign;
        Show(Medal.Node.Parent!, delta =>
        {
            Medal.Alpha = delta;
            CategoryIcon.Color = Color.Lerp(Theme.OnColour, Theme.OnGold, delta);
        });
    }

    /// <summary>A puzzle: its arc on the ring of its page.</summary>
    public void ShowPuzzle(PageDefinition page, PuzzleType type, int id)
    {
        hubDay.Show(page.PageNumber, page, true);
        hubDay.HighlightPuzzle(type, id);
        Show(hubDay.Node, hubDay.FadePuzzle);
    }

    /// <summary>A page: its ring gives way to the medal.</summary>
    public void ShowPage(PageDefinition page)
    {
        hubDay.Show(page.PageNumber, page, true);
        Show(hubDay.Node, hubDay.FadeCompleted);
    }

    /// <summary>A special issue: its cover gets its medal.</summary>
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

    /// <summary>Shows what was completed, as it was before. Its picture comes first.</summary>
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

    /// <summary>Ends the reveal at once.</summary>
    public void SetAnimationComplete()
    {
        animatingCR?.Stop();
        FlyingText.Stop();
        Group.Alpha = 1;
        SetIconDelta(1);
        MiniXPBar.SetRewardAmountEnd(rewardPoints);
    }

    private IEnumerator Reveal()
    {
        yield return Animations.FadeInCanvas(Group, 0, FadeTime);
        Sfx.Play("HintAdd");
        yield return Animations.Steps(GoldTime, share => SetIconDelta(Curve.Ease(share)));
        FlyingText.Rect.WorldPosition = MiniXPBar.XPValue!.Rect.WorldPosition;
        FlyingText.Fly(Goal, rewardPoints, FlightTime);
        yield return Animations.Steps(CountTime, share => MiniXPBar.SetRewardAmount((int)(rewardPoints * (1 - Curve.Ease(share)))));
        MiniXPBar.SetRewardAmountEnd(rewardPoints);
        yield return Wait.Seconds(RestTime);
    }

    private void Show(Node picture, Action<float> golden)
    {
        turnGolden = golden;
        foreach (var other in new[] { Medal.Node.Parent!, hubDay.Node, specialIssue.Node, MonthlyImage.Node }) other.Active = other == picture;
    }

    private void SetIconDelta(float delta)
    {
        turnGolden(delta);
        // The pictures are gone already when the window closes in the middle of it.
        if (Medal.Node.Parent?.Parent is { } pictures) pictures.Rect.Scale = new Vector2(1 + 0.25f * MathF.Sin(delta * MathF.PI));
    }
}
