using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;
using Gridwise.Platform;

namespace Gridwise.Player.PlayerServices;

/// <summary>A published tournament. The list of puzzle kinds that count is encrypted.</summary>
public sealed class Tournament
{
    private HashSet<PuzzleType> counted = [];

    public string? Title { get; init; }

    public string? Description { get; init; }

    public When? Active { get; init; }

    public Entry? EntryReq { get; init; }

    public bool Published { get; init; }

    /// <summary>The encrypted part; null once it has been decrypted.</summary>
    [JsonInclude]
    public string? Data { get; private set; }

    [JsonIgnore]
    public TournamentEntry? Registration { get; set; }

    public bool Registered => Registration?.Registered_Status == true;

    public string? PlayerID => Registration?.Registered_Player;

    public ulong Bucket => Registration?.Registered_Bucket ?? 0;

    public DateTime Entered => Registration?.Registered_Time ?? default;

    /// <summary>The scores, best first. For equal scores, fewer puzzles come first.</summary>
    [JsonInclude]
    public IReadOnlyList<PlayerScore> ScoreTable { get; private set; } = [];

    /// <param name="key">The decryption key, 32 characters long.</param>
    /// <param name="fault">What is wrong with the record, or empty. If the encrypted part can't be decrypted, no puzzles count for the tournament.</param>
    public static Tournament? Read(string text, string key, out string fault)
    {
        if (HandwrittenJson.Read<Tournament>(text, out fault) is not { } read)
            return null;
        read.SortScoreTable(read.ScoreTable);
        fault = read.RestoreTourData(key) ? "" : "Its Data can't be read with the tournament_key, so it counts no puzzle.";
        return read;
    }

    public bool ContainsPuzzleType(PuzzleType type) => counted.Contains(type);

    public string GetPuzzleTypesString() => string.Join(',', counted.Select(static type => PuzzleDataManager.GetPuzzleName(type)));

    /// <param name="json">All rows by name, as JSON. If it is empty or invalid, the table stays as it is.</param>
    public void TakeScores(string json)
    {
        try
        {
            if (JsonSerializer.Deserialize<Dictionary<string, PlayerScore?>>(json) is { Count: > 0 } rows)
                SortScoreTable(rows.Values);
        }
        catch (JsonException exception)
        {
            World.Current.Log.WarnOnce($"The scores of the tournament \"{Title}\" can't be read. {HandwrittenJson.Describe(exception)}");
        }
    }

    /// <summary>Copies the scores from the tournament's previous record.</summary>
    public void KeepScores(Tournament before) => ScoreTable = before.ScoreTable;

    private void SortScoreTable(IEnumerable<PlayerScore?>? rows) =>
        ScoreTable = [.. (rows ?? []).OfType<PlayerScore>().OrderByDescending(static row => row.score).ThenBy(static row => row.puzzles)];

    private bool RestoreTourData(string key)
    {
        if (string.IsNullOrEmpty(Data))
            return true;
        try
        {
            using var cipher = Aes.Create();
            cipher.Key = Encoding.UTF8.GetBytes(key);
            counted = [.. JsonSerializer.Deserialize<TournamentData>(cipher.DecryptCbc(Convert.FromBase64String(Data), new byte[16]))?.PuzzleTypes ?? []];
            Data = null;
            return true;
        }
        catch (Exception exception) when (exception is FormatException or CryptographicException or JsonException)
        {
            return false;
        }
    }

    /// <summary>The dates, in each player's local time.</summary>
    public sealed record When(DateTime Start, DateTime End);

    /// <summary>The requirements for entering.</summary>
    public sealed record Entry(string? Cost, int? MinXP, int? MinPuzzles);

    private sealed record TournamentData(IReadOnlyList<PuzzleType>? PuzzleTypes);
}
