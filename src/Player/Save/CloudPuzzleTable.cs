using System.Buffers.Binary;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Text.Json;

namespace Gridwise.Player.Save;

/// <summary>The save records of one kind of puzzle. Each is a short text with the progress, whether the reward was paid, the time of the change,
/// the time played, and the board while it is unfinished.</summary>
public sealed partial class CloudPuzzleTable(PuzzleType puzzleType)
{
    private const int HeaderLength = 26;

    private Dictionary<int, string> table = [];
    private bool emptied;

    public PuzzleType puzzleType { get; } = puzzleType;

    public bool dirty { get; private set; }

    public IReadOnlyDictionary<int, string> Records => table;

    /// <summary>The key of a table in the save.</summary>
    public static string KeyOf(string tableName) => "qvxl." + tableName;

    /// <summary>The ids of the puzzles in a stored table; none if it is damaged.</summary>
    public static IReadOnlyCollection<int> ReadIDs(string stored)
    {
        try
        {
            return [.. (JsonSerializer.Deserialize<Dictionary<int, string?>>(stored) ?? []).Keys];
        }
        catch (JsonException)
        {
            return [];
        }
    }

    /// <param name="notes">Data to store after the board; see <see cref="GetNotes"/>.</param>
    /// <param name="isMerged">Whether this only completes another computer's record, without a move here.</param>
    public void Store(int id, bool awarded, int completed, int seconds, byte[]? save, byte[]? notes = null, bool isMerged = false) =>
        Altered(id, Write(Next(id, isMerged), awarded, completed, seconds, save, notes ?? []));

    public void Altered(int id, string record)
    {
        table[id] = record;
        dirty = true;
    }

    public void Remove(int id)
    {
        if (!table.Remove(id))
            return;
        dirty = true;
        emptied = table.Count == 0;
    }

    public void Clear()
    {
        table.Clear();
        dirty = emptied = false;
    }

    /// <summary>Deletes the progress, but remembers that the reward was paid.</summary>
    public void Delete(int id)
    {
        if (Decode(id, out var awarded, out _, out _, out _))
            Store(id, awarded, 0, 0, null);
    }

    /// <summary>Replaces the whole table with a stored one.</summary>
    public void Load(Dictionary<int, string> records)
    {
        table = records;
        dirty = false;
    }

    /// <summary>Merges another computer's table. If both have a record of a puzzle, the one with more progress wins (solved, begun, opened), then the newer.
    /// Returns the puzzles that have changed here.</summary>
    public List<int> Merge(Dictionary<int, string> theirs)
    {
        var changed = new List<int>();
        dirty |= table.Count > 0 && theirs.Count == 0;
        foreach (var (id, record) in theirs)
        {
            if (table.TryGetValue(id, out var own) && (GetSaveTime(record) == -1 || Rank(own).CompareTo(Rank(record)) >= 0))
            {
                dirty |= own != record;
                continue;
            }
            table[id] = record;
            changed.Add(id);
        }
        // Store the other computer's records here, too, in case its own copy is lost.
        dirty |= changed.Count > 0 || (theirs.Count > 0 && table.Count > theirs.Count);
        return changed;

        // Progress counts before time: a solved puzzle stays solved if another computer restarts it later.
        static (int Progress, long Time) Rank(string record) => (ProgressOf(record), GetSaveTime(record));
    }

    /// <summary>Adds the puzzles of an older save, if they have more progress there.</summary>
    public void Add(CloudPuzzleTable earlier)
    {
        foreach (var (id, record) in earlier.table)
            if (!table.TryGetValue(id, out var own) || ProgressOf(record) > ProgressOf(own))
                Altered(id, record);
    }

    public static long GetSaveTime(string record) =>
        record.Length >= HeaderLength && long.TryParse(record.AsSpan(2, 16), NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var time) ? time : -1;

    public bool GetCompletedAwarded(int id, out int completed, out bool awarded)
    {
        completed = 0;
        awarded = false;
        if (!table.TryGetValue(id, out var record) || record.Length < 2)
            return false;
        completed = ReadCode(record[0]);
        awarded = IsAwarded(record);
        return true;
    }

    public bool Decode(int id, out bool awarded, out int completed, out int seconds, out byte[]? save)
    {
        if (table.TryGetValue(id, out var record))
            return Decode(record, out awarded, out completed, out seconds, out save);
        awarded = false;
        completed = 0;
        seconds = 0;
        save = null;
        return false;
    }

