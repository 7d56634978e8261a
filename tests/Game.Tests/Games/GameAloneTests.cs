using Gridwise.Engine.Testing;
using Gridwise.Puzzles.Codeword;
using Gridwise.Puzzles.Desk;
using Gridwise.Puzzles.Spare;
using Gridwise.Scenes.Gallery;

namespace Gridwise.Game.Tests.Games;

public sealed class GameAloneTests
{
    [Fact]
    public void An_easy_start_gives_its_letters_and_the_side_panel_takes_moves_back()
    {
        using var driver = new Driver(static world => world.Show(GameAloneScene.Build()));
        var (panel, changes) = (driver.Find<UndoPanel>(), 0);
        panel.doneReUndo += () => changes++;
        var model = (PuzzleData_Codeword)panel.puzzleData!;
        Assert.False(model.IsAnyAssigned());
        driver.StepUntil(() => !driver.World.Root.GetBelow<DifficultyWipe>()!.Node.Active, 5, "the board");
        Assert.True(model.IsAnyAssigned());

        // Find a vowel that isn't placed yet.
        var vowel = model.GetVowel() - 1;
        Assert.Contains(model.GetActualLetter(vowel), "AEIOU");
        model.SetPlayer(vowel, model.GetActualLetter(vowel));
        Assert.NotEqual(vowel, model.GetVowel() - 1);
        panel.UpdateButtons();
        driver.Press(panel.undoButton);
        Assert.Equal((false, 1), (model.IsSolved(vowel), changes));
        driver.Press(panel.redoButton);
        Assert.Equal((true, 2), (model.IsSolved(vowel), changes));

        panel.hideUndoPanel();
        driver.StepSeconds(0.2);
        Assert.Equal((-240f, false), (panel.undoPanel.X, panel.IsOpen));
        driver.AssertNoErrors();
    }
}
