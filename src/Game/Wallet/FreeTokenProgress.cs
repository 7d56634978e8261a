using System.Globalization;

namespace Gridwise.Wallet;

/// <summary>Counts down to the next free token, and hides while none is due.</summary>
public sealed class FreeTokenProgress : Component
{
    // Set by the scene.
    public Text Time { get; set; } = null!;

    /// <summary>Fades it; the object sleeps while it is closed.</summary>
    public Tween Fading { get; set; } = null!;

    /// <summary>Shown in its place while there is nothing to wait for, where the scene has something to say then.</summary>
    public Node? Otherwise { get; set; }

    public void SetTime(int seconds)
    {
        var waits = seconds > 0;
        if (waits)
        {
            var time = TimeSpan.FromSeconds(seconds);
            Time.Value = time.ToString(seconds >= 3600 ? @"hh\:mm\:ss" : @"mm\:ss", CultureInfo.InvariantCulture);
        }
        if (Otherwise is not null) Otherwise.Active = !waits;
        if (waits == Fading.IsOpen) return;
        if (waits)
        {
            Node.Active = true;
            Fading.Open();
        }
        else if (Node.ActiveInTree) Fading.Close();
        else Rest();
    }

    protected override void OnCreated() => Fading.CloseDone += Rest;

    private void Rest()
    {
        Fading.Set(false);
        Node.Active = false;
    }
}
