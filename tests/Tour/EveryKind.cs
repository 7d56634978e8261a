/*
 * Takes each kind of puzzle that appears in print through a whole game, once in a tall and once in
 * a wide window. Scribble makes arbitrary moves to show that the board withstands them, and Finish
 * then fills in the solution, so the moves need not be right.
 */
using System.Numerics;
using Gridwise.Puzzles.Desk;
using Gridwise.Rules;

namespace Gridwise.Tour;

/// <summary>Plays each kind of puzzle from its page: opens it, makes some moves, finishes it and collects the reward.</summary>
public sealed class EveryKind
{
    private static readonly DateTime morning = new(2027, 1, 15, 8, 0, 0);

    /// <summary>
    /// The shape becomes part of the screenshot folder's name, which keeps the two runs apart.
    /// </summary>
    [Theory, InlineData(768, 1024, "tall"), InlineData(1344, 768, "wide")]
    public void Each_kind_is_played_from_its_tile_to_its_reward(int width, int height, string shape)
    {
        using var player = new Player(morning, window: (width, height), way: $"EveryKind {shape}");
        var driver = player.Driver;
        player.LeaveIntroduction();
        foreach (var kind in Kinds.All.Where(static kind => kind.InPrint))
        {
            player.GoTo(kind.Type);
            player.Open(kind.Type);
            Scribble(player);
            player.Look(kind.Type.ToString());
            player.Finish();
            driver.StepSeconds(1);
            player.Look($"{kind.Type} solved");
            player.Collect($"{kind.Type} rewarded");
        }
    }

    /// <summary>Clicks, draws and types all over the board.</summary>
    private static void Scribble(Player player)
    {
        const int steps = 4;
        var board = player.Driver.Find<WideDesk>().Board.Children[0].Rect;
        // Converted to canvas coordinates, in which the driver clicks and drags.
        var (corner, size) = (board.ToCanvas(board.LocalMin), board.ToCanvas(board.LocalMax) - board.ToCanvas(board.LocalMin));
        for (var i = 0; i < steps * steps; i++)
        {
            // The middle of one of 16 equal fields. For i = 5, column and row are 1, so the point
            // lies at 1.5 / 4 = 0.375 of the width and height.
            var at = corner + size * new Vector2(i % steps + 0.5f, i / steps + 0.5f) / steps;
            player.Driver.Press(at);
            player.Driver.Type("1");
            player.Driver.Type(((char)('a' + i)).ToString());
            // An eighth of the width is half a field, so the stroke ends at the field's right
            // edge.
            player.Driver.Drag(at, at + new Vector2(size.X / 8, 0));
            player.Driver.StepSeconds(0.3);
        }
    }
}
