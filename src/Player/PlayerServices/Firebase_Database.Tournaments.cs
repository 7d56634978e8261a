using System.Text.Json;
using System.Text.Json.Nodes;

namespace Gridwise.Player.PlayerServices;

/// <summary>Watches the list of tournaments, and the scores of those that the player takes part in.</summary>
public sealed partial class Firebase_Database
{
    /// <summary>A tournament is live while its id is in the first list. The second list has its record.</summary>
    private const string HeldList = "Tournaments/Live";
    private const string RecordList = "Tournaments/Available";
    private const string ScoreLists = "Tournaments/Scores/";

    private readonly Dictionary<string, string> tournaments = [];
    private readonly List<(string Tournament, ulong Bucket)> listeningForTournamentScores = [];
    private bool listeningForTournaments;
    private bool enabled_listening_tourscores = true;

    public void ListenForTournaments()
    {
        if (listeningForTournaments)
            return;
        listeningForTournaments = true;
        Listen(RecordList, TournamentsChanged);
        Listen(HeldList, TournamentsChanged);
    }

    public void StopListeningForTournaments()
    {
        if (!listeningForTournaments)
            return;
        listeningForTournaments = false;
        StopListeningForTournamentScores();
        StopListening(RecordList);
        StopListening(HeldList);
        tournaments.Clear();
    }

    public void EnableTournaments(bool monitorScores)
    {
        enabled_listening_tourscores = monitorScores;
        ListenForTournaments();
    }

    public void DisableTournaments() => StopListeningForTournaments();

    public void EnableTournamentsScoreMonitoring(bool monitorScores)
    {
        enabled_listening_tourscores = monitorScores;
        if (!monitorScores)
            StopListeningForTournamentScores();
    }

    /// <summary>Watches the scores of the players in one group. False if scores are turned off, or these are watched already.</summary>
    public bool ListenForTournamentScores(string tournamentID, ulong bucket)
    {
        if (!enabled_listening_tourscores || listeningForTournamentScores.Contains((tournamentID, bucket)))
            return false;
        listeningForTournamentScores.Add((tournamentID, bucket));
        Listen(ScoreLists + tournamentID, scores => ScoresChanged(tournamentID, scores));
        return true;
    }

    public void StopListeningForTournamentScores(string tournamentID, ulong bucket)
    {
        if (listeningForTournamentScores.Remove((tournamentID, bucket)) && !listeningForTournamentScores.Exists(other => other.Tournament == tournamentID))
            StopListening(ScoreLists + tournamentID);
    }

    public void StopListeningForTournamentScores()
    {
        foreach (var (tournament, bucket) in listeningForTournamentScores.ToList())
            StopListeningForTournamentScores(tournament, bucket);
    }

    private void TournamentsChanged(IReadOnlyDictionary<string, string> _)
    {
        if (!latest.TryGetValue(HeldList, out var held) || !latest.TryGetValue(RecordList, out var records))
            return;
        foreach (var id in tournaments.Keys.Where(id => !held.ContainsKey(id) || !records.ContainsKey(id)).ToList())
        {
            tournaments.Remove(id);
            Tournaments.Removed(id);
        }
        foreach (var id in held.Keys.Where(records.ContainsKey))
        {
            var (isKnown, record) = (tournaments.TryGetValue(id, out var before), records[id]);
            tournaments[id] = record;
            if (!isKnown)
                Tournaments.Add(id, record);
            else if (before != record)
                Tournaments.Changed(id, record);
        }
    }

    private void ScoresChanged(string tournament, IReadOnlyDictionary<string, string> scores)
    {
        foreach (var (_, bucket) in listeningForTournamentScores.Where(followed => followed.Tournament == tournament).ToList())
            Tournaments.Scores_Updated(
                tournament,
                new JsonObject(
                    scores
                        .Select(score => KeyValuePair.Create(score.Key, ReadScore(tournament, score.Key, score.Value, bucket)))
                        .Where(static score => score.Value is not null)
                ).ToJsonString()
            );
    }

    /// <summary>Parses a score; null if it belongs to another group or is invalid.</summary>
    private static JsonNode? ReadScore(string tournament, string name, string text, ulong bucket)
    {
        try
        {
            return
                JsonNode.Parse(text) is JsonObject score && score["bucket"] is JsonValue group && group.TryGetValue<double>(out var number) && number == bucket
                ? score
                : null;
        }
        catch (JsonException problem)
        {
            World.Log.WarnOnce($"The score {ScoreLists}{tournament}/{name} can't be read. {HandwrittenJson.Describe(problem)}");
            return null;
        }
    }
}
