using Gridwise.Engine;

namespace Gridwise.Bench;

/// <summary>Changes a single digit on a full page.</summary>
internal sealed class SmallChange : FrameBenchmark
{
    private Text figure = null!;

    protected override void Build(World world) => figure = world.Show(Page.Build("Page")).FindBelow("17")!.Get<Text>()!;

    protected override void Step(int frame) => figure.Value = frame % 2 == 0 ? "17" : "71";
}
