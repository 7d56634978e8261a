namespace Gridwise.PlayerServices;

/// <summary>Follows the tournaments that are published, and scores the Sudokus that count for one. Nobody can enter a tournament yet: the scores stay here.</summary>
public sealed class Tournaments : Component
{
    private const string Switch = "tournaments_available", ScoresSwitch = "tournaments_monitor_scores", KeyName = "tournament_key";

    private const int MostPuzzles = 100;

    private static readonly LiveComponent<Tournaments> Live = new();

    private readonly Dictionary<string, Tournament> tournaments = [];
    private GameSaveData saved = new();
    private bool dirty;

    public static Tournaments? Instance => Live.Value;

    /// <summary>The puzzles that were played for tournaments, the latest last.</summary>
    public IReadOnlyList<PuzzleTourProgress> Progress => saved.puzzles;

    public Tournament? GetTournament(string tourID) => tournaments.GetValueOrDefault(tourID);

    /// <summary>One is held from now on.</summary>
    public static void Add(string id, string jsonData)
    {
        if (Instance is not { } all) return;
        if (Tournament.Read(jsonData, AWSConfig.Find<string>(KeyName) ?? "", out var fault) is { } read) all.tournaments[id] = read;
        if (fault.Length > 0) World.Log.WarnOnce($"The tournament {id}: {fault}");
    }

    /// <summary>One has another record. While that can't be read, the last one holds.</summary>
    public static void Changed(string id, string jsonData) => Add(id, jsonData);

    public static void Removed(string id) => Instance?.tournaments.Remove(id);

    /// <param name="json">The rows of the player's group by name.</param>
    public static void Scores_Updated(string tournamentID, string json) => Instance?.GetTournament(tournamentID)?.TakeScores(json);

    /// <summary>A puzzle that hasn't paid yet is opened.</summary>
    /// <param name="size">0 for 4 cells a side, 1 for 6, 2 for 9.</param>
    public static void Record_PuzzlePlaying(int puzzleID, PuzzleType puzzleType, int size, PuzzleDifficulty difficulty)
    {
        if (puzzleType is PuzzleType.Sudoku or PuzzleType.KillerSudoku) Instance?.Begin(puzzleID, puzzleType, size, difficulty);
    }

    public static void Record_PuzzleTicked(int puzzleID, PuzzleType puzzleType) => Record(puzzleID, puzzleType, static puzzle => puzzle.Ticks++);

    public static void Record_PuzzleUsedShowErrors(int puzzleID, PuzzleType puzzleType) => Record(puzzleID, puzzleType, static puzzle => puzzle.HelperScore += 200);

    public static void Record_PuzzleUsedHelper(int puzzleID, PuzzleType puzzleType, string helperName) =>
        Record(puzzleID, puzzleType, puzzle => puzzle.HelperScore += helperName == "showpencils" ? 150 : 50);

    public static void Record_PuzzleCompleted(int puzzleID, PuzzleType puzzleType) => Record(puzzleID, puzzleType, static puzzle =>
    {
        if (puzzle.ScoreToSubmit < 1) puzzle.Completed();
    });

    public static void Record_PuzzleExiting(int puzzleID, PuzzleType puzzleType) => Instance?.Save();

    protected override void OnCreated()
    {
        Live.Value = this;
        saved = GameSave_Cloud.PrepareObject<GameSaveData>("Tournaments");
    }

    protected override void OnStarted()
    {
        foreach (var name in new[] { Switch, ScoresSwitch })
        {
            GameConfigData.Instance.RegisterHandler<bool>(name, touramentsConfigChanged);
            if (!GameConfigData.Instance.Get(name, true)) touramentsConfigChanged(name, false);
        }
        World.Developer.Add("Tournaments", DrawDeveloperPage, DeveloperLayer.Services);
    }

    protected override void OnFocusChanged(bool focused)
    {
        if (!focused) Save();
    }

    private static void Record(int id, PuzzleType type, Action<PuzzleTourProgress> change)
    {
        if (Instance is not { } all || !all.anyAvailableTournament(type) || all.Find(id, type) is not { } puzzle) return;
        change(puzzle);
        all.dirty = true;
    }

    private void Begin(int id, PuzzleType type, int size, PuzzleDifficulty difficulty)
    {
        if (getAvailableTournaments(type) is not { Count: > 0 } held) return;
        if (Find(id, type) is not { } puzzle)
        {
            saved.puzzles.Add(puzzle = new PuzzleTourProgress { PuzzleID = id, Type = type });
            if (saved.puzzles.Count > MostPuzzles) saved.puzzles.RemoveAt(0);
        }
        puzzle.ActiveTournaments = held;
        puzzle.Begin(size, difficulty);
    }

    private PuzzleTourProgress? Find(int id, PuzzleType type) => saved.puzzles.Find(puzzle => puzzle.PuzzleID == id && puzzle.Type == type);

    private bool anyAvailableTournament(PuzzleType type)
    {
        if (tournaments.Count == 0) return false;
        var now = GameSaveManager.TimeNow();
        return tournaments.Values.Any(tournament => tournament.ContainsPuzzleType(type) && tournament.Active is { } when && when.Start <= now && now < when.End);
    }

    /// <summary>Those that a puzzle begun today counts for: it takes a whole first day, and the last one counts to its end.</summary>
    private List<string> getAvailableTournaments(PuzzleType type)
    {
        var today = GameSaveManager.TimeNow().Date;
        return [.. tournaments.Where(entry => entry.Value.ContainsPuzzleType(type) && entry.Value.Active is { } when && when.Start <= today && today <= when.End).Select(static entry => entry.Key)];
    }

    private void touramentsConfigChanged(string keyName, bool value)
    {
        if (Firebase_Database.Instance is not { } publisher) return;
        if (keyName == ScoresSwitch) publisher.EnableTournamentsScoreMonitoring(value);
        else if (value) publisher.EnableTournaments(GameConfigData.Instance.Get(ScoresSwitch, true));
        else
        {
            publisher.DisableTournaments();
            tournaments.Clear();
        }
    }

    private void Save()
    {
        if (!dirty) return;
        dirty = false;
        GameSave_Cloud.Save(saved);
    }

    private void DrawDeveloperPage()
    {
        foreach (var (id, tournament) in tournaments) CP.Text($"{id} counts {tournament.GetPuzzleTypesString()}\n{CP.ObjectToJson(tournament, true)}");
        foreach (var puzzle in saved.puzzles) CP.Text($"{CP.ObjectToJson(puzzle, false)} {string.Join(", ", puzzle.ActiveTournaments)}");
    }

    private sealed class GameSaveData : GameSaveObject
    {
        public List<PuzzleTourProgress> puzzles = [];
    }
}
