using System.Globalization;
using Gridwise.Platform;

namespace Gridwise.Load;

/// <summary>Everything that an account has sent. All documents of a batch contain its number, so that reading them shows whether anything was lost.</summary>
/// <param name="isLarge">Whether the save is that of a player who has solved a full page per day for three months.
/// Otherwise, it is from a few evenings.</param>
internal sealed class AccountSave(bool isLarge)
{
    /// <summary>The parts of a save with their lengths.</summary>
    private static readonly (string Path, int Length)[] Parts =
    [
        ("Puzzles/Sudoku", 11_000),
        ("Stats", 1_900),
        ("Installation", 540),
        ("Transactions", 21_000),
        ("Wallet", 115),
        ("Events", 15_600),
        ("Puzzles/Crossword", 7_900),
        .. Enumerable.Range(1, 21).Select(static kind => ($"Puzzles/Kind{kind}", 3_000)),
        ("Actions", 2_200),
        ("Notices", 2_200),
        ("BonusCards", 620),
        ("AppHistory", 440),
        ("Settings", 170),
        ("Suggestions", 110),
    ];

    /// <summary>Random characters, distributed as in a save.</summary>
    private static readonly string Ledger = string.Join(
        ',',
        new Random(1).GetItems(Enumerable.Range(0, 900_000).Select(static number => $"\"{number:x}\":{number % 977}").ToArray(), 4000)
    );

    /// <summary>The number of parts that change with a move, and with a payment.</summary>
    private const int AtMove = 3;
    private const int AtPayment = 5;

    private readonly int[] answered = new int[Parts.Length];
    private int number;
    private int open;
    private int openParts;

    /// <summary>The number of batches that the server has confirmed.</summary>
    public int Answered { get; private set; }

    public IReadOnlyList<Document> WriteAll() => Write(Parts.Length);

    public IReadOnlyList<Document> WriteMove(bool pays) => Write(pays ? AtPayment : AtMove);

    public void NoteAnswer()
    {
        if (open == 0)
            return;
        Array.Fill(answered, open, 0, openParts);
        open = 0;
        Answered++;
    }

    /// <summary>Checks documents from the server. Returns what is wrong, or null.</summary>
    /// <param name="isAll">Whether these are all documents of the account.</param>
    public string? Check(IReadOnlyList<Document> found, bool isAll)
    {
        var there = found.ToDictionary(static document => document.Path);
        var seen = 0;
        for (var part = 0; part < Parts.Length; part++)
        {
            if (!there.TryGetValue(PathOf(part), out var document))
            {
                if (isAll && answered[part] > 0)
                    return $"{Parts[part].Path} is gone; {answered[part]} was answered";
                continue;
            }
            if (open > 0 && part < openParts && document == TextOf(part, open))
                seen++;
            else if (document != TextOf(part, answered[part]))
                return $"{Parts[part].Path} is {document.Written}, and {answered[part]} was answered";
        }
        if (seen == 0)
            return null;
        if (seen < openParts)
            return $"{seen} of {openParts} documents of a batch are there";
        // The batch has arrived, although its confirmation was lost.
        NoteAnswer();
        return null;
    }

    /// <summary>Creates the next batch. If the previous one wasn't confirmed, that is sent again first.</summary>
    private IReadOnlyList<Document> Write(int parts)
    {
        if (open == 0)
            (open, openParts) = (++number, parts);
        return [.. Enumerable.Range(0, openParts).Select(part => TextOf(part, open))];
    }

    private static string PathOf(int part) => $"Devices/computer/{Parts[part].Path}";

    private Document TextOf(int part, int batch) =>
        new(
            PathOf(part),
            string.Create(
                CultureInfo.InvariantCulture,
                $"{{\"Batch\":{batch},{Ledger.AsSpan(part * 100, isLarge ? Parts[part].Length : Parts[part].Length / 8)}}}"
            ),
            batch
        );
}
