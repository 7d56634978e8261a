namespace Gridwise.AppFrame;

/// <summary>Asks for a difficulty, and for nothing else.</summary>
public sealed class SelectDifficulty : PopupHandler
{
    public override string? BackAnswer => "No";

    public void EasyPressed() => Close("Easy");

    public void MediumPressed() => Close("Medium");

    public void HardPressed() => Close("Hard");
}
