using System.Collections;

namespace Gridwise.PlayerServices;

/// <summary>Explains where data is stored and who can read it, and has a switch for each purpose that applies.</summary>
public sealed class PrivacySheet : NamedPopup<PrivacySheet>
{
    // Set by the scene.
    public Action<IReadOnlyList<Purpose>> Print { get; set; } = static _ => { };
    public RevokeQuestion Question { get; set; } = null!;

    public Popup? Show() => PopupController.Instance?.ShowPage(this);

    public override void Setup(Popup popup) => Print([.. PrivacyFlow.Instance?.Offered ?? []]);

    public override void SheetTurned() => Setup(popup);

    public void ClosePressed() => Close(PopupButton.Continue);

    /// <summary>Turning a purpose on takes effect at once; before turning one off, the player has to confirm.</summary>
    public void ChoicePressed(Purpose purpose, bool on)
    {
        if (PrivacyFlow.Instance is not { } privacy || privacy.IsOn(purpose) == on)
            return;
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
            if (asked.Answer != PopupButton.Yes)
                yield break;
        }
        privacy.Choose(purpose, false);
        Setup(popup);
    }
}
