namespace Gridwise.Start;

/// <summary>Explains a problem, and closes with the player's answer.</summary>
public sealed class TroublePanel : PopupHandler
{
    public bool WantsAnotherTry { get; private set; }

    public void ClosePressed() => World.Quit();

    public void TryAgainPressed()
    {
        WantsAnotherTry = true;
        World.Quit();
    }
}
