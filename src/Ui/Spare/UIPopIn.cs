namespace Gridwise.Ui.Spare;

/// <summary>Keeps what an object pops in with, for whoever shows it.</summary>
public sealed class UIPopIn : Component
{
    public cwAnimator? Animator { get; set; }
}
