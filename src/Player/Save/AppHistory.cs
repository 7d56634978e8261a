using System.Text.Json;
using System.Text.Json.Nodes;
using ImGuiNET;

namespace Gridwise.Player.Save;

/// <summary>When the player first started the game, how often, and on which days, counted over all of the player's computers.</summary>
public sealed class AppHistory : Singleton<AppHistory>
{
    private const string Key = "AppHistory";
    private const int MaxNumDays = 10;

    /// <summary>Another computer has an earlier first start, so everything decided at the first start is taken over from there.</summary>
    public static readonly WorldEvent BeganElsewhere = new();

    private GameSaveData data = new();

    public DateTime GetFirstLaunch() => data.firstLaunch ?? World.Clock.Date;

    public string GetFirstLaunchVersion() => data.firstLaunchVersion;

    public int GetLaunchCount() => data.launchCount;

    /// <summary>The number of different days on which the game was opened.</summary>
    public int GetDay() => data.day;

    /// <summary>Converts the saved record to JSON for the player's account.</summary>
    internal static JsonObject GetFSData(string saved)
    {
        var known = GameSave_Cloud.Read<GameSaveData>(saved);
        return new JsonObject
        {
            ["FirstLaunch"] = known.firstLaunch,
            ["FirstLaunchVersion"] = known.firstLaunchVersion,
            ["LaunchCount"] = known.launchCount,
            ["Days"] = JsonSerializer.SerializeToNode(known.days),
            ["Day"] = known.day,
        };
    }

    internal static string GotFSData(JsonNode data) =>
        GameSave_Cloud.Write(
            new GameSaveData
            {
                firstLaunch = (DateTime?)data["FirstLaunch"],
                firstLaunchVersion = (string)data["FirstLaunchVersion"]!,
                launchCount = (int)data["LaunchCount"]!,
                days = data["Days"].Deserialize<List<DateTime>>()!,
                day = (int)data["Day"]!,
            }
        );

    protected override void OnCreated()
    {
        base.OnCreated();
        // Values from other computers may arrive before the first frame.
        data = GameSave_Cloud.PrepareObject<GameSaveData>(Key);
        GameSaveManager.NewsRead.Listen(this, Merge);
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        World.Developer.Add("Launches", DrawDeveloperPage);
        CountLaunch();
    }

    private void CountLaunch()
    {
        if (data.firstLaunch is null)
        {
            data.firstLaunch = World.Clock.Date;
            data.firstLaunchVersion = App.version;
        }
        data.launchCount++;
        NoteDay();
        GameSave_Cloud.Save(data);
    }

    protected override void OnFocusChanged(bool focused)
    {
        if (focused && StartDone && NoteDay())
            GameSave_Cloud.Save(data);
    }

    private void Merge()
    {
        if (GameSave_Cloud.ReadNews<GameSaveData>(Key) is not { firstLaunch: { } first } theirs)
            return;
        var before = GameSave_Cloud.Write(data);
        if (data.firstLaunch is not { } own || first < own)
        {
            (data.firstLaunch, data.firstLaunchVersion) = (first, theirs.firstLaunchVersion);
            BeganElsewhere.Raise();
        }
        data.launchCount = Math.Max(data.launchCount, theirs.launchCount);
        // Only the latest days are listed. Don't add days from before the start of the longer count's list, as that count may already include them.
        var (longer, shorter) = theirs.day - theirs.days.Count > data.day - data.days.Count ? (theirs, data) : (data, theirs);
        var since = longer.day > longer.days.Count ? longer.days[^1].Date : DateTime.MinValue;
        List<DateTime> all = [.. longer.days.Concat(shorter.days.Where(day => day.Date >= since)).DistinctBy(static day => day.Date).OrderDescending()];
        (data.day, data.days) = (longer.day + all.Count - longer.days.Count, [.. all.Take(MaxNumDays)]);
        if (GameSave_Cloud.Write(data) != before)
            GameSave_Cloud.Save(data);
    }

    private void DrawDeveloperPage()
    {
        CP.Text($"Day {data.day}, launch {data.launchCount}, the first one on {data.firstLaunch:d} with {data.firstLaunchVersion}");
        CP.Text($"Day={data.day}");
        if (ImGui.Button("Clear"))
            data = GameSave_Cloud.NewObject(data);
        ImGui.SameLine();
        if (ImGui.Button("Save"))
            GameSave_Cloud.Save(data);
        if (!ImGui.Button("Count from here"))
            return;
        data = GameSave_Cloud.NewObject(data);
        CountLaunch();
    }

    private bool NoteDay()
    {
        var now = World.Clock.Date;
        if (data.days.Count > 0 && data.days[0].Date == now.Date)
            return false;
        data.days.Insert(0, now);
        if (data.days.Count > MaxNumDays)
            data.days.RemoveAt(MaxNumDays);
        data.day++;
        return true;
    }

    private sealed class GameSaveData : GameSaveObject
    {
        public DateTime? firstLaunch;
        public string firstLaunchVersion = "";
        public int launchCount;
        public List<DateTime> days = [];
        public int day;
    }
}
