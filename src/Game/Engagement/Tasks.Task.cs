namespace Gridwise.Engagement;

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
        public Task_SlotType slotType { get; init; }
        public Task_Type taskType { get; init; }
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

        /// <summary>The player has chosen it.</summary>
        public bool doingIt { get; set; }

        /// <summary>Its puzzle was solved after the player had chosen it.</summary>
        public bool completed { get; private set; }

        /// <summary>It can't be followed any more.</summary>
        public bool nowInvalid { get; private set; }

        /// <summary>The part of the message to read first. Some are one sentence over both lines.</summary>
        public string Heading => taskType == Task_Type.suggestion_LevelUpAchievement ? message : message.Split('\n')[0];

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
        public bool PuzzleCompleted(PuzzleType type, int id, string achievement, bool remote)
        {
            var over = taskType == Task_Type.suggestion_LevelUpAchievement ? puzzleType == type && achievement.Length > 0 : IsFor(type, id);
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
            Counting(total - left + 1, total);
            return message != before;
        }

        private string Describe()
        {
            var (kind, title, page) = (PuzzleDataManager.GetPuzzleName(puzzleType), issue?.GetDisplayTitle(), pageNumber + 1);
            return taskType switch
            {
                Task_Type.suggestion_StartTodaysPage => $"Start today's Daily Page!\nComplete today's {kind} ({puzzleNum} / {totalPuzzles}) ",
                Task_Type.suggestion_ProgressTodaysPage => $"Continue playing the Daily Page\nComplete today's {kind} ({puzzleNum}/{totalPuzzles})",
                Task_Type.suggestion_CompleteTodaysPage => $"Complete today's Daily Page!\nOnly the {kind} is left! ({puzzleNum}/{totalPuzzles})",
                Task_Type.suggestion_ProgressWeeklyPage => $"Revisit a past Daily Page\nThere's a {kind} to complete on this page ({puzzleNum}/{totalPuzzles})",
                Task_Type.suggestion_CompleteWeeklyPage => $"You've almost completed this past Daily Page!\nOnly the {kind} puzzle is left!",
                Task_Type.suggestion_CompleteWeek => $"Complete a whole week: One Puzzle Left!\nOnly one {kind} remains to complete.",
                Task_Type.suggestion_CompleteMonth => $"Complete a whole month: One Puzzle Left!\nComplete the final {kind} to achieve 100%!",
                Task_Type.suggestion_StartSpecialIssue => $"Start playing {title}\nComplete a puzzle on Page {page} of this issue.",
                Task_Type.suggestion_StartSpecialPage => $"{title} - Page {page}\nContinue this issue where you left off.",
                Task_Type.suggestion_ProgressSpecialPage => $"{title} - Page {page}\nComplete puzzle {puzzleNum} of {totalPuzzles}",
                Task_Type.suggestion_CompleteSpecialPage => $"{title} - Page {page}\nComplete the last puzzle to finish this page!",
                Task_Type.suggestion_CompleteSpecialIssue => $"{title}\nComplete the final puzzle in this issue!",
                Task_Type.suggestion_SuggestedNewPuzzle => $"Try something new!\nComplete this {kind} - we've made helpers free to get you started.",
                Task_Type.suggestion_LevelUpAchievement => $"Complete one more {kind} to reach\nthe next rank and claim your bonus!",
                Task_Type.suggestion_UnfinishedPuzzle => $"Continue playing: {kind}\nComplete this puzzle you started previously.",
                Task_Type.suggestion_FavoritePuzzleNew => $"Are you a {kind} fan?\nHere's a new one to complete!",
                Task_Type.suggestion_FavoritePuzzleInProgress => $"Looking for {kind} puzzles?\nHere's one you've already made a start on.",
                _ => "",
            };
        }
    }
}
