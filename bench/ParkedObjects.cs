using System.Collections;
using Gridwise.Engine;

namespace Gridwise.Bench;

/// <summary>Loads all screens of the game, most of them inactive, with waiting routines.</summary>
internal sealed class ParkedObjects : FrameBenchmark
{
    protected override void Build(World world)
    {
        for (var screen = 0; screen < 11; screen++)
        {
            var page = Page.Build($"Screen {screen}");
            world.Show(page);
            if (screen > 0)
                page.Get<Canvas>()!.Enabled = false;
            if (screen > 5)
                page.Active = false;
        }
        var visitor = world.Root.Find("Screen 1")!.Add<Visitor>();
        for (var i = 0; i < 1000; i++)
            visitor.Run(i % 10 == 0 ? EachFrame() : Sometimes(i));
    }

    private static IEnumerator EachFrame()
    {
        while (true)
            yield return null;
    }

    private static IEnumerator Sometimes(int i)
    {
        while (true)
            yield return Wait.Seconds(0.1f + i % 50 * 0.1f);
    }

    private sealed class Visitor : Component;
}
