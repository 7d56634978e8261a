using System.Collections;

namespace Gridwise.Ui;

/// <summary>A notice that appears for a moment and then disappears by itself.</summary>
public class Toast : Component
{
    private Routine? going;

    // Set by the scene.
    /// <summary>Animates the notice.</summary>
    public Tween Notice { get; set; } = null!;

    /// <summary>The notice's text, if it can change.</summary>
    public Text? Words { get; set; }

    /// <summary>The seconds until the notice disappears.</summary>
    public float Stays { get; set; } = 2;

    /// <summary>Raised when the notice has disappeared.</summary>
    public event Action? Gone;

    public void Show(string words)
    {
        if (Words is not null)
            Words.Value = words;
        Show();
    }

    /// <summary>Shows the notice. If it is already visible, its time starts again.</summary>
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
        if (Node.ActiveInTree)
            going = Run(Go());
        else
            Node.Active = false;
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
