namespace Gridwise.Effort.Readers;

/// <summary>A board in its current state, which the simulated players can solve.</summary>
public abstract class Riddle
{
    /// <summary>The number of attempts for results that depend on chance.</summary>
    protected const int Tries = 12;

    /// <summary>The number of steps for a good player, who looks around until something can be solved.
    /// The fewer possibilities there are, the longer that takes.</summary>
    public abstract double Attentive();

    /// <summary>The number of steps for a player who repeatedly checks the whole board in order, and remembers little.</summary>
    public abstract double Patient();
}
