using System.Collections;

namespace Gridwise.Ui;

/// <summary>A notice that comes up, stays for a moment and goes by itself.</summary>
public class PassingNotice : Component
{
    private Routine? going;

    // Set by the scene.
    /// <summary>Shows and hides it.</summary>
    public Tween Notice { get; set; } = null!;

    /// <summary>What it says, where that changes.</summary>
    public Text? Words { get; set; }

    /// <summary>Seconds from its showing to its going.</summary>
    public float Stays { get; set; } = 2;

    /// <summary>It is out of sight again.</summary>
    public event Action? Gone;

    public void Show(string words)
    {
        if (Words is not null) Words.Value = words;
        Show();
    }

    /// <summary>Showing it again starts its time anew.</summary>
    public void Show()
    {
        going?.Stop();
        if (!Node.Active)
        {
            Notice.Set(false);
            Node.Active = true;
        }
        Notice.Open();
        going = Run(GoInTime());
    }

    public void Hide()
    {
        going?.Stop();
        if (Node.ActiveInTree) going = Run(Go());
        else Node.Active = false;
    }

    protected virtual void TimeIsOver() => Hide();

    private IEnumerator GoInTime()
    {
        yield return Wait.Seconds(Stays);
        TimeIsOver();
    }

    private IEnumerator Go()
    {
        Notice.Close();
        yield return Wait.While(() => Notice.IsPlaying);
        Node.Active = false;
        Gone?.Invoke();
    }
}
