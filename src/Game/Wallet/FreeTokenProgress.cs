using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Gridwise.Wallet;

/// <summary>Counts down to the next free token, and hides if there is none to wait for.</summary>
public sealed class FreeTokenProgress : Component
{
    private Routine? leaving;

    // Set by the scene.
    public required Text Time { get; init; }

    /// <summary>Fades the countdown. Its object is inactive while it is hidden.</summary>
    public required Tween Fading { get; init; }

    /// <summary>Shown instead if there is nothing to wait for; null for nothing.</summary>
    public Node? Otherwise { get; set; }

    /// <summary>The part that grows for a moment when the token has arrived. By default, that is the whole line.</summary>
    public Node Swelling
    {
        get => field ?? Node;
        set;
    }

    public void SetTime(int seconds)
    {
        if (seconds > 0)
        {
            var time = TimeSpan.FromSeconds(seconds);
            Time.Value = time.ToString(seconds >= 3600 ? @"hh\:mm\:ss" : @"mm\:ss", CultureInfo.InvariantCulture);
            leaving?.Stop();
            Swelling.Rect.Scale = Vector2.One;
            if (Otherwise is not null)
                Otherwise.Active = false;
            if (Fading.IsOpen)
                return;
            Node.Active = true;
            Fading.Open();
        }
        else if (!Node.ActiveInTree)
            Rest();
        else if (Fading.IsOpen && leaving is not { Done: false })
            leaving = Run(Leave());
    }

    protected override void OnCreated() => Fading.CloseDone += Rest;

    private IEnumerator Leave()
    {
        yield return Animations.PulseObject(Swelling);
        Fading.Close();
    }

    private void Rest()
    {
        Fading.Set(false);
        Node.Active = false;
        if (Otherwise is not null)
            Otherwise.Active = true;
    }
}
