using System.Numerics;

namespace Gridwise.Wallet;

/// <summary>One coin or token in the air. It is lent out for a flight and used again.</summary>
public sealed class FlyingSign
{
    private const float TakeOffSize = 1.5f, LandingSize = 0.4f, DropTime = 0.75f, DropDepth = 500, Sway = 75;

    private readonly Icon icon;
    private Vector2 start, bend;
    private Node? goal;
    private float time, length;

    public FlyingSign(bool coin, Icon icon)
    {
        (Coin, this.icon) = (coin, icon);
        icon.Node.Active = false;
    }

    public bool Coin { get; }

    /// <summary>It left the purse; otherwise it flies there.</summary>
    public bool Paid { get; private set; }

    /// <summary>Flies in a bow to where it lands, and follows that when it moves.</summary>
    public void Fly(Vector2 from, Vector2 over, Node to, float seconds)
    {
        (start, bend, goal, length, Paid) = (from, over, to, seconds, false);
        Begin(TakeOffSize);
    }

    /// <summary>Sinks away from where it is, and fades.</summary>
    public void Drop(Vector2 from)
    {
        (start, length, Paid) = (from, DropTime, true);
        Begin(1);
    }

    /// <summary>Goes on; true once it has arrived.</summary>
    public bool Move(float seconds)
    {
        time += seconds;
        var arrived = time >= length * (Paid ? 2 : 1);
        if (arrived) icon.Node.Active = false;
        else if (Paid) Sink();
        else Approach();
        return arrived;
    }

    private void Begin(float size)
    {
        time = 0;
        icon.Alpha = 1;
        icon.Rect.LocalPosition = start;
        icon.Rect.Scale = new Vector2(size);
        icon.Node.Active = true;
    }

    private void Approach()
    {
        var share = Curve.Ease(time / length);
        var left = 1 - share;
        var end = icon.Node.Parent!.Rect.FromCanvas(goal!.Centre);
        icon.Rect.LocalPosition = left * left * start + 2 * share * left * bend + share * share * end;
        icon.Rect.Scale = new Vector2(float.Lerp(TakeOffSize, LandingSize, share));
    }

    private void Sink()
    {
        var share = time / length;
        icon.Alpha = 1 - share / 2;
        icon.Rect.LocalPosition = start + new Vector2(Sway * MathF.Sin(share * MathF.PI), -DropDepth * share);
    }
}
