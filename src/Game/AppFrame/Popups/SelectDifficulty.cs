/*
 * Closes with the pressed button's difficulty as the popup's answer, and names No as the answer
 * for going back.
 */
namespace Gridwise.AppFrame;

/// <summary>Asks only for a difficulty.</summary>
public sealed class SelectDifficulty : PopupHandler
{
    public override PopupButton? BackAnswer => PopupButton.No;

    public void EasyPressed() => Close(PopupButton.Easy);

    public void MediumPressed() => Close(PopupButton.Medium);

    public void HardPressed() => Close(PopupButton.Hard);
}
