using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Gridwise.Player.Wallet;

/// <summary>Stores the ledger in the player's save. Entries are kept for ten days, and longer if another of the player's computers hasn't read them
/// yet.</summary>
public static partial class Transactions
{
    public const int MaxHistoryLengthInDays = 10;

    /// <summary>After this many days, entries are dropped even if a computer hasn't read them.</summary>
    private const int MostDays = 400;

    /// <summary>With more entries than this, the oldest are dropped in any case, so that the ledger fits into a document of the player's account.</summary>
    private const int MostLines = 10_000;

    /// <summary>The limit for a computer that knows of no other. It may join one later, and then needs the entries for everything it has done alone.</summary>
    private const int MostLinesAlone = 3_000;

    private const int EnoughForADay = 200;

    private const string DayTag = "nD;";
    private const string CardWon = "rG;";
    private const string CardUsed = "sG;";

    private static readonly DateTime FirstDay = new(2020, 1, 1);

    /// <summary>Loads the ledger; false if there is none.</summary>
    public static bool Load()
    {
        Now.Name = CloudSaveManager.Values.Name;
        (Now.Ledger, Now.Dropped) = ReadLedger(true, Now.Name, CloudSaveManager.Values.Has);
        Now.Withdrawn = CloudSaveManager.GetList_S(SaveKeys.Withdrawn, true);
        // If this computer has a new name, write the entries again with that name. Otherwise they couldn't be told from those of a copy later.
        Now.Dirty = CloudSaveManager.GetList_S(SaveKeys.LedgerOrigins, true) is [var writer, ..] && writer != Now.Name;
        return Now.Ledger.Count > 0;
    }

    public static void Save()
    {
        if (Now.Dirty)
            SaveLedger();
        if (Now.DirtyDel)
            CloudSaveManager.Set(SaveKeys.Withdrawn, Now.Withdrawn);
        Now.Dirty = Now.DirtyDel = false;
    }

    /// <summary>Converts the ledger to JSON for the player's account: its entries in order.</summary>
    internal static JsonNode GetFSSaveDataV2(string saved) => JsonNode.Parse(saved)!;

    internal static string GotFSSaveDataV2(JsonNode data) => JsonSerializer.Serialize(data.Deserialize<List<string>>());

    public static void Clear()
    {
        Now.Ledger = [];
        Now.Dropped = [];
        Now.Withdrawn = [];
        Now.Dirty = Now.DirtyDel = false;
    }

    /// <summary>Begins a new day in the ledger; false if it has begun already.
    /// Days never go back, as entries dated far in the past by a wrong clock would be dropped by other computers.
    /// If the clock was ahead, the next day begins once the current one has many entries.</summary>
    public static bool Record_NewDay(DateTime date)
    {
        var day = (date - FirstDay).Days;
        if (Now.Ledger.FindLastIndex(IsDay) is >= 0 and var last)
        {
            var latest = new transaction_to_process(Now.Ledger[last].Text).dayNumber;
            if (day < latest && Now.Ledger.Count - last > EnoughForADay)
                day = latest + 1;
            if (day <= latest)
                return false;
        }
        Book(Line($"{DayTag}{day}"));
        return true;
    }

    /// <summary>Drops the oldest days, until ten are left or another computer still has to read one. Entries before the first day are kept.</summary>
    public static void TruncateHistory()
    {
        var isAlone = CloudSaveManager.Values.Others.All(static other => other == CloudSaveManager.Values.Name);
        for (var days = Now.Ledger.Count(IsDay); days > MaxHistoryLengthInDays; days--)
        {
            var first = Now.Ledger.FindIndex(IsDay);
            var next = Now.Ledger.FindIndex(first + 1, IsDay);
            var past = Now.Ledger[first..next];
            if (
                days <= MostDays
                && Now.Ledger.Count <= (isAlone ? MostLinesAlone : MostLines)
                && (isAlone || !past.TrueForAll(static line => line.Computer is { } computer && CloudSaveManager.Values.AllHave(computer, line.Moment)))
            )
                return;
            Now.Ledger.RemoveRange(first, next - first);
            // A won card stays as long as its use. Otherwise, other computers couldn't tell whether they have counted that.
            var stays = past.FindAll(line =>
                PaysOnce(line.Text) || IsCardWithMoney(line.Text) && !past.Exists(other => other.Text == CardUsed + line.Text[CardWon.Length..])
            );
            Now.Ledger.InsertRange(first, stays);
            Now.Ledger.RemoveAll(line =>
                line.Text.StartsWith(CardWon, StringComparison.Ordinal)
                && !PaysOnce(line.Text)
                && past.Exists(other => other.Text == CardUsed + line.Text[CardWon.Length..])
            );
            NoteDropped(past.Where(line => !IsDay(line) && !stays.Contains(line)));
            Now.Dirty = true;
        }
    }

    /// <summary>Records the last dropped entry of each run of the game.
    /// A computer that hasn't read these entries can't repeat them any more, and has to take over this balance as it is.</summary>
    private static void NoteDropped(IEnumerable<LedgerEntry> lines) =>
        Now.Dropped = [
            .. Now
                .Dropped.Concat(lines)
                .Where(static line => line.Computer is { Length: > 0 })
                .GroupBy(static line => (line.Computer, CloudSaveManager.Values.RunAt(line.Computer!, line.Moment)))
                .Select(static lines => new LedgerEntry("", lines.Key.Computer, lines.Max(static line => line.Moment))),
        ];

