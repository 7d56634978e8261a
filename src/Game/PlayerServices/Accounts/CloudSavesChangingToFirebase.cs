namespace Gridwise.PlayerServices;

/// <summary>Invites the player to sign in.</summary>
public sealed class CloudSavesChangingToFirebase : PopupHandler
{
    public void Clicked_Signin()
    {
        Close(PopupButton.Continue);
        ScreenTransitions.instance?.SigninManager?.Show();
    }

    /// <summary>The help page opens on top; the invitation stays open.</summary>
    public void Clicked_MoreInfo()
    {
        Sfx.Play("SelectPuzzle");
        Help.Show("#sign-in");
    }

    public void Clicked_Later() => Close(PopupButton.Continue);
}
