using System.Globalization;

namespace Gridwise.AppFrame;

/// <summary>Runs commands from notices, gifts, adverts and the game's links. A command has a key, made of a verb and an object, and a value.
/// Several values are separated by commas.</summary>
public static class Actions
{
    private const string EventCommand = "open.event";
    private const string ReminderCommand = "lnid";

    private static readonly Dictionary<string, Command> Commands = new()
    {
        ["compute"] = new(static value => value == "stats", Compute),
        [ReminderCommand] = new(Reads(Number), static value => Analytics.Record_Notification(Number(value))),
        ["help"] = new(Help.Has, static value => Help.Show(value.Length > 0 ? value : null)),
        ["complete.mi"] = new(Reads(Number), CompleteIssue),
        ["complete.si"] = new(Reads(Number), CompleteIssue),
        ["complete.pz"] = new(IsPuzzle, static value => WithPuzzle(value, CompletePuzzle)),
        ["complete.ds"] = new(Reads(Day), static value => ShowSnippet(value, true)),
        ["complete.ev"] = new(Reads(Number), static value => GameSaveManager.Debug_CompleteEvent(Number(value))),
        ["unlock.pz"] = new(static value => IsPuzzle(PuzzleIn(value)) && Reads(static value => 1 + (int)DifficultyIn(value))(value), Unlock),
        ["reset.pz"] = new(IsPuzzle, static value => WithPuzzle(value, Reset)),
        ["reset.ds"] = new(Reads(Day), static value => ShowSnippet(value, false)),
        ["reset.hidden"] = new(Any, static _ => GameSaveManager.HiddenReset()),
        ["hide.reset"] = new(Any, static _ => GameSaveManager.HiddenReset()),
        ["unhide.reset"] = new(Any, static _ => GameSaveManager.HiddenReset()),
        ["hide.mi"] = new(Reads(Number), static value => GameSaveManager.RecordHiddenIssue(Number(value), true)),
        ["hide.si"] = new(Reads(Number), static value => GameSaveManager.RecordHiddenIssue(Number(value), true)),
        ["unhide.mi"] = new(Reads(Number), static value => GameSaveManager.RecordHiddenIssue(Number(value), false)),
        ["unhide.si"] = new(Reads(Number), static value => GameSaveManager.RecordHiddenIssue(Number(value), false)),
        ["hide.pz"] = new(IsPuzzle, static value => WithPuzzle(value, static (type, id) => GameSaveManager.RecordHiddenPuzzle(type, id, true))),
        ["unhide.pz"] = new(IsPuzzle, static value => WithPuzzle(value, static (type, id) => GameSaveManager.RecordHiddenPuzzle(type, id, false))),
        ["hide.ds"] = new(Reads(Day), static value => GameSaveManager.RecordHiddenSnippet(Day(value), true)),
        ["unhide.ds"] = new(Reads(Day), static value => GameSaveManager.RecordHiddenSnippet(Day(value), false)),
        ["hide.ad"] = new(static value => FlagOf(value) is not null, static value => HideAdverts(value, true)),
        ["unhide.ad"] = new(static value => FlagOf(value) is not null, static value => HideAdverts(value, false)),
        ["hide.no"] = new(Reads(Number), static value => ScreenTransitions.instance?.notices?.RemoveNotice(Number(value))),
        ["gift.card"] = new(
            static value => Gifts.IsCard(value.ToUpperInvariant()),
            static value =>
                Gifts.Pay(
                    null,
                    [
                        ["gift.card", value],
                    ]
                )
        ),
        ["gift.currency"] = new(
            static value => BonusCard.Read(value.ToUpperInvariant()) is { } card && card.Coins + card.Tokens > 0,
            static value =>
                Gifts.Pay(
                    null,
                    [
                        ["gift.currency", value],
                    ]
                )
        ),
        ["play.pz"] = new(
            static value =>
                value.ToLowerInvariant().Split('.') is [var code, var which, .. { Length: < 2 }] && IsPuzzle($"{code}.{(which == "any" ? "1" : which)}"),
            Play
        ),
        ["open.hub"] = new(static value => PanelOf(value) is not null, OpenHub),
        [EventCommand] = new(Reads(Number), OpenEvent),
        ["open.gift"] = new(Reads(Number), static value => Gifts.Redeem(Number(value))),
        ["open.news"] = new(Any, static _ => PopupController.Instance?.ShowNewVersion()),
        ["open.signin"] = new(Any, ShowAccount),
        ["open.cloud"] = new(Any, ShowAccount),
        ["open.device"] = new(static value => value == "settings", OpenSettings),
        ["open.appstore"] = new(static value => value.Length > 0, OpenStore),
        ["open.webpage"] = new(static value => WebBrowser.FindPage(value) is not null, static value => ScreenTransitions.ShowWebPage(value)),
    };

