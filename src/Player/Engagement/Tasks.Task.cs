namespace Gridwise.Player.Engagement;

public sealed partial class Tasks
{
    /// <summary>Why a puzzle is suggested.</summary>
    public enum Task_Type
    {
        None = 0,
        suggestion_StartTodaysPage = 51,
        suggestion_ProgressTodaysPage = 52,
        suggestion_CompleteTodaysPage = 53,
        suggestion_ProgressWeeklyPage = 54,
        suggestion_CompleteWeeklyPage = 55,
        suggestion_CompleteWeek = 56,
        suggestion_CompleteMonth = 57,
        suggestion_StartSpecialIssue = 58,
        suggestion_StartSpecialPage = 59,
        suggestion_ProgressSpecialPage = 60,
        suggestion_CompleteSpecialPage = 61,
        suggestion_CompleteSpecialIssue = 62,
        suggestion_SuggestedNewPuzzle = 65,
        suggestion_LevelUpAchievement = 66,
        suggestion_UnfinishedPuzzle = 67,
        suggestion_FavoritePuzzleNew = 68,
        suggestion_FavoritePuzzleInProgress = 69,
    }

    /// <summary>Suggestions with a higher priority are shown first.</summary>
    public enum Priority
    {
        Unused = -1,
        VeryLow = 0,
        Low = 1,
        Medium = 2,
        High = 3,
    }

    /// <summary>A suggestion: a puzzle, and the reason to play it.</summary>
    public sealed class Task
    {
        public string GetDebugDescription() =>
            string.Create(
                System.Globalization.CultureInfo.InvariantCulture,
                $"type={taskType}, puzzle={PuzzleDataManager.GetPuzzleName(puzzleType)}, id={puzzleID}"
            );

        public Task_SlotType slotType { get; init; }
        public Task_Type taskType { get; internal set; }
        public Priority priority { get; init; }
        public PuzzleType puzzleType { get; init; }

        /// <summary>0 for any puzzle of this type.</summary>
        public int puzzleID { get; init; }

        public Issue? issue { get; init; }

        /// <summary>The page's index in the issue.</summary>
        public int pageNumber { get; init; }

        /// <summary>The number of solved puzzles on the page once this one is solved, for the text.</summary>
        public int puzzleNum { get; private set; }

        public int totalPuzzles { get; private set; }

        /// <summary>The suggestion's text. The first line is its heading.</summary>
        public string message { get; set; } = "";

        /// <summary>Whether the player has left the puzzle unfinished, and is still on its page.</summary>
        internal bool JustPutAside { get; set; }

        /// <summary>Whether the player has opened the suggested puzzle.</summary>
        public bool doingIt { get; set; }

        /// <summary>Whether the player has opened and solved the suggested puzzle.</summary>
        public bool completed { get; private set; }

        /// <summary>Whether the suggestion is obsolete, for example because its puzzle was solved on another computer.</summary>
        public bool nowInvalid { get; private set; }

        /// <summary>The heading. For achievements, both lines are a single sentence.</summary>
        public string Heading => taskType == Task_Type.suggestion_LevelUpAchievement ? message.Replace('\n', ' ') : message.Split('\n')[0];

        public string Detail => message[Heading.Length..].Trim();

        /// <summary>Sets the numbers in the text, and updates it.</summary>
        public Task Counting(int number, int total)
        {
            (puzzleNum, totalPuzzles) = (number, total);
            message = Describe();
            return this;
        }

        public bool IsFor(PuzzleType type, int id) => puzzleType == type && (puzzleID == 0 || puzzleID == id);

        /// <summary>Called when the player has chosen this suggestion.</summary>
        public void DoingIt()
        {
            doingIt = true;
            Analytics.Record_SuggestionStarted((int)slotType);
        }

        public void InvalidateIt() => (doingIt, nowInvalid) = (false, true);

        /// <summary>Called when a puzzle was solved. Returns true if that ends this suggestion, whether or not the player has followed it.</summary>
        public bool PuzzleCompleted(PuzzleType type, int id, AchievementAward? award, bool remote)
        {
            var over = taskType == Task_Type.suggestion_LevelUpAchievement ? puzzleType == type && award is not null : IsFor(type, id);
            if (!over)
                return false;
            if (doingIt && !remote)
                completed = true;
            else
                nowInvalid = true;
            return true;
        }

        /// <summary>Updates the number of puzzles in the text. Returns true if the text has changed.</summary>
        public bool UpdateIfChanged()
        {
            if (
                taskType
                is not (
                    Task_Type.suggestion_StartTodaysPage
                    or Task_Type.suggestion_ProgressTodaysPage
                    or Task_Type.suggestion_CompleteTodaysPage
                    or Task_Type.suggestion_ProgressSpecialPage
                )
            )
                return false;
            if (issue?.GetPage(pageNumber) is not { } page || page.GetUnfinishedPuzzlesCount() is not (> 0 and var left))
                return false;
            var before = message;
            var total = page.GetTotalPuzzles();
            // The player may have solved other puzzles on the page meanwhile.
            if (taskType != Task_Type.suggestion_ProgressSpecialPage)
                taskType =
                    left == 1 ? Task_Type.suggestion_CompleteTodaysPage
                    : left == total && !page.HasBeenStarted() ? Task_Type.suggestion_StartTodaysPage
                    : Task_Type.suggestion_ProgressTodaysPage;
            Counting(total - left + 1, total);
            return message != before;
        }

        private string Describe() =>
            taskType == Task_Type.None
                ? ""
                : StringTable.Get(
                    taskType.ToString(),
                    PuzzleDataManager.GetPuzzleName(puzzleType),
                    issue?.GetDisplayTitle() ?? "",
                    pageNumber + 1,
                    puzzleNum,
                    totalPuzzles,
                    StringTable.Of(puzzleType, "article")
                );
    }
}
