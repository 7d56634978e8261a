using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Player.Content;
using Gridwise.Press.Kinds;
using Gridwise.Puzzles.Framework;
using Gridwise.Puzzles.Sudoku;
using Gridwise.Rules;

namespace Gridwise.Game.Tests.Games;

/// <summary>If a game throws exceptions, the player loses as little as possible.</summary>
public sealed class FailingKindTests : IDisposable
{
    private readonly Driver driver = new();

    public void Dispose() => driver.Dispose();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_save_that_cant_be_read_starts_afresh_and_a_record_gives_no_puzzle(bool failsAlways)
    {
        var row = new ContentRow(PrintedKinds.All.First(static kind => kind.Type == PuzzleType.Sudoku).Print(new(0, 4), PrintContext.ForOne(1)).Columns);
        var model = PuzzleDataManager.ReadPuzzle(new Failing(failsAlways), PuzzleType.Sudoku, 5, row, [1, 2, 3], -2);
        if (failsAlways)
            Assert.Null(model);
        else
            Assert.Equal((PuzzleDifficulty.Medium, true), (model!.Difficulty, model.Blank));
        Assert.Equal(failsAlways ? 2 : 1, driver.World.Log.Errors.Count);
    }

    private sealed class Failing(bool always) : GameKind<PuzzleData_Sudoku>
    {
        private readonly SudokuKind sound = new();

        public override IReadOnlyList<PuzzleType> Types => sound.Types;

        protected override bool Read(PuzzleData_Sudoku model, PuzzleType type, ContentRow row, byte[]? save, int completion) =>
            always || save is not null ? throw new IndexOutOfRangeException() : model.Create(row.Bytes("Grid"), row.Int("Size"), save, completion);

        protected override GameScreen<PuzzleData_Sudoku> BuildScreen(Node games) => throw new NotSupportedException();

        protected override GameView<PuzzleData_Sudoku> BuildMiniature(Node games) => throw new NotSupportedException();
    }
}
