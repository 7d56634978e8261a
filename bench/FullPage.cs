using Gridwise.Engine;

namespace Gridwise.Bench;

/// <summary>Repaints the whole screen in each frame.</summary>
internal sealed class FullPage : FrameBenchmark
{
    private Image ground = null!;

    protected override void Build(World world) => ground = world.Show(Page.Build("Page")).Get<Image>()!;

    protected override void Step(int frame) => ground.Color = Color.Bytes(226, 231, 243 - frame % 2);
}
