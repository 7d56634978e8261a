using Gridwise.Effort;
using Gridwise.Press.Kinds;
using Gridwise.Rules;

namespace Gridwise.Game.Tests.Games;

/// <summary>Checks that levels and days are as easy or hard as intended, by counting the steps that two simulated players need.</summary>
public sealed class LevelTests
{
    /// <summary>In these kinds, only the easy level has given cells. The medium one has other help.</summary>
    private static readonly PuzzleType[] mediumIsAsHard = [PuzzleType.Armada, PuzzleType.ChargeUp];

    public static TheoryData<PuzzleType> Kinds => [.. PrintedKinds.InPrint.Select(static kind => kind.Type)];

    [Theory]
    [MemberData(nameof(Kinds))]
    public void Each_level_is_more_work_than_the_one_below(PuzzleType type)
    {
        var kind = PrintedKinds.All.First(kind => kind.Type == type);
        // Sliding puzzles have no difficulty.
        if (Measure.Of(kind, kind.Sizes[kind.Sizes.Count / 2], 0.45, 16) is not { } measure)
            return;
        Assert.True(Measure.Mean(measure.Attentive, 0) < Measure.Mean(measure.Attentive, 1) && Measure.Crossed(measure.Attentive, 0) < 0.2, measure.ToString());
        var (medium, hard) = (Measure.Mean(measure.Attentive, 1), Measure.Mean(measure.Attentive, 2));
        Assert.True((medium < hard || medium == hard && mediumIsAsHard.Contains(type)) && Measure.Crossed(measure.Attentive, 1) < 0.2, measure.ToString());
    }

    [Theory]
    [InlineData(PuzzleType.Sudoku, 9)]
    [InlineData(PuzzleType.KillerSudoku, 6)]
    [InlineData(PuzzleType.KillerSudoku, 9)]
    [InlineData(PuzzleType.Futoshiki, 5)]
    [InlineData(PuzzleType.Futoshiki, 6)]
    [InlineData(PuzzleType.PictureSweep, 15)]
    [InlineData(PuzzleType.PicturePath, 15)]
    [InlineData(PuzzleType.Bridges, 13)]
    public void Hard_is_more_work_than_Easy_and_Sunday_than_Monday(PuzzleType type, int side)
    {
        const int boards = 24;
        var kind = PrintedKinds.All.First(kind => kind.Type == type);
        var size = kind.Sizes.First(size => size.Side == side);
        var (monday, sunday) = (Measure.Of(kind, size, 0, boards)!, Measure.Of(kind, size, 1, boards)!);
        foreach (var day in new[] { monday, sunday })
        {
            foreach (var reader in new[] { day.Attentive, day.Patient })
            {
                Assert.True(Measure.Mean(reader, 0) < Measure.Mean(reader, 1) && Measure.Mean(reader, 1) < Measure.Mean(reader, 2), day.ToString());
                Assert.True(Measure.Crossed(reader, 0) < 0.3 && Measure.Crossed(reader, 1) < 0.3, day.ToString());
            }
            Assert.True(Measure.Crossed(day.Attentive, 0) < 0.2 && Measure.Crossed(day.Attentive, 1) < 0.2, day.ToString());
        }
        Assert.True(Measure.Mean(sunday.Attentive, 2) > 1.1 * Measure.Mean(monday.Attentive, 2), $"{monday}; {sunday}");
        Assert.True(Measure.Mean(sunday.Patient, 2) > 1.1 * Measure.Mean(monday.Patient, 2), $"{monday}; {sunday}");
    }
}
