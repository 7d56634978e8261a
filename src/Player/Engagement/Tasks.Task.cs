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

    /// <summary>Higher ones are shown first.</summary>
    public enum Priority
    {
        Unused = -1,
        VeryLow = 0,
        Low = 1,
        Medium = 2,
        High = 3,
    }

    /// <summary>One suggestion: a puzzle, and the reason to play it.</summary>
    public sealed class Task
    {
        public string GetDebugDescription() => string.Create(System.Globalization.CultureInfo.InvariantCulture, $"type={taskType}, puzzle={PuzzleDataManager.GetPuzzleName(puzzleType)}, id={puzzleID}");

        public Task_SlotType slotType { get; init; }
        public Task_Type taskType { get; internal set; }
        public Priority priority { get; init; }
        public PuzzleType puzzleType { get; init; }

        /// <summary>0 stands for any puzzle of the type.</summary>
        public int puzzleID { get; init; }

        public Issue? issue { get; init; }

        /// <summary>The page's place in the issue.</summary>
        public int pageNumber { get; init; }

        /// <summary>Which of the page's puzzles it will be, counted by those that are solved.</summary>
        public int puzzleNum { get; private set; }

        public int totalPuzzles { get; private set; }

        /// <summary>The suggestion in words; the first line is its heading.</summary>
        public string message { get; set; } = "";

        /// <summary>The player has left its puzzle on the page where he still is.</summary>
        internal bool JustPutAside { get; set; }

        /// <summary>The player has chosen it.</summary>
        public bool doingIt { get; set; }

        /// <summary>Its puzzle was solved after the player had chosen it.</summary>
        public bool completed { get; private set; }

        /// <summary>It can't be followed any more.</summary>
        public bool nowInvalid { get; private set; }

        /// <summary>The part of the message to read first. Some are one sentence over both lines.</summary>
        public string Heading => taskType == Task_Type.suggestion_LevelUpAchievement ? message.Replace('\n', ' ') : message.Split('\n')[0];

        public string Detail => message[Heading.Length..].Trim();

        /// <summary>Sets what the words count, and writes them.</summary>
        public Task Counting(int number, int total)
        {
            (puzzleNum, totalPuzzles) = (number, total);
            message = Describe();
            return this;
        }

        public bool IsFor(PuzzleType type, int id) => puzzleType == type && (puzzleID == 0 || puzzleID == id);

        public void DoingIt() => doingIt = true;

        public void InvalidateIt() => (doingIt, nowInvalid) = (false, true);

        /// <summary>A puzzle was solved; true when the task is over by it, followed or not.</summary>
        public bool PuzzleCompleted(PuzzleType type, int id, AchievementAward? award, bool remote)
        {
            var over = taskType == Task_Type.suggestion_LevelUpAchievement ? puzzleType == type && award is not null : IsFor(type, id);
            if (!over) return false;
            if (doingIt && !remote) completed = true;
            else nowInvalid = true;
            return true;
        }

        /// <summary>Counts the page's puzzles again, for the tasks that name their number; true when the words are different.</summary>
        public bool UpdateIfChanged()
        {
            if (taskType is not (Task_Type.suggestion_StartTodaysPage or Task_Type.suggestion_ProgressTodaysPage or Task_Type.suggestion_CompleteTodaysPage or Task_Type.suggestion_ProgressSpecialPage)) return false;
            if (issue?.GetPage(pageNumber) is not { } page || page.GetUnfinishedPuzzlesCount() is not (> 0 and var left)) return false;
            var before = message;
            var total = page.GetTotalPuzzles();
            // Other puzzles of the day may be solved by now, from the page itself.
            if (taskType != Task_Type.suggestion_ProgressSpecialPage)
                taskType = left == 1 ? Task_Type.suggestion_CompleteTodaysPage : left == total && !page.HasBeenStarted() ? Task_Type.suggestion_StartTodaysPage : Task_Type.suggestion_ProgressTodaysPage;
            Counting(total - left + 1, total);
            return message != before;
        }

        private string Describe() => taskType == Task_Type.None ? ""
            : StringTable.Get(taskType.ToString(), PuzzleDataManager.GetPuzzleName(puzzleType), issue?.GetDisplayTitle() ?? "", pageNumber + 1, puzzleNum, totalPuzzles, StringTable.Of(puzzleType, "article"));
    }
}
