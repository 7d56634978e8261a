using System.Globalization;

namespace Gridwise.AppFrame;

/// <summary>Commands from outside the running screens: a notice's button, a gift, an address of the game. Each is a key made of a verb and an object, and a value; in lists a value's items are parted by ",".</summary>
public static class Actions
{
    private static readonly Dictionary<string, Action<string>> Commands = new()
    {
        ["compute"] = Compute,
        ["lnid"] = static value => Analytics.Record_Notification(Number(value)),
        ["help"] = static value => Help.Show(value.Length > 0 ? value : null),
        ["complete.mi"] = CompleteIssue,
        ["complete.si"] = CompleteIssue,
        ["complete.pz"] = static value => WithPuzzle(value, CompletePuzzle),
        ["complete.ds"] = static value => ShowSnippet(value, true),
        ["complete.ev"] = static value => GameSaveManager.Debug_CompleteEvent(Number(value)),
        ["unlock.pz"] = Unlock,
        ["reset.pz"] = static value => WithPuzzle(value, Reset),
        ["reset.ds"] = static value => ShowSnippet(value, false),
        ["reset.hidden"] = static _ => GameSaveManager.HiddenReset(),
        ["hide.reset"] = static _ => GameSaveManager.HiddenReset(),
        ["unhide.reset"] = static _ => GameSaveManager.HiddenReset(),
        ["hide.mi"] = static value => GameSaveManager.RecordHiddenIssue(Number(value), true),
        ["hide.si"] = static value => GameSaveManager.RecordHiddenIssue(Number(value), true),
        ["unhide.mi"] = static value => GameSaveManager.RecordHiddenIssue(Number(value), false),
        ["unhide.si"] = static value => GameSaveManager.RecordHiddenIssue(Number(value), false),
        ["hide.pz"] = static value => WithPuzzle(value, static (type, id) => GameSaveManager.RecordHiddenPuzzle(type, id, true)),
        ["unhide.pz"] = static value => WithPuzzle(value, static (type, id) => GameSaveManager.RecordHiddenPuzzle(type, id, false)),
        ["hide.ds"] = static value => GameSaveManager.RecordHiddenSnippet(Day(value), true),
        ["unhide.ds"] = static value => GameSaveManager.RecordHiddenSnippet(Day(value), false),
        ["hide.ad"] = static value => HideAdverts(value, true),
        ["unhide.ad"] = static value => HideAdverts(value, false),
        ["hide.no"] = static value => ScreenTransitions.instance?.notices?.RemoveNotice(Number(value)),
        ["gift.card"] = static value => Gifts.Pay(null, [["gift.card", value]]),
        ["gift.currency"] = static value => Gifts.Pay(null, [["gift.currency", value]]),
        ["play.pz"] = Play,
        ["open.hub"] = OpenHub,
        ["open.event"] = OpenEvent,
        ["open.gift"] = static value => Gifts.Redeem(Number(value)),
        ["open.news"] = static _ => PopupController.Instance?.ShowNewVersion(),
        ["open.signin"] = ShowAccount,
        ["open.cloud"] = ShowAccount,
        ["open.device"] = OpenSettings,
        ["open.appstore"] = OpenStore,
        ["open.webpage"] = static value => ScreenTransitions.ShowWebPage(value),
    };

    private static PuzzleDataManager? Content => PuzzleDataManager.instance;

    private static DailyPageScreen? Page => ScreenTransitions.instance?.screen_dailyPage;

    /// <summary>Only lead somewhere, and neither give nor change anything: an advert may hold these.</summary>
    private static readonly HashSet<string> Ways = ["open.hub", "open.event", "open.news", "open.webpage", "play.pz"];

    /// <summary>The commands of a button, such as "[play.pz:sudo.any]", each a key and a value; null when there are none.</summary>
    public static List<string[]>? Read(string action)
    {
        var (first, last) = (action.IndexOf('[', StringComparison.Ordinal), action.IndexOf(']', StringComparison.Ordinal));
        return first < 0 || last < first ? null : [.. action[(first + 1)..last].Split(',').Select(static command => command.Split(':', 2)).Where(static parts => parts.Length == 2)];
    }

    public static bool OnlyLeads(string[] command) => Ways.Contains(command[0].ToLowerInvariant());

    /// <summary>Runs a command, or under the key "data" several of them: "key:value;key:value". One that makes no sense ends the rest.</summary>
    public static void Process(string key, string value)
    {
        try
        {
            if (Split(key)[0] != "data") Run(key, value);
            else foreach (var item in value.Split(';')) Run(item.Split(':')[0], item.Split(':')[1]);
        }
        catch (Exception exception) when (exception is FormatException or OverflowException or IndexOutOfRangeException or ArgumentException)
        {
            World.Current.Log.Warn($"The command {key} makes no sense. {exception.Message}");
        }
        ScreenTransitions.instance?.screen_HUB?.RemotelyUpdated();
        DailyPageScreen.ActivePageView?.UpdatePrices();
    }

