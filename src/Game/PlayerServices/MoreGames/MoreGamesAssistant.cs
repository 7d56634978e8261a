using ImGuiNET;

namespace Gridwise.PlayerServices;

/// <summary>Watches the publisher's list of other games and downloads their icons. The games are only offered once there is something to show.</summary>
public sealed class MoreGamesAssistant : Component
{
    /// <summary>The name of the folder in the feed, of the list in it, and of the local folder with the icons.</summary>
    internal const string List = "moregames";

    private const string SeenKey = "MoreGames.Revision";

    private const float LookAgain = 60;

    private static readonly LiveComponent<MoreGamesAssistant> Live = new();

    private MoreGamesList? list;

    public static MoreGamesAssistant? Instance => Live.Value;

    /// <summary>The games whose icon is available, in the publisher's order.</summary>
    public IReadOnlyList<OtherGame> Games { get; private set; } = [];

    /// <summary>Whether there is anything that the player hasn't seen yet.</summary>
    public bool NotificationAvailable => Games.Count > 0 && list!.Revision > World.Preferences.GetInt(SeenKey);

    public string Title => list?.Title ?? "";

    public void Show()
    {
        if (Games.Count == 0)
            return;
        if (NotificationAvailable)
            World.Preferences.SetInt(SeenKey, list!.Revision);
        ScreenTransitions.instance?.moreGames?.Show(Title, Games);
    }

    protected override void OnCreated() => Live.Value = this;

    protected override void OnStarted()
    {
        Firebase_Database.Instance?.Listen(List, Take);
        World.Developer.Add("Other games", DrawDeveloperPage, DeveloperLayer.Services);
    }

    private void Take(IReadOnlyDictionary<string, string> documents)
    {
        // If the new list can't be read, the old one stays.
        list = documents.TryGetValue(List, out var text) ? Read(text) ?? list : null;
        FindIcons().Unattended();
    }

    /// <summary>Parses the list; null if it is invalid. Mistakes are logged.</summary>
    internal static MoreGamesList? Read(string text)
    {
        var read = MoreGamesList.Read(text, World.Localisation.Language, out var fault);
        if (read is null)
            World.Log.WarnOnce($"The list of other games can't be read. {fault}");
        foreach (var left in read?.Faults ?? [])
            World.Log.WarnOnce($"The list of other games: {left}");
        return read;
    }

    private async Task FindIcons()
    {
        var (now, found) = (list, new List<OtherGame>());
        foreach (var game in now?.Games ?? [])
        {
            if (await FindIcon(game, now!.Games.Count == 1 ? MoreGames.OnlyIcon : MoreGames.FirstIcon) is { } icon)
                found.Add(game with { Picture = icon });
            else
                World.Log.WarnOnce($"The icon {game.Icon} of another game is missing, or no whole picture.");
            if (now != list)
                return;
        }
        Games = found;
        ScreenTransitions.instance?.moreGames?.Update(Title, Games);
        if (found.Count < now?.Games.Count)
            CallLater(() => FindIcons().Unattended(), LookAgain);
    }

    /// <summary>Loads an icon. Each version is downloaded only once.</summary>
    private async Task<Texture?> FindIcon(OtherGame game, int side)
    {
        if (Games.FirstOrDefault(known => (known.Icon, known.IconVersion) == (game.Icon, game.IconVersion)) is { } same)
            return same.Picture;
        var folder = Path.Combine(World.Options.DataFolder, List);
        var kept = Path.Combine(folder, $"{game.Icon}.{game.IconVersion}");
        for (var fetched = false; ; fetched = true)
        {
            if (await Task.Run(() => PublishedPicture.Read(kept, side, side, keep: true).Picture) is { } picture)
                return new Texture(picture);
            if (
                fetched
                || Firebase_Database.Instance?.Publisher is not { } publisher
                || !await Task.Run(() => MakeRoom(folder, game.Icon))
                || !await publisher.Fetch($"{List}/{game.Icon}", kept, World.Outside)
            )
                return null;
        }
    }

    /// <summary>Deletes the icon's older versions.</summary>
    private static bool MakeRoom(string folder, string icon)
    {
        try
        {
            foreach (var old in Directory.CreateDirectory(folder).EnumerateFiles($"{icon}.*"))
                old.Delete();
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    private void DrawDeveloperPage()
    {
        CP.Text(list is null ? "No list is published." : $"Revision {list.Revision}, seen {World.Preferences.GetInt(SeenKey)}");
        foreach (var game in list?.Games ?? [])
            CP.Text($"{game.Title}, {game.Page}{(Games.Any(ready => ready.Icon == game.Icon) ? "" : $": {game.Icon} is still missing")}");
        foreach (var fault in list?.Faults ?? [])
            CP.Text(fault);
        if (Games.Count > 0 && World.Developer.LeavesBy("Show them"))
            Show();
        if (World.Preferences.Has(SeenKey) && ImGui.Button("Nobody has seen them"))
            World.Preferences.Delete(SeenKey);
    }
}
