using System.Globalization;
using Gridwise.Press;
using ImGuiNET;

namespace Gridwise.Player.Content;

/// <summary>Simple queries on the catalogue and the content's settings.</summary>
public sealed partial class PuzzleDataManager
{
    public int GetIssueCount() => Issues.Count;

    public Issue? GetIssue(int index) => index >= 0 && index < Issues.Count ? Issues[index] : null;

    public Issue? GetIssueUsingDBID(int issue_dbID) => Issues.Find(issue => issue.dbID == issue_dbID);

    /// <summary>Whether the issue is a monthly one. If it isn't in the content, such as on a new computer, its number tells.</summary>
    public bool IsIssueMonthly(int issue_dbID) => GetIssueUsingDBID(issue_dbID)?.HasDate ?? IssueNumber.IsMonth(issue_dbID);

    public Issue? GetIssueContainingDate(DateTime date) => Issues.Find(issue => issue.ContainsDate(date));

    public Issue? GetIssueContainingPageID(int page_dbID) => Issues.Find(issue => issue.ContainsPageID(page_dbID));

    public void RemoveIssue(Issue issue) => Issues.Remove(issue);

    /// <summary>Whether today's page has a puzzle of this kind.</summary>
    public bool IsPuzzleTypeAvailableToday(PuzzleType type) => TodaysPage?.ContainsPuzzleType(type) == true;

    public int ComputePuzzlesCompletedOnTodaysPage() => TodaysPage?.Awarded ?? 0;

    /// <summary>The date code of the monthly page that has this puzzle; -1 if none has.</summary>
    public int findPuzzlesDailyDate(PuzzleType type, int puzzleID)
    {
        foreach (var issue in Issues)
            if (issue.HasDate && issue.FindPuzzle(type, puzzleID, out var page))
                return issue.Pages[page].Date;
        return -1;
    }

    /// <summary>The page dates of all puzzles that the player has begun or solved, without those in special issues.</summary>
    public List<int> GetAllSaveDates() =>
        [
            .. ReleasedPuzzleTypes
                .SelectMany(type => Saves.RetreiveSavePuzzleIDs(type).Select(id => findPuzzlesDailyDate(type, id)))
                .Where(static date => date != -1),
        ];

    /// <summary>Finds the first issue that has the puzzle; null and page -1 if there is none.</summary>
    public Issue? FindIssue(PuzzleType puzzleType, int puzzleID, out int pageNumber)
    {
        foreach (var issue in Issues)
            if (issue.FindPuzzle(puzzleType, puzzleID, out pageNumber))
                return issue;
        pageNumber = -1;
        return null;
    }

    /// <summary>The puzzle's exact type, as on its page. Saves only know the type that it counts as.</summary>
    public PuzzleType FindPrintedType(PuzzleType countsAs, int puzzleID)
    {
        var types = Kinds.All.Where(kind => kind.CountsAs == countsAs).Select(static kind => kind.Type).ToArray();
        return types.Length == 1 ? countsAs : types.FirstOrDefault(type => FindIssue(type, puzzleID, out _) is not null, countsAs);
    }

    /// <summary>A special issue's progress in percent: -1 if untouched, 0 if begun, at least 1 once a puzzle is solved.</summary>
    public float ComputeSpecialIssuePercentageComplete(Issue? issue)
    {
        if (issue is null || issue.HasDate)
            return -1;
        if (issue.Pages.Count == 0)
            return 0;
        var total = 0f;
        int inProgress = 0;
        int solved = 0;
        foreach (var page in issue.Pages)
        {
            int slots = 0;
            int awarded = 0;
            foreach (var puzzle in page.Puzzles)
            {
                if (puzzle.Type < PuzzleType.Codeword)
                    continue;
                slots++;
                if (IsPuzzleAwarded(puzzle.Type, puzzle.ID, out var begun))
                    awarded++;
                else if (begun)
                    inProgress++;
            }
            solved += awarded;
            if (slots > 0)
                total += (float)awarded / slots;
        }
        var percent = total / issue.Pages.Count * 100;
        return percent >= 1 ? percent
            : solved > 0 ? 1
            : inProgress > 0 ? 0
            : -1;
    }

