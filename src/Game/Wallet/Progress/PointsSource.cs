namespace Gridwise.Wallet;

/// <summary>One source of points: how many the player has completed, and the points for them.</summary>
public sealed class PointsSource : Component
{
    public required Text Count { get; init; }
    public required Text Points { get; init; }
    public required Func<Statistics, (int Count, int Points)> Read { get; init; }

    public void UpdateFrom(Statistics statistics)
    {
        var (count, points) = Read(statistics);
        Count.Value = Numbers.Grouped(count);
        Points.Value = Numbers.Grouped(points);
    }
}
