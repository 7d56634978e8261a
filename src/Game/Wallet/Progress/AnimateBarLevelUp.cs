using System.Numerics;

namespace Gridwise.Wallet;

/// <summary>The medal with the player's level. For a new level, it jumps up, turns to show the new number, and lands again.</summary>
public sealed class AnimateBarLevelUp : Component
{
    private const float RiseTime = 0.4f;
    private const float FallSpeed = 1.5f;
    private const float Tilt = -7;
    private const float ShinesFrom = 0.35f;

    private string newLevel = "";
    private float animTime;
    private bool rising;

    // Set by the scene.
    public required Text levelText { get; init; }
    public ParticleBurst? Sparks { get; set; }

    /// <summary>The light behind the medal while it is high up.</summary>
    public required Node Shine { get; init; }

    public void Play(string level)
    {
        newLevel = level;
        rising = true;
        Enabled = true;
    }

    protected override void OnFrame()
    {
        animTime += rising ? Clock.SmoothFrameTime : -FallSpeed * Clock.SmoothFrameTime;
        if (rising && animTime >= RiseTime)
        {
            (animTime, rising) = (RiseTime, false);
            levelText.Value = newLevel;
            Sfx.Play("PuzzleFinishedPopup2");
            Sparks?.Burst(28);
        }
        else if (!rising && animTime <= 0)
            Enabled = false;
        Draw();
    }

    /// <summary>If the animation is stopped, show the right number, and the medal in its place.</summary>
    protected override void OnDisabled()
    {
        if (newLevel.Length > 0)
            levelText.Value = newLevel;
        (animTime, rising, newLevel) = (0, false, "");
        Draw();
    }

    private void Draw()
    {
        var share = Curve.Ease(animTime / RiseTime);
        Rect.Scale = Shine.Rect.Scale = new Vector2(1 + share);
        Rect.Rotation = Tilt * share;
        Shine.Active = share > ShinesFrom;
    }
}