    public static bool Decode(string record, out bool awarded, out int completed, out int seconds, out byte[]? save)
    {
        awarded = false;
        completed = 0;
        seconds = 0;
        save = null;
        if (record.Length < HeaderLength)
            return false;
        completed = ReadCode(record[0]);
        awarded = IsAwarded(record);
        if (GetSaveTime(record) == -1 || !int.TryParse(record.AsSpan(18, 8), NumberStyles.HexNumber, CultureInfo.InvariantCulture, out seconds))
            return false;
        if (completed > 0 || record.Length == HeaderLength)
            return true;
        return Open(record, out save, out _);
    }

    /// <summary>The notes stored after an unfinished puzzle's board. They may be padded with zeros.</summary>
    public byte[] GetNotes(int id) => table.TryGetValue(id, out var record) && record.Length > HeaderLength && Open(record, out _, out var notes) ? notes : [];

    /// <summary>Finds the unfinished puzzles without decoding their boards.</summary>
    public List<int> GetPuzzlesInProgress(bool ignoreAwarded)
    {
        var found = new List<int>();
        foreach (var (id, record) in table)
        {
            if (record.Length < HeaderLength || (ignoreAwarded && IsAwarded(record)))
                continue;
            var completed = ReadCode(record[0]);
            if (completed == 0 || (completed < 0 && record.Length > HeaderLength))
                found.Add(id);
        }
        return found;
    }

    public int TotalCompleted() => table.Values.Count(record => record.Length >= 2 && IsAwarded(record));

    /// <summary>Saves the table if it has changed. After its last record was removed, it is saved empty, as otherwise the old record would return.</summary>
    public void Save(string tableName)
    {
        if (dirty && (table.Count > 0 || emptied))
            CloudSaveManager.Set(KeyOf(tableName), table);
        dirty = emptied = false;
    }

    private static bool Open(string record, [NotNullWhen(true)] out byte[]? save, out byte[] notes)
    {
        (save, notes) = (null, []);
        if (GameSaveManager.DecryptArray(record[HeaderLength..]) is not { Length: >= 2 } payload)
            return false;
        var end = 2 + Math.Min(BinaryPrimitives.ReadUInt16LittleEndian(payload), payload.Length - 2);
        (save, notes) = (payload[2..end], payload[end..]);
        return true;
    }

    /// <summary>The time for a new record, always later than the one it replaces.
    /// Otherwise the old record could win, if it was written by a computer whose clock is ahead.
    /// A merged one is less than a millisecond later, as the other computer's next moves may still be on their way. Each move is at least a millisecond later.
    /// While <see cref="GameSaveManager.AwaitsMoves"/>, it isn't later than that, unless it begins a replay, which was paid for.
    /// The exact time differs by chance, so that of two computers that replace the same record, one wins.</summary>
    private long Next(int id, bool isMerged)
    {
        const long step = TimeSpan.TicksPerMillisecond;
        var (now, replaced) = (DateTime.UtcNow.ToFileTimeUtc(), table.TryGetValue(id, out var record) ? GetSaveTime(record) : 0);
        var next = replaced + 1 + now % step;
        GetCompletedAwarded(id, out var completed, out _);
        return isMerged && replaced > 0 ? next : Math.Max(GameSaveManager.AwaitsMoves && completed <= 0 ? 0 : now, next + step);
    }

    private static string Write(long time, bool awarded, int completed, int seconds, byte[]? save, byte[] notes)
    {
        var code = completed is >= -3 and <= 3 ? "CBA0123"[completed + 3] : '0';
        var header = string.Create(CultureInfo.InvariantCulture, $"{code}{(awarded ? '1' : '0')}{time:X16}{seconds:X8}");
        return completed > 0 || save is null ? header : header + Seal(save, notes);
    }

    private static string Seal(byte[] save, byte[] notes)
    {
        var payload = new byte[2 + save.Length + notes.Length];
        BinaryPrimitives.WriteUInt16LittleEndian(payload, checked((ushort)save.Length));
        save.CopyTo(payload, 2);
        notes.CopyTo(payload, 2 + save.Length);
        return GameSaveManager.Encrypt(payload);
    }

    private static int ProgressOf(string record) =>
        GetSaveTime(record) == -1 ? 0
        : record[1] == '1' ? 3
        : ReadCode(record[0]) > 0 ? 2
        : record.Length > HeaderLength ? 1
        : 0;

    /// <summary>A solved puzzle counts as rewarded, even if the game was closed before that was saved.</summary>
    private static bool IsAwarded(string record) => record[1] == '1' || ReadCode(record[0]) > 0;

    private static int ReadCode(char code) => "CBA0123".IndexOf(code) is var at and >= 0 ? at - 3 : 0;
}
