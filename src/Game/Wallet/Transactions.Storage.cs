namespace Gridwise.Wallet;

/// <summary>How the ledger is kept: in the player's save, and no longer than ten days.</summary>
public static partial class Transactions
{
    public const int MaxHistoryLengthInDays = 10;

    private const string LedgerKey = "qvxl.transactions", WithdrawnKey = "qvxl.deleted.transactions", DayTag = "nD;";

    private static readonly DateTime FirstDay = new(2020, 1, 1);

    /// <summary>True when there is a ledger.</summary>
    public static bool Load()
    {
        Now.Ledger = CloudSaveManager.GetList_S(LedgerKey, true);
        Now.Withdrawn = CloudSaveManager.GetList_S(WithdrawnKey, true);
        return Now.Ledger.Count > 0;
    }

    public static void Save()
    {
        if (Now.Dirty) CloudSaveManager.Set(LedgerKey, Now.Ledger);
        if (Now.DirtyDel) CloudSaveManager.Set(WithdrawnKey, Now.Withdrawn);
        Now.Dirty = Now.DirtyDel = false;
    }

    public static void Clear()
    {
        Now.Ledger = [];
        Now.Withdrawn = [];
        Now.Dirty = Now.DirtyDel = false;
    }

    /// <summary>Begins a day: all lines up to the next one belong to it. True when it is new.</summary>
    public static bool Record_NewDay(DateTime date)
    {
        var day = Line($"{DayTag}{(date - FirstDay).Days}");
        if (Now.Ledger.Contains(day)) return false;
        addTransaction(day);
        return true;
    }

    /// <summary>Drops whole days, the oldest first, until ten are left. Lines before the first day stay.</summary>
    public static void TruncateHistory()
    {
        var days = Now.Ledger.Count(IsDay);
        if (days <= MaxHistoryLengthInDays) return;
        var first = Now.Ledger.FindIndex(IsDay);
        var kept = first;
        for (; days > MaxHistoryLengthInDays; days--) kept = Now.Ledger.FindIndex(kept + 1, IsDay);
        Now.Ledger.RemoveRange(first, kept - first);
        Now.Dirty = true;
    }

    private static bool IsDay(string line) => line.StartsWith(DayTag, StringComparison.Ordinal);
}
