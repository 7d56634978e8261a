using Gridwise.Content;
using Gridwise.Effort.Boards;
using Gridwise.Player.Content;
using Gridwise.Press.Kinds;
using Gridwise.Rules;

namespace Gridwise.Effort;

/// <summary>The effort of solving boards at each level, for two simulated players.</summary>
/// <param name="Attentive">By board and level, with easy first.</param>
public sealed record Measure(double[][] Attentive, double[][] Patient)
{
    private static readonly PuzzleDifficulty[] levels = [PuzzleDifficulty.Easy, PuzzleDifficulty.Medium, PuzzleDifficulty.Hard];

    /// <summary>Returns null for kinds that the simulated players can't solve.</summary>
    public static Measure? Of(PrintedKind kind, PrintedSize size, double demand, int boards)
    {
        if (Riddles.Of(Open(0, PuzzleDifficulty.Hard)) is null)
            return null;
        var looks = Enumerable
            .Range(0, boards)
            .AsParallel()
            .AsOrdered()
            .Select(board => levels.Select(level => Riddles.Of(Open(board, level))!).Select(static riddle => (riddle.Attentive(), riddle.Patient())).ToArray())
            .ToArray();
        return new(
            [.. looks.Select(static board => board.Select(static level => level.Item1).ToArray())],
            [.. looks.Select(static board => board.Select(static level => level.Item2).ToArray())]
        );

        PuzzleData Open(int board, PuzzleDifficulty level)
        {
            var row = new ContentRow(kind.Print(size, PrintContext.ForOne(board, demand)).Columns);
            var model = PuzzleKinds.Find(kind.Type)!.Read(kind.Type, board + 1, row, null, 0)!;
            model.SetDifficultyLevel(level);
            model.PerformDifficultyReveal();
            return model;
        }
    }

    /// <summary>The average effort for a level; 0 is easy.</summary>
    public static double Mean(double[][] looks, int level) => looks.Average(board => board[level]);

    /// <summary>The share of boards on which a level needs more effort than the next harder one.</summary>
    public static double Crossed(double[][] looks, int level) => looks.Average(board => board[level] > board[level + 1] ? 1.0 : 0);

    public override string ToString() => $"{Row(Attentive)} | {Row(Patient)}";

    private static string Row(double[][] looks) =>
        $"{Mean(looks, 0), 8:0} {Mean(looks, 1), 6:0} {Mean(looks, 2), 6:0}  {Crossed(looks, 0), 4:0%} {Crossed(looks, 1), 4:0%}";
}
