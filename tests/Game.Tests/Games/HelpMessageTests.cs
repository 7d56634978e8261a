using System.Numerics;
using Gridwise.Content;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Puzzles.Desk;
using Gridwise.Puzzles.Framework;
using Gridwise.Puzzles.Sudoku;
using Gridwise.Rules;
using Gridwise.Ui;
using Gridwise.Ui.Pieces;

namespace Gridwise.Game.Tests.Games;

public sealed class HelpMessageTests
{
    [Fact]
    public void Every_helper_of_every_kind_has_words_to_explain_it()
    {
        Node desk = null!;
        using var driver = new Driver(world => desk = world.Show(Node.Filling("Desk")));
        foreach (var type in PuzzleKinds.Playable)
        {
            var screen = PuzzleKinds.Find(type)!.MakeScreen(desk);
            screen.puzzleRenderer!.puzzleType = type;
            foreach (var helper in screen.Node.GetAllBelow<HelpMessage>(inactiveToo: true))
                helper.Clicked();
            screen.Node.Destroy();
        }
        driver.AssertNoErrors();
    }

    [Fact]
    public void A_helper_explains_itself_until_the_player_agrees_and_then_helps_at_once_in_this_kind()
    {
        var helped = new List<string>();
        SudokuGame game = null!;
        ToolTipPopup bubble = null!;
        using var driver = new Driver(world =>
        {
            var desk = GameDesk.Build(world.Show(Node.Filling("Games")), "Desk");
            bubble = ToolTipScene.Build(desk.Column);
            game = new Node("Game").Add(new SudokuGame { puzzleType = PuzzleType.Sudoku, Board = new SudokuBoard() });
            foreach (var (name, left) in new[] { ("solve.cell", 100), ("check.errors", 800) })
            {
                var key = PushButton.Build(desk.Column, name, left, 1300, 400, Theme.Action);
                key.Clicked += key
                    .Node.Add(
                        new HelpMessage
                        {
                            Bubble = bubble,
                            Game = game,
                            Helper = name,
                            GameFunction = () => helped.Add(name),
                        }
                    )
                    .Clicked;
            }
        });
        driver.Press("solve.cell");
        driver.StepSeconds(1);
        driver.Press("solve.cell");
        driver.StepSeconds(1);
        Assert.Null(driver.TryFind("Use it"));
        driver.Press("solve.cell");
        driver.StepSeconds(1);
        // The message covers the keys, so it closes when the player continues.
        driver.Press(new Vector2(700, 1500));
        driver.StepSeconds(1);
        Assert.Null(driver.TryFind("Use it"));
        driver.Press("solve.cell");
        // The message of another helper replaces the first one.
        driver.Press("check.errors");
        driver.StepSeconds(3);
        // Whoever clicks the words has only read them.
        driver.Press(bubble.Message);
        driver.StepSeconds(1);
        Assert.Empty(helped);
        var agreed = driver.Find("Use it").Centre;
        driver.Press(agreed);
        driver.Press(agreed, clickCount: 2);
        driver.StepSeconds(1);
        driver.Press("check.errors");
        driver.StepSeconds(0.4);
        driver.Press("check.errors");
        Assert.Equal(["check.errors", "check.errors"], helped);

        driver.Close();
        driver.Begin();
        driver.Press("check.errors");
        driver.Press("solve.cell");
        Assert.Equal(3, helped.Count);
        game.puzzleType = PuzzleType.KillerSudoku;
        driver.Press("check.errors");
        Assert.Equal(3, helped.Count);
        driver.AssertNoErrors();
    }
}
