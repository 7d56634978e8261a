namespace Gridwise.Wallet;

/// <summary>How the ledger is kept: in the player's save, and no longer than ten days.</summary>
public static partial class Transactions
{
    public const int MaxHistoryLengthInDays = 10;

    private const int EnoughForADay = 200;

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

    /// <summary>Begins a day: all lines up to the next one belong to it. True when it is new. Days never go back, or a computer whose clock is wrong would book what the others take for long past; where one was ahead, they go on when there is enough in them.</summary>
    public static bool Record_NewDay(DateTime date)
    {
        var day = (date - FirstDay).Days;
        if (Now.Ledger.FindLastIndex(IsDay) is >= 0 and var last)
        {
            var latest = new transaction_to_process(Now.Ledger[last]).dayNumber;
            if (day < latest && Now.Ledger.Count - last > EnoughForADay) day = latest + 1;
            if (day <= latest) return false;
        }
        addTransaction(Line($"{DayTag}{day}"));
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
