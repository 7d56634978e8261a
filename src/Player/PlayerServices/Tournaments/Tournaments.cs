using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Gridwise.Platform;
using ImGuiNET;

namespace Gridwise.Player.PlayerServices;

/// <summary>Keeps track of the published tournaments, and scores the Sudokus that count for them.
/// Players can't enter a tournament in the game yet; those who are registered see the scores of their group.</summary>
public sealed class Tournaments : Component
{
    private const int MostPuzzles = 100;

    private static readonly LiveComponent<Tournaments> Live = new();

    private readonly Dictionary<string, Tournament> tournaments = [];
    private GameSaveData saved = new();
    private readonly HashSet<PuzzleTourProgress> unsent = [];
    private bool dirty;
    private PuzzleTourProgress? open;

    public static Tournaments? Instance => Live.Value;

    /// <summary>The puzzles played for tournaments, latest last.</summary>
    public IReadOnlyList<PuzzleTourProgress> Progress => saved.puzzles;

    public Tournament? GetTournament(string tourID) => tournaments.GetValueOrDefault(tourID);

    /// <summary>Adds a tournament that has gone live.</summary>
    public static void Add(string id, string jsonData)
    {
        if (Instance is not { } all)
            return;
        if (Tournament.Read(jsonData, Settings.TournamentKey.Value, out var fault) is { } read)
        {
            if (all.tournaments.TryGetValue(id, out var before) && read.ScoreTable.Count == 0)
                read.KeepScores(before);
            all.tournaments[id] = read;
            all.Follow(id);
        }
        if (fault.Length > 0)
            World.Log.WarnOnce($"The tournament {id}: {fault}");
    }

    /// <summary>Updates a tournament. If the new record is invalid, the old one stays.</summary>
    public static void Changed(string id, string jsonData) => Add(id, jsonData);

    public static void Removed(string id)
    {
        if (Instance is { } all && all.tournaments.Remove(id, out var ended) && ended.Registered)
            Firebase_Database.Instance?.StopListeningForTournamentScores(id, ended.Bucket);
    }

    /// <summary>Applies a document from the player's account: a registration, or progress on a puzzle from another computer.</summary>
    public static void Take(string path, string? text)
    {
        if (Instance is not { } all || text is null || !path.StartsWith(TournamentEntry.Folder, StringComparison.Ordinal))
            return;
        var parts = path[TournamentEntry.Folder.Length..].Split(TournamentEntry.Progress);
        var fault = "";
        if (parts is [var id] && HandwrittenJson.Read<TournamentEntry>(text, out fault) is { } entry)
            all.Register(id, entry);
        else if (parts.Length == 2 && HandwrittenJson.Read<PuzzleTourProgress>(text, out fault) is { } played)
            all.Replace(parts[0], played);
        if (fault.Length > 0)
            World.Log.WarnOnce($"{path}: {fault}");
        all.Save();
    }

    /// <param name="json">All rows of the player's group by name, as JSON.</param>
    public static void Scores_Updated(string tournamentID, string json) => Instance?.GetTournament(tournamentID)?.TakeScores(json);

    /// <summary>Called when the player opens a puzzle that hasn't been rewarded yet.</summary>
    /// <param name="size">The size of the grid: 0 for 4x4, 1 for 6x6, 2 for 9x9.</param>
    public static void Record_PuzzlePlaying(int puzzleID, PuzzleType puzzleType, int size, PuzzleDifficulty difficulty)
    {
        if (puzzleType is PuzzleType.Sudoku or PuzzleType.KillerSudoku)
            Instance?.Begin(puzzleID, puzzleType, size, difficulty);
    }

    public static void Record_PuzzleTicked(int puzzleID, PuzzleType puzzleType) => Record(puzzleID, puzzleType, static puzzle => puzzle.Ticks++);

    public static void Record_PuzzleUsedShowErrors(int puzzleID, PuzzleType puzzleType) =>
        Record(puzzleID, puzzleType, static puzzle => puzzle.HelperScore += 200);

