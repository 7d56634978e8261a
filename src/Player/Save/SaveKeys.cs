namespace Gridwise.Player.Save;

/// <summary>The keys of the save's parts. Each kind of puzzle has its own (<see cref="CloudPuzzleTable.KeyOf"/>),
/// and so have the records of single features (<see cref="GameSave_Cloud"/>).</summary>
public static class SaveKeys
{
    public const string Version = "qvxl.settings.version";
    public const string LastRun = "qvxl.settings.lastran";
    public const string Installation = "qvxl.installation";

    /// <summary>Coins and tokens, and the ledger of all changes to them. <c>Withdrawn</c> lists ledger entries that no longer count.</summary>
    public const string Balances = "qvxl.settings.values";
    public const string Ledger = "qvxl.transactions";
    public const string LedgerOrigins = "qvxl.transactions.origins";
    public const string Withdrawn = "qvxl.deleted.transactions";

    public const string Boosts = "qvxl.settings.rewards";
    public const string Cards = "qvxl.settings.rewarda";
    public const string Suggestions = "qvxl.settings.tasks";

    public const string Statistics = "qvxl.settings.stat";
    public const string Experience = "qvxl.settings.xp";

    public const string Ink = "qvxl.settings.ink";
    public const string Effects = "qvxl.settings.sfx";
    public const string Music = "qvxl.settings.music";

    /// <summary>The player's answer about targeted adverts.</summary>
    public const string AdsThatSuit = "GameSave.Common.Modules.PrivacyFlow.1";

    /// <summary>Actions that happen only once.</summary>
    public const string Actions = "qvxl.rec.actions";

    public const string HiddenPuzzles = "qvxl.hidden.puzzles";
    public const string HiddenIssues = "qvxl.hidden.issues";
    public const string HiddenSnippets = "qvxl.hidden.snippets";
    public const string HiddenTimes = "qvxl.hidden.times";

    public const string IssuesAccessed = "qvxl.issues.accessed";
    public const string Notices = "qvxl.notices";

    /// <summary>The player's progress in timed events, and the publisher's changes to them.</summary>
    public const string Events = "qvxl.events";
    public const string EventAdjustments = "qvxl.eventsRA";
}