    /// <summary>Saves the entries and their origins: first this computer's name, then for each group of entries its size, its computer and the time.</summary>
    private static void SaveLedger()
    {
        KeepOwnName();
        var (name, moment) = (Now.Name, CloudSaveManager.Values.Now());
        Now.Ledger = Now.Ledger.ConvertAll(line => line.Computer is null ? new LedgerEntry(line.Text, name, moment) : line);
        var origins = new List<string> { name };
        for (var (first, i) = (0, 1); i <= Now.Ledger.Count; i++)
        {
            var (_, computer, since) = Now.Ledger[first];
            if (i < Now.Ledger.Count && Now.Ledger[i].Computer == computer && Now.Ledger[i].Moment == since)
                continue;
            origins.Add(Line($"{i - first} {computer} {since}"));
            first = i;
        }
        // Empty groups record what was dropped. Earlier versions ignore them.
        foreach (var line in Now.Dropped)
            origins.Add(Line($"0 {line.Computer} {line.Moment}"));
        CloudSaveManager.Set(SaveKeys.LedgerOrigins, origins);
        CloudSaveManager.Set(SaveKeys.Ledger, local_transaction_list);
    }

    /// <param name="name">The computer that the ledger belongs to.</param>
    /// <param name="has">Whether that computer knows what another one had written up to a given time.</param>
    /// <returns>The entries, and the last dropped one of each run.</returns>
    private static (List<LedgerEntry> Lines, List<LedgerEntry> Dropped) ReadLedger(bool local, string name, Func<string, long, bool> has)
    {
        var (lines, origins) = (CloudSaveManager.GetList_S(SaveKeys.Ledger, local), CloudSaveManager.GetList_S(SaveKeys.LedgerOrigins, local));
        var (from, dropped) = (new List<(string Computer, long Moment)>(), new List<LedgerEntry>());
        foreach (var group in origins.Skip(1))
        {
            if (
                group.Split(' ') is not [var count, var computer, var moment]
                || !int.TryParse(count, NumberStyles.None, CultureInfo.InvariantCulture, out var number)
                || !long.TryParse(moment, NumberStyles.None, CultureInfo.InvariantCulture, out var time)
                || number > lines.Count
            )
                break;
            from.AddRange(Enumerable.Repeat((computer, time), number));
            if (number == 0)
                dropped.Add(new LedgerEntry("", computer, time));
        }
        if (origins.Count == 0 || from.Count != lines.Count)
            return (lines.ConvertAll(static line => new LedgerEntry(line, "")), []);
        return (
            Rename([.. lines.Select((line, i) => new LedgerEntry(line, from[i].Computer, from[i].Moment))], origins[0], name, has),
            Rename(dropped, origins[0], name, has)
        );
    }

    /// <summary>Updates the entries if this computer has just got another name.</summary>
    private static void KeepOwnName()
    {
        Now.Dirty |= Now.Name != CloudSaveManager.Values.Name;
        Now.Ledger = Rename(Now.Ledger, Now.Name, CloudSaveManager.Values.Name, CloudSaveManager.Values.Has);
        Now.Dropped = Rename(Now.Dropped, Now.Name, CloudSaveManager.Values.Name, CloudSaveManager.Values.Has);
        Now.Name = CloudSaveManager.Values.Name;
    }

    /// <summary>Assigns entries to a computer's new name, if they were written after it became a copy of another.</summary>
    private static List<LedgerEntry> Rename(List<LedgerEntry> ledger, string before, string name, Func<string, long, bool> has) =>
        before == name ? ledger : ledger.ConvertAll(line => line.Computer == before && !has(before, line.Moment) ? line with { Computer = name } : line);

    /// <summary>Whether the entry is the only record that something was paid, as for gifts, daily rewards and levels.
    /// These are never dropped, or a computer that joins late would pay them again.</summary>
    private static bool PaysOnce(string line) =>
        new transaction_to_process(line) is var read
        && read.type switch
        {
            trans_type.Daily_Reward or trans_type.Reward_Achievement or trans_type.Completed_Page or trans_type.Completed_Issue => true,
            trans_type.Purchase => read.timeDuration.Length != 16,
            trans_type.Added_BonusCard or trans_type.Used_BonusCard => !char.IsAsciiDigit(read.timeDuration.FirstOrDefault('0')),
            _ => false,
        };

    /// <summary>Whether the entry is for an unused card with coins or tokens.
    /// It is kept until the card is used, so that all computers mean the same one of several equal cards.</summary>
    private static bool IsCardWithMoney(string line) =>
        line.StartsWith(CardWon, StringComparison.Ordinal)
        && BonusCard.Read(new transaction_to_process(line).payload) is { } card
        && card.Coins + card.Tokens > 0;

    private static bool IsDay(LedgerEntry line) => line.Text.StartsWith(DayTag, StringComparison.Ordinal);
}