    private static void Run(string key, string value)
    {
        var parts = Split(key);
        if (!Commands.TryGetValue(parts[0], out var command) && (parts.Length < 2 || !Commands.TryGetValue($"{parts[0]}.{parts[1]}", out command)))
        {
            World.Current.Log.WarnOnce($"There is no command {key}.");
            return;
        }
        if (!value.Contains(',')) command(value);
        else foreach (var item in value.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)) command(item);
    }

    private static string[] Split(string key) => key.ToLowerInvariant().Split('.');

    private static int Number(string text) => int.Parse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture);

    /// <summary>A day such as "14.10.2026", as the save knows it.</summary>
    private static int Day(string value) => value.Split('.') is [var day, var month, var year]
        ? Statistics.GetCompressedDate(new DateTime(Number(year), Number(month), Number(day)))
        : throw new FormatException($"\"{value}\" is no day.");

    /// <summary>A puzzle such as "sudo.1234": the code of its kind, and its id.</summary>
    private static void WithPuzzle(string value, Action<PuzzleType, int> command)
    {
        if (value.Split('.') is [var code, var id] && PuzzleDataManager.GetPuzzleType(code, out _) is >= PuzzleType.Codeword and var type && Number(id) is > 0 and var puzzle) command(type, puzzle);
    }

    private static void Compute(string value)
    {
        if (value != "stats") return;
        Content?.RecomputeAllPuzzleStats();
        GameSaveManager.instance?.ForceSave();
    }

    private static void CompleteIssue(string value)
    {
        if (Content is not { } content || content.GetIssueUsingDBID(Number(value)) is not { } issue) return;
        foreach (var page in issue.Pages)
        {
            var open = page.Puzzles.FindAll(puzzle => puzzle.Type >= PuzzleType.Codeword && !content.IsPuzzleCompleted(puzzle.Type, puzzle.ID, out _));
            foreach (var puzzle in open) CompletePuzzle(puzzle.Type, puzzle.ID);
            if (open.Count > 0) GameSaveManager.Stats.completedPage(page.dbID, page.Date, page.PageNumber, out _, out _, false);
        }
    }

    private static void CompletePuzzle(PuzzleType type, int id)
    {
        if (Content?.IsPuzzleCompleted(type, id, out _) != false) return;
        GameSaveManager.Stats.completedPuzzle_Remote(type, id);
        Content.ForceCompleted(type, id, true);
        DailyPageScreen.ActivePageView?.RemoteUpdatePuzzle(type, id);
    }

    private static void Unlock(string value)
    {
        var parts = value.Split('.');
        var difficulty = parts.Length > 2 ? (PuzzleDifficulty)Number(parts[2]) : PuzzleDifficulty.NotSpecified;
        WithPuzzle(string.Join('.', parts.Take(2)), (type, id) =>
        {
            if (Content?.IsPuzzleUnlocked(type, id, out _, out _) == false) Content.SavePuzzleUnlocked(type, id, difficulty);
        });
    }

    private static void Reset(PuzzleType type, int id)
    {
        if (Content?.IsPuzzleUnlocked(type, id, out _, out _) != true) return;
        Content.ForceUncompleted(type, id);
        DailyPageScreen.ActivePageView?.RemoteUpdatePuzzle(type, id);
    }

    private static void ShowSnippet(string value, bool solved)
    {
        var day = Day(value);
        if (solved) GameSaveManager.ShownSnippet(day);
        else GameSaveManager.UnshownSnippet(day);
        Page?.RevealSnippet(solved, day);
    }

    private static void HideAdverts(string value, bool hide)
    {
        var flag = value switch { "banners" => "BANNERS_PERMANENTLY_OFF", "interstitials" => "INTERSTITIALS_PERMANENTLY_OFF", _ => null };
        if (flag is null) return;
        if (hide) GameSaveManager.instance?.ShownMessage(flag);
        else GameSaveManager.instance?.RemoveShownMessage(flag);
    }

    /// <summary>"sudo.1234", or the nearest unfinished one: "sudo.any", and small, regular or large with ".s", ".r" or ".l".</summary>
    private static void Play(string value)
    {
        var parts = value.ToLowerInvariant().Split('.');
        var type = PuzzleDataManager.GetPuzzleType(parts[0], out _);
        if (parts.Length is < 2 or > 3 || type < PuzzleType.Codeword) return;
        if (parts[1] != "any") GameState.instance?.PlayPuzzle(type, Number(parts[1]));
        else GameState.instance?.PlayPuzzle(type, -1, parts.Length < 3 ? -1 : parts[2] switch { "s" => 0, "r" or "m" => 1, _ => 2 });
    }

    private static void OpenHub(string value)
    {
        HUBMode? mode = value switch { "summary" => HUBMode.Summary, "suggestions" => HUBMode.Challenges, "calendar" => HUBMode.Calendar, "specials" => HUBMode.Specials, _ => null };
        if (mode is { } panel) GameState.instance?.GotoHUB(panel);
    }

    /// <summary>Without a server nobody can sign in.</summary>
    private static void ShowAccount(string mode)
    {
        if (Firebase_App.Available) ScreenTransitions.instance?.SigninManager?.Show(mode);
    }

    private static void OpenSettings(string value)
    {
        if (value == "settings") ScreenTransitions.instance?.settingsPanel?.Show();
    }

    /// <summary>A program's page in the publisher's store. Without one there is nothing to open.</summary>
    private static void OpenStore(string package)
    {
        if (Settings.StoreAddress.Value is { Length: > 0 } store) ScreenTransitions.ShowWebPage($"{store}?id={Uri.EscapeDataString(package)}");
    }

    private static void OpenEvent(string value)
    {
        if (Number(value) is > 0 and var id) GameState.instance?.GotoEVENT(id);
    }
}
