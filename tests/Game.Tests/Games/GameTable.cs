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
            Screen = build(new Node("Table") { Rect = { AnchorMin = default, AnchorMax = System.Numerics.Vector2.One, SizeOffset = default } });
            world.Show(Screen.Node.Parent!);
            Screen.Game.puzzleType = type;
            Screen.Game.PlayGame(model.ID, model);
        });
    }

    public Driver Player { get; }

    public GameScreen<TModel> Screen { get; private set; } = null!;

    public TModel Model { get; }

    public void Dispose()
    {
        Player.AssertNoErrors();
        Player.Dispose();
    }
}