    public static void Record_PuzzleUsedHelper(int puzzleID, PuzzleType puzzleType, string helperName) =>
        Record(puzzleID, puzzleType, puzzle => puzzle.HelperScore += helperName == "showpencils" ? 150 : 50);

    public static void Record_PuzzleCompleted(int puzzleID, PuzzleType puzzleType) => Record(puzzleID, puzzleType, static puzzle =>
        {
            if (puzzle.ScoreToSubmit < 1)
                puzzle.Completed();
        });

    public static void Record_PuzzleExiting(int puzzleID, PuzzleType puzzleType)
    {
        if (Instance is not { } all)
            return;
        all.open = null;
        all.Save();
    }

    protected override void OnCreated()
    {
        Live.Value = this;
        saved = GameSave_Cloud.PrepareObject<GameSaveData>("Tournaments");
    }

    protected override void OnStarted()
    {
        foreach (var setting in new[] { Settings.HasTournaments, Settings.FollowsScores })
        {
            GameConfigData.Instance.RegisterHandler<bool>(setting.Name, touramentsConfigChanged);
            if (!setting.Value)
                touramentsConfigChanged(setting.Name, false);
        }
        World.Developer.Add("Tournaments", DrawDeveloperPage, DeveloperLayer.Services);
    }

    protected override void OnFocusChanged(bool focused)
    {
        if (!focused)
            Save();
    }

    private static void Record(int id, PuzzleType type, Action<PuzzleTourProgress> change)
    {
        if (Instance is not { } all || !all.anyAvailableTournament(type) || all.Find(id, type) is not { } puzzle)
            return;
        change(puzzle);
        all.dirty = true;
        all.unsent.Add(puzzle);
        // Save it together with the puzzle. The account hears of it when the player leaves.
        GameSave_Cloud.SaveWithNext(all.saved);
    }

    /// <summary>Takes over what another computer has recorded for a puzzle, except for the one that is open:
    /// the account also returns this computer's own, older records.</summary>
    private void Replace(string tournament, PuzzleTourProgress played)
    {
        var known = Find(played.PuzzleID, played.Type);
        if (known is not null && known == open)
            return;
        played.ActiveTournaments = [.. (known?.ActiveTournaments ?? []).Union([tournament])];
        if (known is null)
            saved.puzzles.Add(played);
        else
            saved.puzzles[saved.puzzles.IndexOf(known)] = played;
        dirty = true;
    }

    private void Register(string id, TournamentEntry entry)
    {
        if (tournaments.TryGetValue(id, out var tournament) && tournament.Registered)
            Firebase_Database.Instance?.StopListeningForTournamentScores(id, tournament.Bucket);
        saved.registered[id] = entry;
        dirty = true;
        Follow(id);
    }

    /// <summary>Watches the scores of the player's group, if the player is registered.</summary>
    private void Follow(string id)
    {
        if (!tournaments.TryGetValue(id, out var tournament) || saved.registered.GetValueOrDefault(id) is not { } entry)
            return;
        tournament.Registration = entry;
        if (tournament.Registered)
            Firebase_Database.Instance?.ListenForTournamentScores(id, tournament.Bucket);
    }

    private void Begin(int id, PuzzleType type, int size, PuzzleDifficulty difficulty)
    {
        if (getAvailableTournaments(type) is not { Count: > 0 } held)
            return;
        if (Find(id, type) is not { } puzzle)
        {
            saved.puzzles.Add(puzzle = new PuzzleTourProgress { PuzzleID = id, Type = type });
            if (saved.puzzles.Count > MostPuzzles)
                saved.puzzles.RemoveAt(0);
        }
        puzzle.ActiveTournaments = held;
        puzzle.Begin(size, difficulty);
        open = puzzle;
    }

    private PuzzleTourProgress? Find(int id, PuzzleType type) => saved.puzzles.Find(puzzle => puzzle.PuzzleID == id && puzzle.Type == type);

    private bool anyAvailableTournament(PuzzleType type)
    {
        if (tournaments.Count == 0)
            return false;
        var now = GameSaveManager.TimeNow();
        return tournaments.Values.Any(tournament =>
            tournament.ContainsPuzzleType(type) && tournament.Active is { } when && when.Start <= now && now < when.End
        );
    }

