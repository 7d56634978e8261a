namespace Gridwise.Player.Wallet;

/// <summary>What a save remembers for ever of what pays once: solved puzzles, pages, issues and levels. The ledger has long dropped the lines.</summary>
/// <param name="local">This computer's save, or that of <see cref="CloudSaveManager.Other"/>.</param>
internal sealed class PaidOnce(bool local)
{
    private readonly Lazy<Statistics?> statistics = new(() => local ? GameSaveManager.Stats : GameSaveManager.ReadStatistics(false));
    private readonly Dictionary<PuzzleType, CloudPuzzleTable> tables = [];

    public bool Holds(Transactions.transaction_to_process line) => line.type switch
    {
        Transactions.trans_type.Completed_Puzzle => TableOf(line.puzzleType).GetCompletedAwarded(line.puzzleID, out _, out var awarded) && awarded,
        Transactions.trans_type.Completed_Page => statistics.Value?.IsPageComplete(line.pageCode) == true,
        Transactions.trans_type.Completed_Issue => statistics.Value?.IsIssueComplete(line.issueID) == true,
        Transactions.trans_type.Reward_Achievement => statistics.Value?.AchievementLevels.ElementAtOrDefault((int)line.puzzleType) >= line.number,
        _ => false,
    };

    private CloudPuzzleTable TableOf(PuzzleType type)
    {
        if (tables.TryGetValue(type, out var table)) return table;
        if (local && GameSaveManager.FindTable(type) is { } own) return tables[type] = own;
        tables[type] = table = new CloudPuzzleTable(type);
        if (!local) table.Load(CloudSaveManager.GetDictionary_IS(CloudPuzzleTable.KeyOf(PuzzleDataManager.getTableName(type)), false));
        return table;
    }
}
