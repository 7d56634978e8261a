using Gridwise.Rules.NoughtsCrosses;

namespace Gridwise.Puzzles.NoughtsCrosses;

/// <summary>A started puzzle of noughts and crosses for the gallery.</summary>
public static class NoughtsSamples
{
    private const string Noughts = "112022201012112211221122120201110221";
    private const string NoughtsGiven = "110002000000000210000000020000100220";

    public static PuzzleData_NoughtX NoughtsCrosses()
    {
        var model = new PuzzleData_NoughtX();
        var cells = Bytes(Noughts).Zip(NoughtsGiven, static (symbol, given) => (byte)(symbol | (given == '0' ? 0 : NoughtsContent.Given))).ToArray();
        model.Create(6, NoughtsContent.Write(cells), null, -(int)PuzzleDifficulty.Easy);
        for (var cell = 0; cell < cells.Length; cell += 2)
            if (NoughtsContent.IsOpen(cells[cell]))
                model.SetData(cell, cells[cell] == NoughtsContent.X, false);
        return model;
    }

    private static byte[] Bytes(string digits) => [.. digits.Select(static digit => (byte)(digit - '0'))];
}
