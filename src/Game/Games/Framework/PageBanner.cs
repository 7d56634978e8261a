using System.Collections;

namespace Gridwise.Games.Framework;

/// <summary>Greets the player on the first visit to today's page, and goes by itself or by a press.</summary>
public sealed class PageBanner : Component
{
    private const float Stays = 1.4f;

    /// <summary>Brings the banner in; set by the scene.</summary>
    public Tween Sheet { get; set; } = null!;

    public event Action? Finished;

    public void Show()
    {
        Node.Active = true;
        Sheet.Set(false);
        Run(ShowAndGo());
    }

    /// <summary>The player doesn't want to wait.</summary>
    public void Dismiss()
    {
        StopRoutines();
        Run(Go());
    }

    private IEnumerator ShowAndGo()
    {
        Sheet.Open();
        yield return Wait.While(() => Sheet.IsPlaying);
        yield return Wait.Seconds(Stays);
        yield return Go();
    }

    private IEnumerator Go()
    {
        Sheet.Close();
        yield return Wait.While(() => Sheet.IsPlaying);
        Node.Active = false;
        Finished?.Invoke();
    }
}
