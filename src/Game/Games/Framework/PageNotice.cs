/*
 * Shows a short message by running one routine that opens the sheet, waits and closes it; showing
 * again or hiding early stops that routine first, so two never work the sheet at once.
 */
using System.Collections;

namespace Gridwise.Games.Framework;

/// <summary>Tells for a moment why a page can't be turned.</summary>
public sealed class PageNotice : Component
{
    private const float Stays = 2.4f;

    // Set by the scene.
    public Text Words { get; set; } = null!;
    public Tween Sheet { get; set; } = null!;

    public void Show(string words)
    {
        // Empty words leave a notice that is already up untouched.
        if (words.Length == 0) return;
        Words.Value = words;
        Node.Active = true;
        StopRoutines();
        Run(ShowAndGo());
    }

    public void Hide()
    {
        if (!Node.Active) return;
        StopRoutines();
        Run(Go());
    }

    private IEnumerator ShowAndGo()
    {
        Sheet.Open();
        yield return Wait.Seconds(Stays);
        yield return Go();
    }

    private IEnumerator Go()
    {
        Sheet.Close();
        yield return Wait.While(() => Sheet.IsPlaying);
        Node.Active = false;
    }
}
