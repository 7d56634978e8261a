using System.Numerics;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Player.Content;
using Gridwise.Puzzles.Framework;
using Gridwise.Rules;

namespace Gridwise.Game.Tests.Games;

/// <summary>Shows a single game with a puzzle, and simulates its player.</summary>
internal sealed class GameTable<TModel> : IDisposable
    where TModel : PuzzleData
{
    public GameTable(Func<Node, GameScreen<TModel>> build, PuzzleType type, TModel model)
    {
        Model = model;
        Player = new Driver(world =>
        {
            Screen = build(
                new Node("Table")
                {
                    Rect =
                    {
                        AnchorMin = default,
                        AnchorMax = Vector2.One,
                        SizeOffset = default,
                    },
                }
            );
            world.Show(Screen.Node.Parent!);
            Screen.Game.puzzleType = type;
            Screen.Game.PlayGame(model.ID, model);
            Screen.Game.OnEntered();
        });
    }

    public Driver Player { get; }

    public GameScreen<TModel> Screen { get; private set; } = null!;

    public TModel Model { get; }

    /// <summary>The middle of a cell, where the player clicks.</summary>
    public Vector2 Middle(int cell)
    {
        var board = Player.Find<CellBoard>();
        return board.Rect.FromDrawing(board.MiddleOf(cell));
    }

    public void Press(int cell, PointerButton button = PointerButton.Left, int clickCount = 1) => Player.Press(Middle(cell), button, clickCount);

    /// <summary>Drags from cell to cell, so fast that the next stroke from there counts as a double click.</summary>
    public void Stroke(params ReadOnlySpan<int> cells)
    {
        Player.World.Input.PointerPressed(Middle(cells[0]));
        Player.Step();
        foreach (var cell in cells[1..])
            Player.MoveTo(Middle(cell));
        Player.World.Input.PointerReleased(Middle(cells[^1]));
        Player.Step();
    }

    /// <summary>Moves two fingers apart or together. The first one starts slightly earlier.</summary>
    public void Pinch((int From, int To) one, (int From, int To) other)
    {
        var input = Player.World.Input;
        Vector2[] goals = [Middle(one.To), Middle(other.To)];
        input.PointerPressed(Middle(one.From), id: 1);
        Player.Step();
        input.PointerMoved(goals[0], 1);
        Player.Step();
        input.PointerPressed(Middle(other.From), id: 2);
        Player.StepSeconds(0.15);
        input.PointerMoved(goals[1], 2);
        Player.Step();
        for (var finger = 1; finger <= 2; finger++)
            input.PointerReleased(goals[finger - 1], id: finger);
        Player.Step();
    }

    /// <summary>Presses undo until nothing is left to undo. Returns how the board looks after each step.</summary>
    public List<string> UndoAll(Func<string> look)
    {
        var seen = new List<string>();
        while (Model.CanUndo() && Model.Undo())
        {
            Screen.RedoUndoDone();
            seen.Add(look());
        }
        return seen;
    }

    public void Dispose()
    {
        Player.AssertNoErrors();
        Player.Dispose();
    }
}
