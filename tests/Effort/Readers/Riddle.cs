namespace Gridwise.Effort.Readers;

/// <summary>A board as it lies before the player, for readers to solve.</summary>
public abstract class Riddle
{
    /// <summary>How often a board is solved where chance plays a part.</summary>
    protected const int Tries = 12;

    /// <summary>The looks that a good solver needs. At each moment he looks about until he sees something, so the fewer ways lead on, the longer it takes.</summary>
    public abstract double Attentive();

    /// <summary>The looks of another, who goes through the whole board in order, again and again, and keeps little in mind.</summary>
    public abstract double Patient();
}