    private PageDefinition? TodaysPage
    {
        get
        {
            var now = GameSaveManager.TimeNow();
            return GetIssueContainingDate(now) is { } issue ? issue.GetPage(issue.FindPage(now)) : null;
        }
    }

    public int GetAmountPuzzlesInProgress(PuzzleType puzzleType, bool ignoreAwarded, int ignorePuzzleID)
    {
        if (UnreleasedPuzzleTypes.Contains(puzzleType))
            return 0;
        var begun = Saves.FindPuzzlesInProgress(puzzleType, ignoreAwarded);
        return ignorePuzzleID != -1 && begun.Contains(ignorePuzzleID) ? begun.Count - 1 : begun.Count;
    }

    /// <summary>The price of a helper now. It is free for players who are new to this kind of puzzle.</summary>
    public int GetHelperCost(PuzzleType type, PuzzleType priceKind, int puzzleID, string name)
    {
        var cost = Prices.Help(priceKind, name);
        GameSaveManager.rewards.AdjustHelperCost(ref cost);
        return IsNewTo(type, puzzleID) ? 0 : cost;
    }

    public string GetHelperCostText(PuzzleType type, PuzzleType priceKind, int puzzleID, string name)
    {
        var cost = GetHelperCost(type, priceKind, puzzleID, name);
        if (GameSaveManager.rewards.IsHelperRewardActive())
        {
            var minutes = GameSaveManager.rewards.GetTimeRemainingHelperReward();
            if (minutes <= 0.5f && !GameSaveManager.rewards.everyOther)
                return string.Create(CultureInfo.InvariantCulture, $"{(int)(minutes * 60)}s");
            if (cost == 0)
                return StringTable.Get("button_free");
        }
        return IsNewTo(type, puzzleID) ? StringTable.Get("button_free") : string.Create(CultureInfo.InvariantCulture, $"-{cost}");
    }

    public int GetConfigInt(PuzzleType type, string key) => config_int[(int)type]?.GetValueOrDefault(key) ?? 0;

    public int GetConfigInt(string key) => GetConfigInt(PuzzleType.Undefined, key);

    public float GetConfigFloat(PuzzleType type, string key) => config_float[(int)type]?.GetValueOrDefault(key) ?? 0;

    public float GetConfigFloat(string key) => GetConfigFloat(PuzzleType.Undefined, key);

    /// <summary>Null if the key is missing; empty if the kind has no texts at all.</summary>
    public string? GetConfigString(PuzzleType type, string key) => config_string[(int)type] is { } texts ? texts.GetValueOrDefault(key) : "";

    /// <summary>All texts whose key starts with this prefix.</summary>
    public IEnumerable<string> GetConfigStrings(string beginning) =>
        config_string[(int)PuzzleType.Undefined]?.Where(entry => entry.Key.StartsWith(beginning, StringComparison.Ordinal)).Select(static entry => entry.Value)
        ?? [];

    public string? GetConfigString(string key) => GetConfigString(PuzzleType.Undefined, key);

    /// <summary>Whether this is the player's first puzzle of a kind, in which helpers are free.</summary>
    public bool IsNewTo(PuzzleType type, int puzzleID) =>
        GameSaveManager.Stats.GetPuzzleCount(type) <= 0 && GetAmountPuzzlesInProgress(type, false, puzzleID) <= 1;

    private string counted = "";

    private void DrawDeveloperPage()
    {
        CP.Text($"{GetIssueCount()} issues");
        CP.Text($"Today: {string.Join(", ", ReleasedPuzzleTypes.Where(IsPuzzleTypeAvailableToday))}; {ComputePuzzlesCompletedOnTodaysPage()} solved");
        if (ImGui.Button("Count what was begun or solved"))
            counted = string.Join(
                '\n',
                GetAllSaveDates().CountBy(static date => date).Select(static day => $"Page {day.Key}: {day.Value}").DefaultIfEmpty("Nothing on the dated pages")
            );
        CP.Text(counted);
        if (ImGui.Button("Unlock all special issues"))
            ManageIssues.instance?.hubSpecials?.debug_UnlockAllIssues();
    }
}
