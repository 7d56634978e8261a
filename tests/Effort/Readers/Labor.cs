namespace Gridwise.Effort.Readers;

/// <summary>A board whose reasoning no reader here knows: what is left to do stands for it.</summary>
public sealed class Labor(double attentive, double patient) : Riddle
{
    public override double Attentive() => attentive;

    public override double Patient() => patient;
}
