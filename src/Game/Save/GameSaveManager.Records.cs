/*
 * Keeps what has happened once as plain text keys in one list, and opening times, notices, hidden
 * items and events in sections beside it. A change edits a section in Now and goes through
 * Changed, which sets its Dirty flag; SaveRecords later writes the flagged sections and clears the
 * flags. LoadRecords reads the same formats back: a local load empties memory first, while a
 * shared one merges and flags what it touched, so a local load run second would discard the merge.
 * Entries that don't parse are skipped one by one.
 */
using System.Globalization;
using System.Text.Json;

namespace Gridwise.Save;

/// <summary>Small records: what has happened once, when issues were opened, and notices. Here they are written and read, and with them what is hidden and the events.</summary>
public sealed partial class GameSaveManager
{
    /// <summary>
    /// Writing and reading share this pattern, so times are kept to the whole second and a changed
    /// pattern would make stored times unreadable to Time.
    /// </summary>
    private const string TimePattern = "yyyyMMddHHmmss", SnippetTag = "SNIPPET_";

    public const string OfferTag = "TAPJOY_";

    private static List<string> RecordedActions => Now.RecordedActions.Value;

    public static bool HasShownMessage(string key) => RecordedActions.Contains(key);

    /// <summary>
    /// Keeps the list free of duplicates: a known key returns before Changed and causes no save.
    /// With writeOut false the key waits, flagged, for whichever save comes next.
    /// </summary>
    public void ShownMessage(string key, bool writeOut = true)
    {
        if (HasShownMessage(key)) return;
        RecordedActions.Add(key);
        Changed(Now.RecordedActions, writeOut);
    }

    public void RemoveShownMessage(string key)
    {
        // Remove answers false for a key that isn't there, which spares a needless save.
        if (RecordedActions.Remove(key)) Changed(Now.RecordedActions);
    }

    /// <summary>
    /// Matches the fragment anywhere in a key, not just at its start, so a short fragment can
    /// remove unrelated records.
    /// </summary>
    public void RemoveShownMessagePartial(string partialKey)
    {
        if (RecordedActions.RemoveAll(key => key.Contains(partialKey, StringComparison.Ordinal)) > 0) Changed(Now.RecordedActions);
    }

    public static bool HasShownAnyMessagesWithPartialKey(string partialKey) => RecordedActions.Exists(key => key.Contains(partialKey, StringComparison.Ordinal));

    public static bool HasUsedHSFile(string attachment) => HasShownMessage("HSFILE_" + attachment);

    /// <summary>
    /// Recording needs a live instance and does nothing without one, whereas the matching question
    /// reads Now directly.
    /// </summary>
    public static void UsedHSFile(string attachment) => instance?.ShownMessage("HSFILE_" + attachment);

    public static bool HasShownSnippet(int date) => HasShownMessage(SnippetKey(date));

    public static void ShownSnippet(int date, bool writeOut = true) => instance?.ShownMessage(SnippetKey(date), writeOut);

    public static void UnshownSnippet(int date) => instance?.RemoveShownMessage(SnippetKey(date));

    /// <summary>Whether an offer has come by itself today, on any of the player's computers.</summary>
    public static bool HasShownTajoy() => HasShownMessage(OfferKey);

    public static void ShownTapjoy()
    {
        // The old keys go first because today's key contains OfferTag too and would be removed
        // with them in the other order. Afterwards only today's offer key is left.
        instance?.RemoveShownMessagePartial(OfferTag);
        instance?.ShownMessage(OfferKey);
    }

    /// <summary>Whether the one free start of a kind at this difficulty was used.</summary>
    public static bool HasUsedDifficulty(PuzzleType type, PuzzleDifficulty difficulty) => DifficultyKey(type, difficulty) is { } key && HasShownMessage(key);

    public static void UsedDifficulty(PuzzleType type, PuzzleDifficulty difficulty)
    {
        // Difficulties without a key are not recorded, and HasUsedDifficulty answers false for
        // them.
        if (DifficultyKey(type, difficulty) is { } key) instance?.ShownMessage(key);
    }

