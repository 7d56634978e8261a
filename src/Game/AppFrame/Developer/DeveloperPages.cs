/*
 * Registers the pages of the developer panel and draws those that have no class of their own.
 * Register hands the panel one draw method per page, and each draw reads the live objects afresh.
 * ImGui needs a variable it can write to, so a switch copies the property to a local, passes that
 * by reference and writes it back only after a click. Pages that remember something between draws
 * are objects, kept alive by the delegate that was registered.
 */
using System.Collections;
using ImGuiNET;

namespace Gridwise.AppFrame;

/// <summary>The developer panel's pages (F12) that don't belong to a certain screen, such as the start, settings, services and sounds.</summary>
public static class DeveloperPages
{
    public static void Register(LoadGridwise boot)
    {
        var pages = World.Current.Developer;
        pages.Add("Start", new StartPage(boot).Draw);
        // Selects the page by the name it was added under, so the two texts must stay equal.
        pages.Page = "Start";
        // Instance is read once here and the delegate stays bound to that object, whereas the next
        // page looks its Instance up at each draw.
        pages.Add("Settings", GameConfigData.Instance.DrawDeveloperPage);
        pages.Add("Objects of values", static () => GameConfig.Instance.DrawDeveloperPage());
        pages.Add("Screen parts", DebugMenu.Draw);
        pages.Add("Saved records", GameSave_Cloud.DrawDeveloperPage);
        pages.Add("Sounds", DrawSounds);
        pages.Add("Texts", DrawTexts);
        pages.Add("Purse", new PursePage().Draw);
        pages.Add("Save", SavePage.Draw);
        pages.Add("Suggestions", new SuggestionsPage().Draw);
        pages.Add("Hosted values", DrawHosted, DeveloperLayer.Services);
        pages.Add("Downloads", Downloader.DrawDeveloperPage, DeveloperLayer.Services);
        pages.Add("Adverts", AdvertsPage.Draw, DeveloperLayer.Services);
        pages.Add("Services", DrawServices, DeveloperLayer.Services);
        pages.Add("Faults", DrawFaults);
    }

    private static void DrawTexts()
    {
        var texts = StringTable.All;
        // Each text takes two rows, the key in the even one and the quoted value in the odd one:
        // rows 6 and 7 both show texts[3]. Line breaks are written as \n so that a value stays
        // within its single row.
        CP.Rows(2 * texts.Count, row => ImGui.TextUnformatted(row % 2 == 0 ? texts[row / 2].Key : $"\"{texts[row / 2].Value.ReplaceLineEndings("\\n")}\""));
    }

    private static void DrawHosted()
    {
        CP.Text(AWSConfig.Address.Length > 0 ? AWSConfig.Address : $"From {AWSConfig.FileName} beside the save, if there is one");
        if (ImGui.Button("Forget the last good one"))
            AWSConfig.Forget();
        // Without a configuration the loop runs over an empty dictionary and draws nothing.
        foreach (var (name, value) in AWSConfig.CurrentConfig ?? new Dictionary<string, System.Text.Json.JsonElement>())
            CP.Text($"{name}: {value}");
    }

    private static void DrawServices()
    {
        CP.Text($"On the publisher's list of testers, this computer is {CloudSaveManager.ComputerName}");
        CP.Text(Firebase_App.Server is { } server ? $"Server {server.Address}, account {Firebase_Auth.Instance?.User?.Id ?? "not known yet"}" : "No server");
        // Ends the page when there is no AppHistory, so the test groups further down are left out
        // as well.
        if (!AppHistory.InstanceExists)
            return;
        foreach (var service in AppHistory.Instance.Node.Components)
        {
            var on = service.Enabled;
            if (ImGui.Checkbox(service.GetType().Name, ref on))
                service.Enabled = on;
        }
        var (test, segment) = (ABTesting.Instance, SegmentTesting.Instance);
        CP.Text(
            $"Test group {(test.isA ? "A" : "B")}; segment {(segment.isA ? "A" : "B")}, "
                + $"{segment.Of(2)} of 2, {segment.Of(3)} of 3, {segment.Of(4)} of 4, {segment.Of(5)} of 5, {segment.Of(10)} of 10"
        );
        if (ImGui.Button("To the other group"))
            test.Set(test.isB);
        if (ImGui.Button("Choose anew at the next start"))
            test.Clear();
    }

    /// <summary>Causes errors on purpose, for testing. Each one ends one routine, is logged and reported, and the game keeps running.</summary>
    private static void DrawFaults()
    {
        var panel = World.Current.Developer;
        if (panel.LeavesBy("Throw system exception"))
            World.Current.Runner.Run(Fail(static () => throw new InvalidOperationException("Thrown from the developer panel")));
        if (panel.LeavesBy("Cause null reference exception"))
            World.Current.Runner.Run(Fail(static () => ((Node)null!).Destroy()));
        if (panel.LeavesBy("Log error"))
            World.Current.Log.Error("My error message");
        if (ImGui.Button("Unload unused assets"))
            GC.Collect();

        // The first step only waits. The mistake is therefore made when the runner resumes the
        // routine, not in its first step.
        static IEnumerator Fail(Action mistake)
        {
            yield return null;
            mistake();
        }
    }

    private static void DrawSounds()
    {
        var sound = World.Current.Sound;
        var (effects, music) = (sound.EffectsMuted, sound.MusicMuted);
        if (ImGui.Checkbox("Mute the effects", ref effects))
            sound.EffectsMuted = effects;
        if (ImGui.Checkbox("Mute the music", ref music))
            sound.MusicMuted = music;
        Volume("effects", sound.EffectVolume, volume => sound.EffectVolume = volume);
        Volume("music", sound.MusicVolume, volume => sound.MusicVolume = volume);
        CP.Text($"{(sound.IsMusicPlaying ? "Playing" : "Silent")}: {sound.Music}");
        // A disabled button never reports a click, so Play can't be pressed while Music is null.
        // The null-forgiving mark in the call below rests on this. Each BeginDisabled needs its
        // EndDisabled, also when nothing was disabled.
        ImGui.BeginDisabled(sound.IsMusicPlaying || sound.Music is null);
        if (ImGui.Button("Play"))
            sound.PlayMusic(sound.Music!);
        ImGui.EndDisabled();
        ImGui.SameLine();
        ImGui.BeginDisabled(!sound.IsMusicPlaying);
        if (ImGui.Button("Stop"))
            sound.StopMusic();
        ImGui.EndDisabled();
        foreach (var name in sound.Names)
            if (ImGui.Button(name))
                sound.Play(name);

        // Draws a volume and three buttons that set it. The volume comes in as a plain number, so
        // after a click the text shows the new one only at the next draw.
        static void Volume(string what, float volume, Action<float> set)
        {
            CP.Text($"Volume of the {what}: {volume:0.00}");
            foreach (var (words, level) in new[] { ("Zero volume", 0), ("Half volume", 0.5f), ("Full volume", 1) })
            {
                // The button for level 0 begins the row and the other two join it. A new first
                // entry with a level above 0 would land beside the text.
                if (level > 0)
                    ImGui.SameLine();
                // ImGui hides what follows ## but counts it in the button's identity. Without it,
                // "Zero volume" of the effects and of the music would be the same button to ImGui.
                if (ImGui.Button($"{words}##{what}"))
                    set(level);
            }
        }
    }
}
