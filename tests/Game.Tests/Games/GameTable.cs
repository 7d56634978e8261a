using System.Numerics;
using Gridwise.Content;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Games.Framework;
using Gridwise.Rules;

namespace Gridwise.Game.Tests.Games;

/// <summary>One game laid out alone, with a puzzle on it, and a player before it.</summary>
internal sealed class GameTable<TModel> : IDisposable where TModel : PuzzleData
{
    public GameTable(Func<Node, GameScreen<TModel>> build, PuzzleType type, TModel model)
    {
        Model = model;
        Player = new Driver(world =>
        {
            Screen = build(new Node("Table") { Rect = { AnchorMin = default, AnchorMax = Vector2.One, SizeOffset = default } });
            world.Show(Screen.Node.Parent!);
            Screen.Game.puzzleType = type;
            Screen.Game.PlayGame(model.ID, model);
        });
    }

    public Driver Player { get; }

    public GameScreen<TModel> Screen { get; private set; } = null!;

    public TModel Model { get; }

    /// <summary>The middle of a cell, where the player points.</summary>
    public Vector2 Middle(int cell)
    {
        var board = Player.Find<CellBoard>();
        return board.Rect.FromDrawing(board.MiddleOf(cell));
    }

    /// <summary>Draws from cell to cell, so quickly that the next stroke from there is a second click.</summary>
    public void Stroke(params ReadOnlySpan<int> cells)
    {
        Player.World.Input.PointerPressed(Middle(cells[0]));
        Player.Step();
        foreach (var cell in cells[1..]) Player.MoveTo(Middle(cell));
        Player.World.Input.PointerReleased(Middle(cells[^1]));
        Player.Step();
    }

    public void Dispose()
    {
        Player.AssertNoErrors();
        Player.Dispose();
    }
}
