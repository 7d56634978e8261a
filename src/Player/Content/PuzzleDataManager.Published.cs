using System.Collections;
using Gridwise.Press.Database;
using Gridwise.Press.Publishing;

namespace Gridwise.Player.Content;

/// <summary>Decides which published files the working copy needs, and reloads what has changed after a merge.</summary>
public sealed partial class PuzzleDataManager
{
    /// <summary>Settings, events, notices or gifts in the content have changed.</summary>
    public static readonly WorldEvent SettingsCame = new();

    /// <summary>Dates are stored to the second, so smaller differences don't count.</summary>
    private static readonly TimeSpan SameDate = TimeSpan.FromSeconds(2);

    public bool DoesDataFileNeedUpdating(PublishedFile file) =>
        file.Filename.Length > 0 && IsNewer(file, Database?.Ask("SELECT PublishedDate FROM DataUpdates WHERE DataName=?", file.DataName));

    public bool DoesRemoteIssueNeedUpdating(PublishedFile file) => IsNewer(file, Database?.Ask("SELECT PublishedDate FROM Issue WHERE IssueID=?", file.dbID));

    /// <summary>Whether this version of the game can read a file.
    /// Only the first two parts of the version are compared; a missing or invalid version always passes.</summary>
    public static bool CanRead(PublishedFile file) =>
        extractVersion(file.MinGameVersion) is not { } wanted || extractVersion(App.version) is not { } own || own.CompareTo(wanted) >= 0;

    /// <summary>The events that no update may delete.</summary>
    public static EventsInPlay EventsInPlay() =>
        new(GameSaveManager.TimeNow(), [.. GameSaveManager.GetEventSaves().Where(static save => !save.Value).Select(static save => save.Key)]);

    /// <summary>The puzzles of an issue that were begun or solved here, by this player or another one, as all players of a computer have the same issues.</summary>
    public IReadOnlyCollection<(PuzzleType, int)> FindBegun(int issueID)
    {
        if (GetIssueUsingDBID(issueID) is not { } issue)
            return [];
        var others = GameSaveManager.FindOpenedByOthers();
        return
        [
            .. from page in issue.Pages
            from puzzle in page.Puzzles
            where
                puzzle.Type >= PuzzleType.Codeword
                && (
                    DoPuzzleHaveSave(puzzle.Type, puzzle.ID)
                    || GetPuzzle(puzzle.Type, puzzle.ID) is { DifficultyChosen: true }
                    || others.Contains((getTableName(puzzle.Type), puzzle.ID))
                )
            select (puzzle.Type, puzzle.ID),
        ];
    }

    /// <summary>Decides in a single frame about a print of an issue that has been merged but for the commit. What the player has begun by now counts.</summary>
    /// <param name="puzzles">The puzzles of the new print.</param>
    /// <param name="kept">The puzzles that the merge has left as they are. If the player has begun another one since, the merge has to be repeated.</param>
    internal Outcome Decide(int issueID, IReadOnlySet<(PuzzleType, int)> puzzles, IReadOnlyCollection<(PuzzleType, int)> kept, Action commit)
    {
        var begun = FindBegun(issueID);
        if (!begun.All(puzzles.Contains))
            return Outcome.Kept;
        if (begun.Except(kept).Any() || !PlayerActivity.Current.CanUpdateIssue(issueID))
            return Outcome.Waits;
        commit();
        TakeIn(issueID);
        return Outcome.Merged;
    }

    /// <summary>Shows months that this computer has printed, as soon as the player rests.</summary>
    public void AddPrinted(IReadOnlyList<int> issues)
    {
        Run(Add());

        IEnumerator Add()
        {
            foreach (var id in issues)
            {
                yield return Wait.Until(() => PlayerActivity.Current.CanUpdateIssue(id));
                // The publisher's print may have come first.
                if (GetIssueUsingDBID(id) is null)
                    TakeIn(id);
            }
        }
    }

    /// <summary>Shows an issue that was just merged, with its events.</summary>
    private void TakeIn(int issueID)
    {
        World.Guard("Taking in an issue", () => ManageIssues.instance?.TakeIn(issueID));
        TakeInSettings();
    }

    /// <summary>Reloads an issue that was merged into the working copy while the game runs.</summary>
    public void ReloadIssue(int issueID)
    {
        ImportIssues(issueID, true);
        Begun.Value?.KeepAgain(issueID);
        foreach (var puzzle in GetIssueUsingDBID(issueID)?.Pages.SelectMany(static page => page.Puzzles) ?? [])
        {
            // Drop the loaded model, so that the puzzle is read again when needed.
            if (GetPuzzle(puzzle.Type, puzzle.ID) is not { } model)
                continue;
            if (model.NeedsSaving)
                SavePuzzle(puzzle.Type, puzzle.ID);
            loaded.Remove((Kinds.CountsAs(puzzle.Type), puzzle.ID));
        }
    }

    /// <summary>Reloads the settings after a merge, and announces the change.</summary>
    public void TakeInSettings()
    {
        reloadConfig();
        SettingsCame.Raise();
    }

    private static (int Major, int Minor)? extractVersion(string? version)
    {
        var parts = version?.Split('.') ?? [];
        var minor = 0;
        return parts.Length > 0 && int.TryParse(parts[0], out var major) && (parts.Length == 1 || int.TryParse(parts[1], out minor)) ? (major, minor) : null;
    }

    private static bool IsNewer(PublishedFile file, object? known) =>
        !ContentSchema.TryReadDate(known as string, out var date) || file.PublishedDate > date + SameDate;
}
