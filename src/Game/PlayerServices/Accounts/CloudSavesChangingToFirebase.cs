namespace Gridwise.PlayerServices;

/// <summary>The invitation to sign in.</summary>
public sealed class CloudSavesChangingToFirebase : PopupHandler
{
    public void Clicked_Signin()
    {
        Close(PopupButton.Continue);
        ScreenTransitions.instance?.SigninManager?.Show();
    }

    /// <summary>The page lies over the invitation, which stays.</summary>
    public void Clicked_MoreInfo()
    {
        Sfx.Play("SelectPuzzle");
        Help.Show("#sign-in");
    }

    public void Clicked_Later() => Close(PopupButton.Continue);
}