    public static bool AllowTokenRewards => true;

    /// <summary>Remembers that the player has opened an issue just now.</summary>
    public void IssueAccessed(int issueID, bool writeOut)
    {
        var now = TimeNow();
        Now.IssuesAccessed.Value[issueID] = now;
        // A loaded issue gets the new time only with writeOut; the record itself changes either
        // way.
        if (writeOut && PuzzleDataManager.instance?.GetIssueUsingDBID(issueID) is { } issue) issue.LastAccessTime = now;
        Changed(Now.IssuesAccessed, writeOut);
    }

    /// <summary>
    /// An issue never opened gives the default DateTime, the earliest there is, so stored times
    /// compare as later in LoadRecords.
    /// </summary>
    public static DateTime GetIssueAccessTime(int issueID) => Now.IssuesAccessed.Value.GetValueOrDefault(issueID);

    public static void SaveNotificationStatus(int code, Notice.Status status)
    {
        Now.Notices.Value[code] = status;
        // A test status is held in memory but doesn't flag the section. If another change gets it
        // written, LoadNotice marks it as deleted on reading.
        if (!status.IsTest) instance?.Changed(Now.Notices);
    }

    public static Notice.Status.State GetNoticeState(int code) => Now.Notices.Value.GetValueOrDefault(code)?.CurrentState ?? Notice.Status.State.Unknown;

    public static List<Notice.Status> GetActiveNotices() => [.. Now.Notices.Value.Values.Where(status => status.ConfigData is not null)];

    public void RemoveNotices(int first, int last)
    {
        // Both ends of the range are included. The codes are copied to a list first, so that
        // removing doesn't disturb the collection being walked.
        foreach (var code in Now.Notices.Value.Keys.Where(code => code >= first && code <= last).ToList()) Now.Notices.Value.Remove(code);
        ScreenTransitions.instance?.notices?.RemoveNotices(first, last);
        Changed(Now.Notices);
    }

    private static void SaveRecords()
    {
        Write(Now.RecordedActions, actions => CloudSaveManager.Set(SaveKeys.Actions, actions.ConvertAll(Encrypt)));
        // Flattens the lists to one text for each puzzle: kind 3 with ids 7 and 9 becomes "3.7"
        // and "3.9".
        Write(Now.HiddenPuzzles, hidden => CloudSaveManager.Set(SaveKeys.HiddenPuzzles,
            hidden.SelectMany(kind => kind.Value.Select(id => $"{(int)kind.Key}.{id}")).ToList()));
        Write(Now.HiddenIssues, hidden => CloudSaveManager.Set(SaveKeys.HiddenIssues, hidden));
        Write(Now.HiddenSnippets, hidden => CloudSaveManager.Set(SaveKeys.HiddenSnippets, hidden));
        Write(Now.IssuesAccessed, times => CloudSaveManager.Set(SaveKeys.IssuesAccessed,
            times.Select(entry => $"{entry.Key};{entry.Value.ToString(TimePattern, DateCI)}").ToList()));
        // The config comes last because it may contain "||" itself; LoadNotice splits into four
        // pieces at most and leaves the rest whole.
        Write(Now.Notices, notices => CloudSaveManager.Set(SaveKeys.Notices, notices.Select(entry =>
            $"{entry.Key}||{(int)entry.Value.CurrentState}||{entry.Value.CreatedTime.ToString(TimePattern, DateCI)}||{entry.Value.GetConfigJson()}").ToList()));
        Write(Now.Events, events => CloudSaveManager.Set(SaveKeys.Events, events.Values.Select(record => Encrypt(JsonSerializer.Serialize(record))).ToList()));
        Write(Now.EventAdjustments, adjustments => CloudSaveManager.Set(SaveKeys.EventAdjustments, adjustments));

        static void Write<T>(DirtySection<T> section, Action<T> write)
        {
            if (!section.Dirty) return;
            write(section.Value);
            // Cleared only after the write has returned. If it throws, this section and those
            // after it keep their flags for the next save.
            section.Dirty = false;
        }
    }