    /// <summary>The tournaments that count a puzzle begun today. The first day only counts if the tournament starts at midnight, the last day always.</summary>
    private List<string> getAvailableTournaments(PuzzleType type)
    {
        var today = GameSaveManager.TimeNow().Date;
        return
        [
            .. tournaments
                .Where(entry => entry.Value.ContainsPuzzleType(type) && entry.Value.Active is { } when && when.Start <= today && today <= when.End)
                .Select(static entry => entry.Key),
        ];
    }

    private void touramentsConfigChanged(string keyName, bool value)
    {
        if (Firebase_Database.Instance is not { } publisher)
            return;
        if (keyName == Settings.FollowsScores.Name)
        {
            publisher.EnableTournamentsScoreMonitoring(value);
            foreach (var id in tournaments.Keys)
                Follow(id);
        }
        else if (value)
            publisher.EnableTournaments(Settings.FollowsScores.Value);
        else
        {
            publisher.DisableTournaments();
            tournaments.Clear();
        }
    }

    private void Save()
    {
        if (!dirty)
            return;
        dirty = false;
        GameSave_Cloud.Save(saved);
        var news = unsent
            .SelectMany(puzzle =>
                puzzle
                    .ActiveTournaments.Where(id => saved.registered.GetValueOrDefault(id)?.Registered_Status == true)
                    .Select(id =>
                        Write(
                            string.Create(CultureInfo.InvariantCulture, $"{id}{TournamentEntry.Progress}{((ulong)puzzle.Type << 32) + (ulong)puzzle.PuzzleID}"),
                            Told(puzzle)
                        )
                    )
            )
            .ToList();
        unsent.Clear();
        if (news.Count > 0)
            Send(news).Unattended();
    }

    /// <summary>Removes the tournaments from the JSON, as the document's path already says which one it is for.</summary>
    private static JsonObject Told(PuzzleTourProgress puzzle)
    {
        var told = JsonSerializer.SerializeToNode(puzzle)!.AsObject();
        told.Remove(nameof(PuzzleTourProgress.ActiveTournaments));
        return told;
    }

    private static Document Write(string path, object record) =>
        new(TournamentEntry.Folder + path, JsonSerializer.Serialize(record), World.Clock.Date.ToUniversalTime().Ticks);

    /// <summary>Stores the documents in the account, for the player's other computers.</summary>
    private static async Task Send(IReadOnlyList<Document> documents)
    {
        if (Firebase_App.Server is not { } server || !Firebase_Auth.SignedIn)
            return;
        try
        {
            await server.Write(documents, World.Outside);
        }
        catch (Exception problem) when (problem is ServerException or OperationCanceledException)
        {
            World.CurrentOrNull?.Log.WarnOnce($"What was played for a tournament stays on this computer. {problem.Message}");
        }
    }

    private void DrawDeveloperPage()
    {
        if (tournaments.Count == 0)
            CP.Text("No tournament is held.");
        foreach (var (id, tournament) in tournaments)
        {
            CP.Text($"{id} counts {tournament.GetPuzzleTypesString()}\n{CP.ObjectToJson(tournament, true)}");
            if (!ImGui.Button($"{(tournament.Registered ? "Leave" : "Register")}##{id}"))
                continue;
            var entry = new TournamentEntry
            {
                Registered_Status = !tournament.Registered,
                Registered_Player = Firebase_Auth.Instance?.User?.Id ?? CloudSaveManager.ComputerName,
                Registered_Bucket = 1,
                Registered_Time = World.Clock.Date,
            };
            Register(id, entry);
            Save();
            Send([Write(id, entry)]).Unattended();
        }
        foreach (var puzzle in saved.puzzles)
            CP.Text($"{CP.ObjectToJson(puzzle, false)} {string.Join(", ", puzzle.ActiveTournaments)}");
    }

    private sealed class GameSaveData : GameSaveObject
    {
        public List<PuzzleTourProgress> puzzles = [];

        /// <summary>The player's registrations, by tournament id.</summary>
        public Dictionary<string, TournamentEntry> registered = [];
    }
}