    private static PuzzleDataManager? Content => PuzzleDataManager.instance;

    private static DailyPageScreen? Page => ScreenTransitions.instance?.screen_dailyPage;

    /// <summary>Commands that only open something, and never give or change anything. Only these are allowed in adverts.</summary>
    private static readonly HashSet<string> Ways = ["open.hub", EventCommand, "open.news", "open.webpage", "play.pz"];

    /// <summary>Parses a button's commands, such as "[play.pz:sudo.any]", into keys and values; null if there are none.</summary>
    public static List<string[]>? Read(string action) =>
        FindCommands(action) is { } commands ? [.. commands.Select(static command => command.Split(':', 2)).Where(static parts => parts.Length == 2)] : null;

    /// <summary>Checks a button's commands, so that the publisher learns of a mistake before players do. Returns an error message, or "".</summary>
    public static string FindFault(string action)
    {
        if (FindCommands(action) is not { } commands)
            return $"\"{action}\" is no command: it has to be in brackets, like [open.hub:specials].";
        foreach (var command in commands)
        {
            if (command.Split(':', 2) is not [var key, var value])
                return $"The command \"{command}\" needs a colon.";
            if (Find(key) is not { } known)
                return $"There is no command \"{key}\".";
            if (!known.Fits(value))
                return $"The command \"{key}\" has no use for \"{value}\".";
        }
        return "";
    }

    /// <summary>The events that a button's commands open.</summary>
    internal static IEnumerable<int> EventsIn(string? action) =>
        from command in Read(action ?? "") ?? []
        where command[0].Equals(EventCommand, StringComparison.OrdinalIgnoreCase) && Reads(Number)(command[1])
        select Number(command[1]);

    public static bool OnlyLeads(string[] command) => Ways.Contains(command[0].ToLowerInvariant());

    /// <summary>Runs a command. The key "data" stands for several: "key:value;key:value".
    /// Values that make no sense are left out. Only a command without a colon ends the rest, and so does a reminder without its number.</summary>
    public static void Process(string key, string value)
    {
        try
        {
            if (Split(key)[0] != "data")
                Run(key, value);
            else
                foreach (var item in value.Split(';'))
                    Run(item.Split(':')[0], item.Split(':')[1]);
        }
        catch (Exception exception) when (MakesNoSense(exception))
        {
            Refuse(key, exception);
        }
        // What was completed for the player has brought points, and can no longer win a piece.
        PuzzleDataManager.instance?.BookCompletePages();
        PuzzleEvents.PuzzlesGone();
        GameSaveManager.Stats.ComputeXP();
        ScreenTransitions.instance?.screen_HUB?.RemotelyUpdated();
        DailyPageScreen.ActivePageView?.UpdatePrices();
    }

