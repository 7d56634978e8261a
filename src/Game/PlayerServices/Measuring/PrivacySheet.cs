using System.Collections;

namespace Gridwise.PlayerServices;

/// <summary>Tells where the game is kept and who can read what, and has a choice for each purpose that there is here.</summary>
public sealed class PrivacySheet : NamedPopup<PrivacySheet>
{
    // Set by the scene.
    public Action<IReadOnlyList<Purpose>> Print { get; set; } = static _ => { };
    public RevokeQuestion Question { get; set; } = null!;

    public void Show() => PopupController.Instance?.ShowPage(this);

    public override void Setup(Popup popup) => Print([.. PrivacyFlow.Instance?.Offered ?? []]);

    public void ClosePressed() => Close(PopupButton.Continue);

    /// <summary>Yes holds at once; before a no the player hears what it means.</summary>
    public void ChoicePressed(Purpose purpose, bool on)
    {
        if (PrivacyFlow.Instance is not { } privacy || privacy.IsOn(purpose) == on) return;
        Sfx.Play("SelectPuzzle");
        if (!on)
        {
            Run(Revoke(privacy, purpose));
            return;
        }
        privacy.Choose(purpose, true);
        Setup(popup);
    }

    private IEnumerator Revoke(PrivacyFlow privacy, Purpose purpose)
    {
        if (privacy.AsksBeforeEnd(purpose))
        {
            var asked = Question.Show(purpose);
            yield return asked.NextAnswer();
            if (asked.Answer != PopupButton.Yes) yield break;
        }
        privacy.Choose(purpose, false);
        Setup(popup);
    }
}
