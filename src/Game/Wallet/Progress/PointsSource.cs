namespace Gridwise.Wallet;

/// <summary>One source of points: how many the player has completed, and the points for them.</summary>
public sealed class PointsSource : Component
{
    // Set by the scene.
    public Text Count { get; set; } = null!;
    public Text Points { get; set; } = null!;
    public Func<Statistics, (int Count, int Points)> Read { get; set; } = null!;

    public void UpdateFrom(Statistics statistics)
    {
        var (count, points) = Read(statistics);
        Count.Value = Numbers.Grouped(count);
        Points.Value = Numbers.Grouped(points);
    }
}
