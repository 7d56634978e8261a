namespace Gridwise.AppFrame;

/// <summary>Asks for a difficulty, and for nothing else.</summary>
public sealed class SelectDifficulty : PopupHandler
{
    public override PopupButton? BackAnswer => PopupButton.No;

    public void EasyPressed() => Close(PopupButton.Easy);

    public void MediumPressed() => Close(PopupButton.Medium);

    public void HardPressed() => Close(PopupButton.Hard);
}
