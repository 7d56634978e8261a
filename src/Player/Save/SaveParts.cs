namespace Gridwise.Player.Save;

/// <summary>Lists all independent parts of the save.</summary>
public static class SaveParts
{
    private static readonly List<SavePart> all = [];

    // The player's options. To add one, add a line here and a button for it.
    public static readonly Option<int> Ink = Add(new Option<int>(SaveKeys.Ink, first: 1, least: 0, most: 4, GameSaveManager.SettingsChanged.InkColor));
    public static readonly Option<double> MusicVolume = Add(
        new Option<double>(SaveKeys.Music, GameSaveManager.UsualMusicVolume, 0, 1, GameSaveManager.SettingsChanged.MusicVolume)
    );
    public static readonly Option<double> EffectsVolume = Add(
        new Option<double>(SaveKeys.Effects, GameSaveManager.UsualSfxVolume, 0, 1, GameSaveManager.SettingsChanged.SoundFXVolume)
    );

    public static readonly OneTimeActions OneTimeActions = Add(new OneTimeActions());
    public static readonly HiddenThings<(PuzzleType Type, int ID)> HiddenPuzzles = Add(
        new HiddenThings<(PuzzleType Type, int ID)>(
            SaveKeys.HiddenPuzzles,
            "HiddenPuzzles",
            GameSaveManager.PuzzleHidden,
            static puzzle => $"{(int)puzzle.Type}.{puzzle.ID}",
            static entry =>
                ((string?)entry)?.Split('.') is [var type, var id] && int.TryParse(type, out var kind) && int.TryParse(id, out var number)
                    ? ((PuzzleType)kind, number)
                    : null
        )
    );
    public static readonly HiddenThings<int> HiddenIssues = Add(Hidden(SaveKeys.HiddenIssues, "HiddenIssues", GameSaveManager.IssueHidden));

    /// <summary>By date code.</summary>
    public static readonly HiddenThings<int> HiddenSnippets = Add(Hidden(SaveKeys.HiddenSnippets, "HiddenSnippets", GameSaveManager.SnippetHidden));

    /// <summary>Has to come after the hidden things, which are merged by the times known before.</summary>
    public static readonly HiddenTimes HiddenTimes = Add(new HiddenTimes());

    public static readonly IssueTimes IssuesAccessed = Add(new IssueTimes());
    public static readonly NoticeStates Notices = Add(new NoticeStates());
    public static readonly EventAdjustments EventAdjustments = Add(new EventAdjustments());
    public static readonly EventRecords Events = Add(new EventRecords());

    public static IReadOnlyList<SavePart> All => all;

    private static T Add<T>(T part)
        where T : SavePart
    {
        all.Add(part);
        return part;
    }

    private static HiddenThings<int> Hidden(string key, string document, WorldEvent<int> hidden) =>
        new(key, document, hidden, static id => id, static entry => (int?)entry);
}
