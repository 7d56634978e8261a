using System.Collections;

namespace Gridwise.Games.Framework;

/// <summary>Says for a moment that everything entered is right.</summary>
public sealed class NoErrorsPanel : Component
{
    private const float Stays = 2.1f;

    /// <summary>Grows the notice and takes it away; set by the scene.</summary>
    public Tween Notice { get; set; } = null!;

    public void Show()
    {
        Node.Active = true;
        StopRoutines();
        Run(ShowAndGo());
    }

    private IEnumerator ShowAndGo()
    {
        Notice.Open();
        yield return Wait.Seconds(Stays);
        Notice.Close();
        yield return Wait.While(() => Notice.IsPlaying);
        Node.Active = false;
    }
}
