using Gridwise.Puzzles.NoughtsCrosses;
using Gridwise.Rules;
using Gridwise.Rules.NoughtsCrosses;

namespace Gridwise.Game.Tests.Content;

/// <summary>What happens to a puzzle when another computer's progress is merged.</summary>
public sealed class RemoteProgressTests
{
    // 1 is X, 2 is O; the first cell is given.
    private static readonly byte[] Cells = [NoughtsContent.X | NoughtsContent.Given, 1, 2, 2, 2, 1, 1, 1, 2];

    [Fact]
    public void A_begun_puzzle_goes_on_though_another_computer_has_just_opened_it_or_printed_a_different_one()
    {
        var model = Puzzle(PuzzleDifficulty.Hard);
        model.SetData(1, true, false);
        model.SaveCompleted();
        model.RemoteSaveChanged([1, 2, 3], -(int)PuzzleDifficulty.Medium, false);
        Assert.Equal((true, PuzzleDifficulty.Hard, false), (model.isX(1), model.Difficulty, model.NeedsSaving));
        model.RemoteSaveChanged(null, -(int)PuzzleDifficulty.Medium, false);
        Assert.Equal((true, PuzzleDifficulty.Hard), (model.isX(1), model.Difficulty));
        // The other computer's record has replaced the one here.
        Assert.True(model.NeedsSaving);
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(-(int)PuzzleDifficulty.Hard, 1)]
    [InlineData(-(int)PuzzleDifficulty.Easy, 6)]
    public void A_solved_puzzle_that_is_to_be_played_again_is_empty_on_all_computers(int completion, int signs)
    {
        var model = Puzzle(PuzzleDifficulty.Hard);
        model.ForceCompleted();
        model.RemoteSaveChanged(null, completion, true);
        Assert.Equal((false, true, signs), (model.Completed, model.Awarded, Enumerable.Range(0, Cells.Length).Count(model.isSet)));
        Assert.False(model.NeedsSaving);
    }

    [Fact]
    public void An_easier_start_that_was_bought_elsewhere_is_given_here()
    {
        var model = Puzzle(PuzzleDifficulty.NotSpecified);
        model.RemoteSaveChanged(null, -(int)PuzzleDifficulty.Easy, false);
        Assert.Equal(6, Enumerable.Range(0, Cells.Length).Count(model.isSet));
    }

    private static PuzzleData_NoughtX Puzzle(PuzzleDifficulty difficulty)
    {
        var model = new PuzzleData_NoughtX { ID = 5 };
        Assert.True(model.Create(3, NoughtsContent.Write(Cells), null, -(int)difficulty));
        return model;
    }
}
