using System.Collections;
using System.Numerics;

namespace Gridwise.Wallet;

/// <summary>One thing the player has completed, with its points: it turns to gold, and the points fly to the level bar.</summary>
public sealed class AnimateCompletedXP : Component
{
    private const float FadeTime = 0.3f, GoldTime = 0.5f, FlightTime = 0.75f, RestTime = 0.85f;

    private static readonly Color OnMedal = Color.Bytes(122, 78, 16);

    private Routine? animatingCR;
    private int rewardPoints;

    // Set by the scene.
    public CanvasGroup Group { get; set; } = null!;
    public Graphic Medal { get; set; } = null!;
    public Icon CategoryIcon { get; set; } = null!;
    public Text Number { get; set; } = null!;
    public Text Points { get; set; } = null!;
    public Text Description { get; set; } = null!;
    public AutoFlyAmount FlyingText { get; set; } = null!;

    /// <summary>Where the points fly to.</summary>
    public Node Goal { get; set; } = null!;

    public bool IsAnimating => animatingCR is { Done: false };

    /// <summary>Shows what was completed, as it was before.</summary>
    /// <param name="sign">Its sign, or empty for one that is known by its number.</param>
    public void Setup(string sign, string number, string caption, int points)
    {
        rewardPoints = points;
        CategoryIcon.Picture = sign;
        Number.Value = sign.Length > 0 ? "" : number;
        Description.Value = caption;
        Points.Value = FlyingText.Node.Get<Text>()!.Value = $"+{BrightnessBar.xpToString(points)}";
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
    }

    private IEnumerator Reveal()
    {
        yield return Animations.FadeInCanvas(Group, 0, FadeTime);
        Sfx.Play("HintAdd");
        yield return Animations.Steps(GoldTime, share => SetIconDelta(Curve.Ease(share)));
        FlyingText.Rect.WorldPosition = Points.Rect.WorldPosition;
        FlyingText.Fly(Goal, rewardPoints, FlightTime);
        yield return Wait.Seconds(RestTime);
    }

    private void SetIconDelta(float delta)
    {
        Medal.Alpha = delta;
        CategoryIcon.Color = Number.Color = Color.Lerp(Theme.OnColour, OnMedal, delta);
        // Its seal is gone already when the window closes in the middle of it.
        if (Medal.Node.Parent is { } seal) seal.Rect.Scale = new Vector2(1 + 0.25f * MathF.Sin(delta * MathF.PI));
    }
}
