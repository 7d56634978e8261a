using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;
using Gridwise.Platform;

namespace Gridwise.Player.PlayerServices;

/// <summary>A tournament as it is published. The kinds of puzzle that it counts are enciphered.</summary>
public sealed class Tournament
{
    private HashSet<PuzzleType> counted = [];

    public string? Title { get; init; }

    public string? Description { get; init; }

    public When? Active { get; init; }

    public Entry? EntryReq { get; init; }

    public bool Published { get; init; }

    /// <summary>The enciphered part, until it has been read.</summary>
    [JsonInclude]
    public string? Data { get; private set; }

    /// <summary>The player's part in it; null for none.</summary>
    [JsonIgnore]
    public TournamentEntry? Registration { get; set; }

    public bool Registered => Registration?.Registered_Status == true;

    public string? PlayerID => Registration?.Registered_Player;

    public ulong Bucket => Registration?.Registered_Bucket ?? 0;

    public DateTime Entered => Registration?.Registered_Time ?? default;

    /// <summary>The best score first; of equal ones, the one with fewer puzzles.</summary>
    [JsonInclude]
    public IReadOnlyList<PlayerScore> ScoreTable { get; private set; } = [];

    /// <param name="key">32 letters.</param>
    /// <param name="fault">What is wrong with it, or empty. A tournament whose encrypted part can't be read counts no puzzle.</param>
    public static Tournament? Read(string text, string key, out string fault)
    {
        if (JsonTrouble.Read<Tournament>(text, out fault) is not { } read) return null;
        read.SortScoreTable(read.ScoreTable);
        fault = read.RestoreTourData(key) ? "" : "Its Data can't be read with the tournament_key, so it counts no puzzle.";
        return read;
    }

    public bool ContainsPuzzleType(PuzzleType type) => counted.Contains(type);

    public string GetPuzzleTypesString() => string.Join(',', counted.Select(static type => PuzzleDataManager.GetPuzzleName(type)));

    /// <param name="json">All rows by name. A text without any, or that can't be read, leaves the table as it is.</param>
    public void TakeScores(string json)
    {
        try
        {
            if (JsonSerializer.Deserialize<Dictionary<string, PlayerScore?>>(json) is { Count: > 0 } rows) SortScoreTable(rows.Values);
        }
        catch (JsonException exception)
        {
            World.Current.Log.WarnOnce($"The scores of the tournament \"{Title}\" can't be read. {JsonTrouble.Tell(exception)}");
        }
    }

    /// <summary>Its record was written anew, and the scores haven't changed.</summary>
    public void KeepScores(Tournament before) => ScoreTable = before.ScoreTable;

    private void SortScoreTable(IEnumerable<PlayerScore?>? rows) => ScoreTable = [.. (rows ?? []).OfType<PlayerScore>().OrderByDescending(static row => row.score).ThenBy(static row => row.puzzles)];

    private bool RestoreTourData(string key)
    {
        if (string.IsNullOrEmpty(Data)) return true;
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

    /// <summary>In each player's own time.</summary>
    public sealed record When(DateTime Start, DateTime End);

    /// <summary>What entering will ask for.</summary>
    public sealed record Entry(string? Cost, int? MinXP, int? MinPuzzles);

    private sealed record TournamentData(IReadOnlyList<PuzzleType>? PuzzleTypes);
}