    /// <summary>Reads all small records. This computer's copy replaces what is in memory; another one's news only adds to it.</summary>
    private static bool LoadRecords(bool local)
    {
        if (local) ClearRecords();
        // Counted after the clearing, so a local load returns whether it found anything, and a
        // shared one whether the total grew.
        var before = RecordCount();
        foreach (var stored in Read(Now.RecordedActions, SaveKeys.Actions, CloudSaveManager.GetList_S))
        {
            // Text that decrypts to nothing is dropped, and an action already known is neither
            // added nor announced again.
            if (DecryptOrNothing(stored, SaveKeys.Actions) is not { Length: > 0 } action || HasShownMessage(action)) continue;
            RecordedActions.Add(action);
            if (!local) DoneElsewhere(action);
        }
        // These three must precede the reads below: Read sets Dirty, which would stop ShowAgain
        // from clearing, and a later clearing would throw away what was just read.
        ShowAgain(Now.HiddenPuzzles, SaveKeys.HiddenPuzzles, Now.HiddenPuzzles.Value.Clear);
        ShowAgain(Now.HiddenIssues, SaveKeys.HiddenIssues, Now.HiddenIssues.Value.Clear);
        ShowAgain(Now.HiddenSnippets, SaveKeys.HiddenSnippets, Now.HiddenSnippets.Value.Clear);
        foreach (var entry in Read(Now.HiddenPuzzles, SaveKeys.HiddenPuzzles, CloudSaveManager.GetList_S))
            if (entry.Split('.') is [var type, var id] && Number(type) is { } typeNumber && Number(id) is { } idNumber) RecordHiddenPuzzle((PuzzleType)typeNumber, idNumber, true, true);
        foreach (var id in Read(Now.HiddenIssues, SaveKeys.HiddenIssues, CloudSaveManager.GetList_I)) RecordHiddenIssue(id, true, true);
        foreach (var date in Read(Now.HiddenSnippets, SaveKeys.HiddenSnippets, CloudSaveManager.GetList_I)) RecordHiddenSnippet(date, true, true);
        // The later opening wins for each issue, so an older time from another computer can't push
        // a newer one back.
        foreach (var entry in Read(Now.IssuesAccessed, SaveKeys.IssuesAccessed, CloudSaveManager.GetList_S))
            if (entry.Split(';') is [var id, var time] && Number(id) is { } issue && Time(time) is { } opened && opened > GetIssueAccessTime(issue)) Now.IssuesAccessed.Value[issue] = opened;
        foreach (var entry in Read(Now.Notices, SaveKeys.Notices, CloudSaveManager.GetList_S)) LoadNotice(entry);
        // TryAdd lets an adjustment already held here win over the one read.
        foreach (var (id, adjustment) in Read(Now.EventAdjustments, SaveKeys.EventAdjustments, CloudSaveManager.GetDictionary_IS)) Now.EventAdjustments.Value.TryAdd(id, adjustment);
        foreach (var stored in Read(Now.Events, SaveKeys.Events, CloudSaveManager.GetList_S)) LoadEvent(stored, local);
        return RecordCount() > before;

        // Who has known of all that is hidden here has the say now: what he doesn't hide was brought back there.
        void ShowAgain<T>(DirtySection<T> section, string key, Action clear)
        {
            // Unwritten changes here prevent the clearing, since the other copy can't have known
            // of them; the lists are then simply joined. HasNews is asked before Other is used.
            if (!local && !section.Dirty && CloudSaveManager.HasNews(key) && CloudSaveManager.Other!.Knows(key)) clear();
        }

        // What was united is written again.
        TList Read<TSection, TList>(DirtySection<TSection> section, string key, Func<string, bool, TList> read) where TList : new()
        {
            if (local) return read(key, true);
            // Without news the caller's loop gets an empty list, and the section isn't flagged.
            if (!CloudSaveManager.HasNews(key)) return new TList();
            section.Dirty = true;
            return read(key, false);
        }
    }

