using System.Collections;

namespace Gridwise.AppFrame;

/// <summary>The splash, which says what the start-up is doing.</summary>
public sealed class Boot : Component
{
    // Set by the scene.
    public Text Words { get; set; } = null!;
    public Tween Leaving { get; set; } = null!;

    /// <summary>Says what comes next, above all that has been loaded until now.</summary>
    public void Say(string text)
    {
        Words.Value = text;
        Node.ToFront();
    }

    /// <summary>Slides the splash away and ends its scene.</summary>
    public void Remove()
    {
        Sfx.Play("SelectPuzzle");
        Node.ToFront();
        Run(Leave());
    }

    private IEnumerator Leave()
    {
        Leaving.Close();
        yield return Wait.While(() => Leaving.IsPlaying);
        Node.Destroy();
    }
}
