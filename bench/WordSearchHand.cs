using Gridwise.Engine;
using Gridwise.Puzzles.WordSearch;
using Gridwise.Scenes;

namespace Gridwise.Bench;

/// <summary>Selects letters in the largest word search, and moves the pointer to the next cell in each frame.</summary>
internal sealed class WordSearchHand : FrameBenchmark
{
    private const int Press = 50;
    private const int Side = 15;

    private WordSearchGame game = null!;

    protected override void Build(World world)
    {
        AllScenes.Register();
        world.LoadScene("Word search large");
        game = world.Root.GetBelow<WordSearchGame>()!;
    }

    protected override void Step(int frame)
    {
        // Move down the last column and up again, where no word begins.
        var row = Math.Abs(frame % (2 * Side - 2) - Side + 1);
        var place = game.Board.Rect.FromDrawing(game.Board.MiddleOf(Math.Min(game.Board.Count, (row + 1) * game.Board.Columns) - 1));
        if (frame == Press)
            World.Current.Input.PointerPressed(place);
        else if (frame == Press + 2 && game.Board.Chosen is null)
            throw new InvalidOperationException("Nothing follows the hand.");
        else if (frame > Press)
            World.Current.Input.PointerMoved(place);
    }
}
