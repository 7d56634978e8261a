using System.Numerics;
using Gridwise.Content;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Player.Content;
using Gridwise.Press.Kinds;
using Gridwise.Puzzles.Desk;
using Gridwise.Puzzles.Framework;
using Gridwise.Rules;
using Gridwise.Scenes;
using Gridwise.Ui;

namespace Gridwise.Game.Tests.Games;

/// <summary>Drags, clicks and types at random on a board, and uses undo in the middle of strokes. New kinds are included automatically.</summary>
public sealed class RestlessHandTests
{
    private const int Rounds = 30;
    private const int Deeds = 12;

    /// <summary>All kinds except those with their own type of grid.</summary>
    public static TheoryData<PuzzleType> Kinds =>
        [.. PrintedKinds.InPrint.Select(static kind => kind.Type).Except([PuzzleType.WordGuess, PuzzleType.PictureCross])];

    [Theory, MemberData(nameof(Kinds))]
    public void All_that_a_restless_hand_does_can_be_taken_back_and_done_again(PuzzleType type)
    {
        var (kind, printed) = (PuzzleKinds.Find(type)!, PrintedKinds.InPrint.First(kind => kind.Type == type));
        var model = kind.Read(
            type,
            5,
            new ContentRow(printed.Print(printed.Sizes.MinBy(static size => size.Side), PrintContext.ForOne(1)).Columns),
            null,
            -(int)PuzzleDifficulty.Hard
        )!;
        PuzzleScreen screen = null!;
        Header header = null!;
        using var player = new Driver(world =>
        {
            AllScenes.Register();
            world.LoadScene("Puzzle Data");
            PuzzleDataManager.instance!.LoadData();
            var table = world.Show(Node.Filling("Table"));
            screen = kind.MakeScreen(table);
            header = HeaderScene.Build(table, Header.BarMode.Game);
            header.SetGameScreen(screen);
            screen.puzzleRenderer!.puzzleType = type;
            ((dynamic)screen.puzzleRenderer).PlayGame(5, (dynamic)model);
            ((dynamic)screen).ShowIn(header, (dynamic)model);
            screen.OnEntered();
        });
        var board = player.Find<CellBoard>();
        for (var round = 0; round < Rounds; round++)
        {
            var random = new Random(round);
            if (round % 3 == 0)
                ((dynamic)screen.puzzleRenderer!).Clicked_Restart();
            model.ClearUndo();
            var opened = model.GetSave();
            var deeds = new List<string>();
            for (var deed = 0; deed < Deeds; deed++)
                deeds.Add(DoSomething(player, board, random));
            player.StepSeconds(0.6);
            // Kinds in which a move reveals something have no undo.
            if (!header.undoButton!.Node.Active)
                continue;
            var left = model.GetSave();
            var steps = 0;
            for (; model.CanUndo(); steps++)
                header.UndoPressed();
            if (model.Completed)
                continue;
            Compare(opened, "taken back");
            for (; steps > 0 && model.CanRedo(); steps--)
                header.RedoPressed();
            if (!model.Completed)
                Compare(left, "done again");

            void Compare(byte[]? expected, string what) =>
                Assert.True(
                    expected.AsSpan().SequenceEqual(model.GetSave()),
                    $"In round {round} the board isn't as it was when all is {what}, after:\n{string.Join('\n', deeds)}"
                );
        }
        player.AssertNoErrors();
    }

    private static string DoSomething(Driver player, CellBoard board, Random random)
    {
        var (input, from) = (player.World.Input, random.Next(board.Count));
        var button = random.Next(4) == 0 ? PointerButton.Right : PointerButton.Left;
        switch (random.Next(7))
        {
            case 0:
                var sign = "123456789xo"[random.Next(11)].ToString();
                player.Press(Middle(from));
                player.Type(sign);
                return $"{sign} in {from}";
            case 1:
                player.Press(Middle(from), button);
                player.Press(Middle(from), button, 2);
                return $"{button} twice on {from}";
            case 2:
                player.Press(Key.Left + random.Next(4));
                input.KeyPressed(Key.Space);
                for (var i = 0; i < 4; i++)
                {
                    player.Press(Key.Left + random.Next(4));
                    if (random.Next(6) == 0)
                        StepBack();
                }
                input.KeyReleased(Key.Space);
                player.Step();
                return "drawn by keys";
            case 3:
                // Use one finger, and often a second one if the board can be zoomed.
                var (reached, second) = (Beside(from), player.FindAll<ScrollRectPinchZoom>().Any() && random.Next(3) > 0 ? Beside(from) : -1);
                input.PointerPressed(Middle(from), id: 1);
                player.Step();
                if (second >= 0)
                    input.PointerPressed(Middle(second), id: 2);
                var goal = Middle(reached);
                input.PointerMoved(goal, 1);
                player.Step(2);
                input.PointerReleased(goal, id: 1);
                if (second >= 0)
                    input.PointerReleased(goal, id: 2);
                player.Step();
                foreach (var zoom in player.FindAll<ScrollRectPinchZoom>())
                    zoom.ResetZoom();
                return $"a finger from {from} to {reached}{(second >= 0 ? $", another from {second}" : "")}";
            default:
                var corner = Beside(from);
                var end = Beside(corner);
                input.PointerPressed(Middle(from), button);
                player.MoveTo(Middle(corner));
                var back = random.Next(4) == 0;
                if (back)
                    StepBack();
                player.MoveTo(Middle(end));
                input.PointerReleased(Middle(end), button);
                player.Step();
                return $"{button} from {from} to {corner}{(back ? ", a step back," : "")} to {end}";
        }

        void StepBack() => player.Press(Key.Z, Key.Control);

        Vector2 Middle(int cell) => board.Rect.FromDrawing(board.MiddleOf(cell));

        int Beside(int cell)
        {
            var (x, y, far) = (cell % board.Columns, cell / board.Columns, random.Next(-3, 4));
            return random.Next(2) == 0
                ? y * board.Columns + Math.Clamp(x + far, 0, board.Columns - 1)
                : Math.Clamp(y + far, 0, board.Rows - 1) * board.Columns + x;
        }
    }
}
