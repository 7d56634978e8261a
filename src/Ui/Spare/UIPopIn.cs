namespace Gridwise.Ui.Spare;

/// <summary>Stores the animator that lets an object appear, for the code that shows it.</summary>
public sealed class UIPopIn : Component
{
    public cwAnimator? Animator { get; set; }
}
