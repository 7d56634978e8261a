using Gridwise.Press.Database;
using Gridwise.Press.Publishing;

namespace Gridwise.Player.Content;

/// <summary>Which of the published files the working copy lacks, and what becomes of memory when one has come.</summary>
public sealed partial class PuzzleDataManager
{
    /// <summary>Settings, events, notices or gifts are different now.</summary>
    public static readonly WorldEvent SettingsCame = new();

    /// <summary>Dates are kept to the second; what differs by less is the same.</summary>
    private static readonly TimeSpan SameDate = TimeSpan.FromSeconds(2);

    public bool DoesDataFileNeedUpdating(PublishedFile file) =>
        file.Filename.Length > 0 && IsNewer(file, Database?.Ask("SELECT PublishedDate FROM DataUpdates WHERE DataName=?", file.DataName));

    public bool DoesRemoteIssueNeedUpdating(PublishedFile file) => IsNewer(file, Database?.Ask("SELECT PublishedDate FROM Issue WHERE IssueID=?", file.dbID));

    /// <summary>Whether this game is new enough for a file. Only the first two parts of a version count; what is no version asks for nothing.</summary>
    public static bool CanRead(PublishedFile file) => extractVersion(file.MinGameVersion) is not { } wanted || extractVersion(App.version) is not { } own || own.CompareTo(wanted) >= 0;

    /// <summary>Events that no update may take away.</summary>
    public static EventsInPlay EventsInPlay() => new(GameSaveManager.TimeNow(), [.. GameSaveManager.GetEventSaves().Where(static save => !save.Value).Select(static save => save.Key)]);

    /// <summary>What the player has begun or solved of an issue.</summary>
    public IReadOnlyCollection<(PuzzleType, int)> FindBegun(int issueID) => GetIssueUsingDBID(issueID) is not { } issue ? [] :
    [
        .. from page in issue.Pages from puzzle in page.Puzzles
           where puzzle.Type >= PuzzleType.Codeword && (DoPuzzleHaveSave(puzzle.Type, puzzle.ID) || GetPuzzle(puzzle.Type, puzzle.ID) is { DifficultyChosen: true })
           select (puzzle.Type, puzzle.ID),
    ];

    /// <summary>An issue has come into the working copy while the game runs, new or in the place of an older print.</summary>
    public void TakeIn(int issueID)
    {
        ImportIssues(issueID, true);
        Begun.Value?.KeepAgain(issueID);
        foreach (var puzzle in GetIssueUsingDBID(issueID)?.Pages.SelectMany(static page => page.Puzzles) ?? [])
        {
            // It is read anew when it is next wanted.
            if (GetPuzzle(puzzle.Type, puzzle.ID) is not { } model) continue;
            if (model.NeedsSaving) SavePuzzle(puzzle.Type, puzzle.ID);
            loaded.Remove((Kinds.CountsAs(puzzle.Type), puzzle.ID));
        }
    }

    /// <summary>Settings, events and notices have come into the working copy while the game runs.</summary>
    public void TakeInSettings()
    {
        reloadConfig();
        SettingsCame.Tell();
    }

    private static (int Major, int Minor)? extractVersion(string? version)
    {
        var parts = version?.Split('.') ?? [];
        var minor = 0;
        return parts.Length > 0 && int.TryParse(parts[0], out var major) && (parts.Length == 1 || int.TryParse(parts[1], out minor)) ? (major, minor) : null;
    }

    private static bool IsNewer(PublishedFile file, object? known) => !ContentSchema.TryReadDate(known as string, out var date) || file.PublishedDate > date + SameDate;
}
