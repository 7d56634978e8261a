using Gridwise.Puzzles.Digits;
using Gridwise.Rules.KillerSudoku;
using Gridwise.Rules.Sudoku;

namespace Gridwise.Puzzles.Sudoku;

/// <summary>Started puzzles of Sudoku and Killer Sudoku for the gallery.</summary>
public static class SudokuSamples
{
    private const string Solution = "178352964465918273293764851341685792726493518859271436682537149534129687917846325";
    private const string Given = "000000004065010000293004850001600002700403008800001400082500149000020680900000000";
    private const string KillerSolution = "168954327742183596593627184481562973257839461936741258624375819815496732379218645";
    private const string KillerCages = "AABCDDEEFAABCCGGEFHHBCIGJJKHLLIIMJNKOOLPPMNNKOOQQPRRSSTTUUVVRWWXYYZVVabbXYZZZaacc";

    private static readonly int[] Penned = [0, 1, 2, 7, 9, 21, 22, 26, 28, 37, 38, 43, 47, 48, 65, 74, 76];
    private static readonly int[] KillerPenned =
    [
        2,
        3,
        4,
        5,
        11,
        12,
        13,
        14,
        15,
        20,
        21,
        22,
        23,
        25,
        30,
        31,
        32,
        39,
        41,
        47,
        48,
        50,
        51,
        52,
        53,
        56,
        57,
        58,
        60,
        61,
        62,
        63,
        66,
        67,
        72,
        74,
        75,
        76,
        77,
        79,
        80,
    ];

    public static PuzzleData_Sudoku Sudoku() => Sudoku(Penned);

    public static PuzzleData_Sudoku SolvedSudoku() => Sudoku(Enumerable.Range(0, Given.Length).Where(static cell => Given[cell] == '0'));

    private static PuzzleData_Sudoku Sudoku(IEnumerable<int> penned)
    {
        var grid = SudokuContent.Write(Bytes(Solution), [.. Given.Select(static digit => digit == '0' ? SudokuContent.Hidden : SudokuContent.Always)]);
        var model = new PuzzleData_Sudoku();
        model.Create(grid, 9, null, -(int)PuzzleDifficulty.Medium);
        Fill(model, penned);
        return model;
    }

    public static PuzzleData_Sudoku KillerSudoku()
    {
        var cages = CageLayout.Write([.. KillerCages.Select(static letter => (byte)letter)], Bytes(KillerSolution));
        var model = new PuzzleData_Sudoku();
        model.CreateKiller(Bytes(KillerSolution), 9, cages, cages, cages, null, -(int)PuzzleDifficulty.Hard);
        Fill(model, KillerPenned);
        return model;
    }

    private static void Fill(PuzzleData_Sudoku model, IEnumerable<int> cells)
    {
        var entry = new DigitCell();
        foreach (var cell in cells)
        {
            model.SetupCell(cell, entry);
            entry.PenNumber(entry.Solution, false);
            model.StoreCell(cell, entry);
        }
        model.computeAllPencilNumbers();
    }

    private static byte[] Bytes(string digits) => [.. digits.Select(static digit => (byte)(digit - '0'))];
}
