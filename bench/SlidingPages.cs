using System.Numerics;
using Gridwise.Engine;

namespace Gridwise.Bench;

/// <summary>Slides one page out and another one in, on a high-resolution screen.</summary>
internal sealed class SlidingPages : FrameBenchmark
{
    private Node leaving = null!;
    private Node coming = null!;

    protected override (int Width, int Height) Size => (1620, 2160);

    protected override void Build(World world)
    {
        leaving = world.Show(Page.Build("Leaving"));
        coming = world.Show(Page.Build("Coming"));
        leaving.Add<CanvasGroup>();
        coming.Add<CanvasGroup>();
    }

    protected override void Step(int frame)
    {
        var way = frame % 100 / 100f * World.Width;
        leaving.Rect.AnchoredPosition = new Vector2(-way, 0);
        coming.Rect.AnchoredPosition = new Vector2(World.Width - way, 0);
        coming.Get<CanvasGroup>()!.Alpha = Math.Clamp(way / World.Width / 0.65f, 0.1f, 1);
        leaving.Get<CanvasGroup>()!.Alpha = Math.Clamp((1 - way / World.Width) / 0.35f, 0.1f, 1);
    }
}
