namespace Gridwise.Player.Wallet;

/// <summary>The puzzles that are solved and rewarded according to a save. Unlike the ledger's entries, their records are never deleted.</summary>
/// <param name="local">True for this computer's save, false for that of <see cref="CloudSaveManager.Other"/>.</param>
internal sealed class SolvedPuzzles(bool local)
{
    private readonly Dictionary<PuzzleType, CloudPuzzleTable> tables = [];

    /// <param name="line">A ledger entry about a puzzle.</param>
    public bool Contains(Transactions.transaction_to_process line) =>
        TableOf(line.puzzleType).GetCompletedAwarded(line.puzzleID, out _, out var awarded) && awarded;

    private CloudPuzzleTable TableOf(PuzzleType type)
    {
        if (tables.TryGetValue(type, out var table))
            return table;
        if (local && GameSaveManager.FindTable(type) is { } own)
            return tables[type] = own;
        tables[type] = table = new CloudPuzzleTable(type);
        if (!local)
            table.Load(CloudSaveManager.GetDictionary_IS(CloudPuzzleTable.KeyOf(PuzzleDataManager.getTableName(type)), false));
        return table;
    }
}
