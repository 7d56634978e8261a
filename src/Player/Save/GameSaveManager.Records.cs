using System.Globalization;
using Gridwise.Platform;

namespace Gridwise.Player.Save;

/// <summary>Small records: actions that happen once, when issues were opened, and notices. Also reads and writes all <see cref="SaveParts"/>.</summary>
public sealed partial class GameSaveManager
{
    public const string OfferTag = "TAPJOY_";

    private static List<string> RecordedActions => SaveParts.OneTimeActions.Entries;

    public static bool HasShownMessage(string key) => RecordedActions.Contains(key);

    public void ShownMessage(string key, bool writeOut = true)
    {
        if (HasShownMessage(key))
            return;
        RecordedActions.Add(key);
        SaveParts.OneTimeActions.Changed(writeOut);
    }

    public void RemoveShownMessage(string key)
    {
        if (RecordedActions.Remove(key))
            SaveParts.OneTimeActions.Changed();
    }

    public void RemoveShownMessagePartial(string partialKey)
    {
        if (RecordedActions.RemoveAll(key => key.Contains(partialKey, StringComparison.Ordinal)) > 0)
            SaveParts.OneTimeActions.Changed();
    }

    public static bool HasShownAnyMessagesWithPartialKey(string partialKey) =>
        RecordedActions.Exists(key => key.Contains(partialKey, StringComparison.Ordinal));

    public static bool HasUsedHSFile(string attachment) => HasShownMessage("HSFILE_" + attachment);

    public static void UsedHSFile(string attachment) => instance?.ShownMessage("HSFILE_" + attachment);

    public static bool HasShownSnippet(int date) => HasShownMessage(SnippetKey(date));

    public static void ShownSnippet(int date, bool writeOut = true) => instance?.ShownMessage(SnippetKey(date), writeOut);

    public static void UnshownSnippet(int date) => instance?.RemoveShownMessage(SnippetKey(date));

    /// <summary>Whether an offer has already opened by itself today, on any of the player's computers.</summary>
    public static bool HasShownTajoy() => HasShownMessage(OfferKey);

    public static void ShownTapjoy()
    {
        instance?.RemoveShownMessagePartial(OfferTag);
        instance?.ShownMessage(OfferKey);
    }

    /// <summary>Whether the player has used the one free start of this kind at this difficulty.</summary>
    public static bool HasUsedDifficulty(PuzzleType type, PuzzleDifficulty difficulty) => DifficultyKey(type, difficulty) is { } key && HasShownMessage(key);

    public static void UsedDifficulty(PuzzleType type, PuzzleDifficulty difficulty)
    {
        if (DifficultyKey(type, difficulty) is { } key)
            instance?.ShownMessage(key);
        World.Current.Preferences.SetInt(LastDifficultyKey(type), (int)difficulty);
    }

    /// <summary>The last difficulty at which this kind was started on this computer, or NotSpecified.</summary>
    public static PuzzleDifficulty LastDifficulty(PuzzleType type) => (PuzzleDifficulty)World.Current.Preferences.GetInt(LastDifficultyKey(type));

    /// <summary>Records that the player has opened an issue.</summary>
    public void IssueAccessed(int issueID, bool writeOut)
    {
        SaveParts.IssuesAccessed.Entries[issueID] = TimeNow();
        SaveParts.IssuesAccessed.Changed(writeOut);
    }

    public static DateTime GetIssueAccessTime(int issueID) => SaveParts.IssuesAccessed.Entries.GetValueOrDefault(issueID);

    public static void SaveNotificationStatus(int code, NoticeRecord.Status status)
    {
        SaveParts.Notices.Entries[code] = status;
        SaveParts.Notices.Changed();
    }

    public static NoticeRecord.Status.State GetNoticeState(int code) =>
        SaveParts.Notices.Entries.GetValueOrDefault(code)?.CurrentState ?? NoticeRecord.Status.State.Unknown;

    public static List<NoticeRecord.Status> GetActiveNotices() => [.. SaveParts.Notices.Entries.Values.Where(status => status.ConfigData is not null)];

    public void RemoveNotices(int first, int last)
    {
        foreach (var code in SaveParts.Notices.Entries.Keys.Where(code => code >= first && code <= last).ToList())
            SaveParts.Notices.Entries.Remove(code);
        NoticesRemoved.Raise((first, last));
        SaveParts.Notices.Changed();
    }

    /// <summary>Reads all independent parts of the save; false if there is nothing.</summary>
    private static bool ReadParts()
    {
        var found = false;
        foreach (var part in SaveParts.All)
        {
            var saved = CloudSaveManager.GetString(part.Key, true);
            World.Guard(part.Key, () => part.Read(saved));
            found |= saved.Length > 0;
        }
        return found;
    }

    private static void SaveChangedParts()
    {
        foreach (var part in SaveParts.All)
            World.Guard(part.Key, () =>
            {
                if (part.Write() is { } text)
                    CloudSaveManager.Set(part.Key, text);
            });
    }

    private static SettingsChanged MergeParts(IOtherComputer other)
    {
        var changed = SettingsChanged.Nothing;
        foreach (var part in SaveParts.All)
            if (part.HasNews(other))
                World.Guard(part.Key, () => changed |= part.Merge(other.Get(part.Key) ?? "", other));
        return changed;
    }

    private static string SnippetKey(int date) => string.Create(CultureInfo.InvariantCulture, $"{OneTimeActions.SnippetTag}{date}");

    private static string OfferKey => string.Create(CultureInfo.InvariantCulture, $"{OfferTag}{DateNow_Int}");

    private static string LastDifficultyKey(PuzzleType type) => string.Create(CultureInfo.InvariantCulture, $"LastDifficulty.{(int)type}");

    private static string? DifficultyKey(PuzzleType type, PuzzleDifficulty difficulty)
    {
        // Use the English name, as the player may change the language.
        var name = (Kinds.Find(type)?.Name ?? type.ToString()).Replace(' ', '_').ToUpperInvariant();
        return difficulty switch
        {
            PuzzleDifficulty.Easy => $"DIFFUSED_{name}_EASY",
            PuzzleDifficulty.Medium => $"DIFFUSED_{name}_MED",
            _ => null,
        };
    }
}
