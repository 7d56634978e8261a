namespace Gridwise.Effort.Readers;

/// <summary>A board for which there is no solving method here. The effort is the amount of work left.</summary>
public sealed class Labor(double attentive, double patient) : Riddle
{
    public override double Attentive() => attentive;

    public override double Patient() => patient;
}
