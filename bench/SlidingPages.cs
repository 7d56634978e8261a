using System.Numerics;
using Gridwise.Engine;

namespace Gridwise.Bench;

/// <summary>One page pushes the other out, on a fine screen.</summary>
internal sealed class SlidingPages : FrameBenchmark
{
    private Node leaving = null!, coming = null!;

    protected override (int Width, int Height) Size => (1620, 2160);

    protected override void Build(World world)
    {
        leaving = world.Show(Page.Build("Leaving"));
        coming = world.Show(Page.Build("Coming"));
    }

    protected override void Step(int frame)
    {
        var way = frame % 100 / 100f * World.Width;
        leaving.Rect.AnchoredPosition = new Vector2(-way, 0);
        coming.Rect.AnchoredPosition = new Vector2(World.Width - way, 0);
    }
}
