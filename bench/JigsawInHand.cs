using System.Numerics;
using Gridwise.Engine;
using Gridwise.Events.Jigsaw;
using Gridwise.Scenes;

namespace Gridwise.Bench;

/// <summary>Drags the last of 64 pieces over all others, on a high-resolution screen.</summary>
internal class JigsawInHand : FrameBenchmark
{
    private const int Press = 50;

    private JigsawBoard board = null!;

    protected override (int Width, int Height) Size => (1620, 2160);

    /// <summary>The piece being dragged.</summary>
    protected virtual int Piece => 63;

    protected override void Build(World world)
    {
        AllScenes.Register();
        world.LoadScene("Event.Jigsaw.Large");
        board = world.Root.GetBelow<JigsawBoard>()!;
    }

    protected override void Step(int frame)
    {
        var input = World.Current.Input;
        var slab = board.Node.GetAllBelow<JigsawSlab>().Find(slab => slab.Pieces.Contains(Piece));
        var (way, height) = MathF.SinCos(frame * 0.1f);
        if (frame == Press)
            input.PointerPressed(slab!.Node.Centre);
        else if (frame == Press + 2 && !slab!.Raised)
            throw new InvalidOperationException("Nothing is in hand.");
        else if (frame > Press)
            input.PointerMoved(board.container.Centre + new Vector2(way, height) * 300);
    }
}

/// <summary>Drags the group of the 63 joined pieces instead.</summary>
internal sealed class JigsawHeapInHand : JigsawInHand
{
    protected override int Piece => 0;
}