    private static void Run(string key, string value)
    {
        if (Find(key) is not { } command)
            World.Current.Log.WarnOnce($"There is no command {key}.");
        else
            foreach (var item in value.Contains(',') ? value.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries) : [value])
                try
                {
                    command.Do(item);
                }
                catch (Exception exception) when (MakesNoSense(exception) && Split(key)[0] != ReminderCommand)
                {
                    Refuse(key, exception);
                }
    }

    private static bool MakesNoSense(Exception exception) => exception is FormatException or OverflowException or IndexOutOfRangeException or ArgumentException;

    private static void Refuse(string key, Exception exception) => World.Current.Log.Warn($"The command {key} makes no sense. {exception.Message}");

    /// <summary>The commands between the brackets; null if there are no brackets. The address of a web page can contain some, too.</summary>
    private static string[]? FindCommands(string action)
    {
        var (first, last) = (action.IndexOf('[', StringComparison.Ordinal), action.LastIndexOf(']'));
        return first < 0 || last < first ? null : action[(first + 1)..last].Split(',');
    }

    private static Command? Find(string key)
    {
        var parts = Split(key);
        return Commands.GetValueOrDefault(parts[0]) ?? (parts.Length < 2 ? null : Commands.GetValueOrDefault($"{parts[0]}.{parts[1]}"));
    }

    private static string[] Split(string key) => key.ToLowerInvariant().Split('.');

    private static int Number(string text) => int.Parse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture);

    /// <summary>Converts a date such as "14.10.2026" to a date code.</summary>
    private static int Day(string value) =>
        value.Split('.') is [var day, var month, var year]
            ? Statistics.GetCompressedDate(new DateTime(Number(year), Number(month), Number(day)))
            : throw new FormatException($"\"{value}\" is no day.");

    private static bool Any(string value) => true;

    private static Func<string, bool> Reads(Func<string, int> read) =>
        value =>
        {
            try
            {
                return read(value) > 0;
            }
            catch (Exception exception) when (exception is FormatException or OverflowException or ArgumentException)
            {
                return false;
            }
        };

    private static bool IsPuzzle(string value) =>
        Reads(static value =>
        {
            var found = 0;
            WithPuzzle(value, (_, id) => found = id);
            return found;
        })(value);

    /// <summary>Parses a puzzle such as "sudo.1234": the code of its kind, and its id.</summary>
    private static void WithPuzzle(string value, Action<PuzzleType, int> command)
    {
        if (
            value.Split('.') is [var code, var id]
            && PuzzleDataManager.GetPuzzleType(code, out _) is >= PuzzleType.Codeword and var type
            && Number(id) is > 0 and var puzzle
        )
            command(type, puzzle);
    }

    private static void Compute(string value)
    {
        if (value != "stats")
            return;
        Content?.RecomputeAllPuzzleStats();
        GameSaveManager.instance?.ForceSave();
    }

    private static void CompleteIssue(string value)
    {
        if (Content is not { } content || content.GetIssueUsingDBID(Number(value)) is not { } issue)
            return;
        foreach (var page in issue.Pages)
        {
            var open = page.Puzzles.FindAll(puzzle => puzzle.Type >= PuzzleType.Codeword && !content.IsPuzzleCompleted(puzzle.Type, puzzle.ID, out _));
            foreach (var puzzle in open)
                CompletePuzzle(puzzle.Type, puzzle.ID);
            if (open.Count > 0)
                GameSaveManager.Stats.completedPage(page.dbID, page.Date, page.PageNumber, out _, out _, false);
        }
    }

    private static void CompletePuzzle(PuzzleType type, int id)
    {
        if (Content?.IsPuzzleCompleted(type, id, out _) != false)
            return;
        GameSaveManager.Stats.completedPuzzle_Remote(type, id);
        Content.ForceCompleted(type, id, true);
        DailyPageScreen.ActivePageView?.RemoteUpdatePuzzle(type, id);
    }

    private static void Unlock(string value)
    {
        var difficulty = DifficultyIn(value);
        WithPuzzle(PuzzleIn(value), (type, id) =>
        {
            if (Content?.IsPuzzleUnlocked(type, id, out _, out _) == false)
                Content.SavePuzzleUnlocked(type, id, difficulty);
        });
    }

    /// <summary>The puzzle in a value such as "sudo.1234.1", without the difficulty.</summary>
    private static string PuzzleIn(string value) => string.Join('.', value.Split('.').Take(2));

    private static PuzzleDifficulty DifficultyIn(string value) =>
        value.Split('.') switch
        {
            [_, _] => PuzzleDifficulty.NotSpecified,
            [_, _, var number] when Number(number) is >= 0 and <= (int)PuzzleDifficulty.Hard and var difficulty => (PuzzleDifficulty)difficulty,
            _ => throw new FormatException($"\"{value}\" has no difficulty from 1 to 3."),
        };

    private static void Reset(PuzzleType type, int id)
    {
        if (Content?.IsPuzzleUnlocked(type, id, out _, out _) != true)
            return;
        Content.ForceUncompleted(type, id);
        DailyPageScreen.ActivePageView?.RemoteUpdatePuzzle(type, id);
    }

    private static void ShowSnippet(string value, bool solved)
    {
        var day = Day(value);
        if (solved)
            GameSaveManager.ShownSnippet(day);
        else
            GameSaveManager.UnshownSnippet(day);
        Page?.RevealSnippet(solved, day);
    }

    private static void HideAdverts(string value, bool hide)
    {
        if (FlagOf(value) is not { } flag)
            return;
        if (hide)
            GameSaveManager.instance?.ShownMessage(flag);
        else
            GameSaveManager.instance?.RemoveShownMessage(flag);
    }

    private static string? FlagOf(string adverts) =>
        adverts switch
        {
            "banners" => "BANNERS_PERMANENTLY_OFF",
            "interstitials" => "INTERSTITIALS_PERMANENTLY_OFF",
            _ => null,
        };

    /// <summary>Opens a puzzle such as "sudo.1234", or the nearest unfinished one with "sudo.any";
    /// ".s", ".r" or ".l" after that limits it to small, regular or large ones.</summary>
    private static void Play(string value)
    {
        var parts = value.ToLowerInvariant().Split('.');
        var type = PuzzleDataManager.GetPuzzleType(parts[0], out _);
        if (parts.Length is < 2 or > 3 || type < PuzzleType.Codeword)
            return;
        if (parts[1] != "any")
            GameState.instance?.PlayPuzzle(type, Number(parts[1]));
        else
            GameState.instance?.PlayPuzzle(
                type,
                -1,
                parts.Length < 3
                    ? -1
                    : parts[2] switch
                    {
                        "s" => 0,
                        "r" or "m" => 1,
                        _ => 2,
                    }
            );
    }

    private static void OpenHub(string value)
    {
        if (PanelOf(value) is { } panel)
            GameState.instance?.GotoHUB(panel);
    }

    private static HUBMode? PanelOf(string name) =>
        name switch
        {
            "summary" => HUBMode.Summary,
            "suggestions" => HUBMode.Challenges,
            "calendar" => HUBMode.Calendar,
            "specials" => HUBMode.Specials,
            _ => null,
        };

    /// <summary>Does nothing without a server, as nobody can sign in then.</summary>
    private static void ShowAccount(string mode)
    {
        if (Firebase_App.Available)
            ScreenTransitions.instance?.SigninManager?.Show(mode);
    }

    private static void OpenSettings(string value)
    {
        if (value == "settings")
            ScreenTransitions.instance?.settingsPanel?.Show();
    }

    /// <summary>Opens a program's page in the publisher's store. Does nothing if there is no store.</summary>
    private static void OpenStore(string package)
    {
        if (Settings.StoreAddress.Value is { Length: > 0 } store)
            ScreenTransitions.ShowWebPage($"{store}?id={Uri.EscapeDataString(package)}");
    }

    private static void OpenEvent(string value)
    {
        if (Number(value) is > 0 and var id)
            GameState.instance?.GotoEVENT(id);
    }

    /// <param name="Fits">Whether a value is valid for the command.</param>
    private sealed record Command(Func<string, bool> Fits, Action<string> Do);
}