    /// <summary>
    /// Empties the collections in place, as a section's Value can't be replaced. The Dirty flags
    /// stay as they are.
    /// </summary>
    private static void ClearRecords()
    {
        RecordedActions.Clear();
        Now.HiddenPuzzles.Value.Clear();
        Now.HiddenIssues.Value.Clear();
        Now.HiddenSnippets.Value.Clear();
        Now.IssuesAccessed.Value.Clear();
        Now.Notices.Value.Clear();
        Now.Events.Value.Clear();
        Now.EventAdjustments.Value.Clear();
        Now.EventNews.Clear();
    }

    /// <summary>The player has done something for the first time on another computer, and it shows here too.</summary>
    private static void DoneElsewhere(string action)
    {
        // Only snippet actions have something to show at once: "SNIPPET_12" loses its tag and
        // reveals 12. Other actions, or a rest that isn't a number, do nothing.
        if (action.StartsWith(SnippetTag, StringComparison.Ordinal) && Number(action[SnippetTag.Length..]) is { } date) ScreenTransitions.instance?.screen_dailyPage?.RevealSnippet(true, date);
    }

    /// <summary>
    /// LoadRecords compares this sum before and after reading. An entry that merely changes in
    /// place, such as a later opening time, doesn't move it.
    /// </summary>
    private static int RecordCount() => RecordedActions.Count + Now.HiddenPuzzles.Value.Count + Now.HiddenIssues.Value.Count + Now.HiddenSnippets.Value.Count
        + Now.IssuesAccessed.Value.Count + Now.Notices.Value.Count + Now.Events.Value.Count;

    private static void LoadNotice(string entry)
    {
        if (entry.Split("||", 4) is not [var code, var state, var created, var config] || Number(code) is not { } id || Number(state) is not { } number || Time(created) is not { } time) return;
        // What was read or deleted anywhere stays so.
        if (number <= (int)GetNoticeState(id)) return;
        var status = new Notice.Status { CurrentState = (Notice.Status.State)number, CreatedTime = time };
        status.SetConfigJson(config);
        if (status.HasExpired() || status.IsTest)
        {
            // The notice stays in the table as deleted instead of being dropped, and the flag has
            // that written with the next save, though none is requested here.
            status.MarkAsDeleted();
            Now.Notices.Dirty = true;
        }
        Now.Notices.Value[id] = status;
    }

    /// <summary>
    /// Every edit of a section must end here or set Dirty itself, or SaveRecords passes it over.
    /// With soon false the change waits for a save requested elsewhere.
    /// </summary>
    private void Changed<T>(DirtySection<T> section, bool soon = true)
    {
        section.Dirty = true;
        if (soon) SaveSettings();
    }

    private static string SnippetKey(int date) => string.Create(CultureInfo.InvariantCulture, $"{SnippetTag}{date}");

    /// <summary>
    /// Built anew at each use, so yesterday's stored key stops matching when the date changes.
    /// </summary>
    private static string OfferKey => string.Create(CultureInfo.InvariantCulture, $"{OfferTag}{DateNow_Int}");

    /// <summary>
    /// Spaces become underscores and letters capitals: a kind named "Word Search" gives
    /// "DIFFUSED_WORD_SEARCH_EASY" or the same ending in "_MED". Other difficulties give null.
    /// Changing the format would orphan the keys already saved.
    /// </summary>
    private static string? DifficultyKey(PuzzleType type, PuzzleDifficulty difficulty)
    {
        // The player may change the language.
        var name = (Kinds.Find(type)?.Name ?? type.ToString()).Replace(' ', '_').ToUpperInvariant();
        return difficulty switch
        {
            PuzzleDifficulty.Easy => $"DIFFUSED_{name}_EASY",
            PuzzleDifficulty.Medium => $"DIFFUSED_{name}_MED",
            _ => null,
        };
    }

    /// <summary>
    /// Null stands for text that isn't a number or doesn't fit an int, which lets the callers'
    /// patterns skip a bad entry without an exception.
    /// </summary>
    private static int? Number(string text) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : null;

    private static DateTime? Time(string text) => DateTime.TryParseExact(text, TimePattern, DateCI, DateTimeStyles.None, out var time) ? time : null;
}
