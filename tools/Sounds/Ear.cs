namespace Gridwise.Sounds;

/// <summary>Filters samples by how well people hear each frequency (K-weighting).</summary>
public sealed class Ear
{
    // The coefficients of the two stages for 48,000 samples per second: the effect of the head, and then a high-pass filter.
    private readonly Filter head = new(1.53512485958697, -2.69169618940638, 1.19839281085285, 1, -1.69065929318241, 0.73248077421585);
    private readonly Filter cut = new(1, -2, 1, 1, -1.99004745483398, 0.99007225036621);

    public double Hear(double sample) => cut.Next(head.Next(sample));
}
