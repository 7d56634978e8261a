/*
 * Registers developer pages by name and draws the start, the hosted values, the services and the
 * sounds itself. Register runs once the boot object exists and gives the panel a draw method for
 * each page. The drawing methods hold no state of their own: they read the live objects each time
 * and write a click straight back to them.
 */
using System.Globalization;
using ImGuiNET;

namespace Gridwise.AppFrame;

/// <summary>The pages of the developer panel (F12) that belong to no screen: the start, what is configured, services and sounds.</summary>
public static class DeveloperPages
{
    public static void Register(LoadGridwise boot)
    {
        var pages = World.Current.Developer;
        // The lambda carries the boot object along, as the panel calls its pages without
        // arguments.
        pages.Add("Start", () => DrawStart(boot));
        // Has to repeat the name under which the page was added just before.
        pages.Page = "Start";
        pages.Add("Switches", CONFIGPU.DrawDeveloperPage);
        // Binds the page to the Instance of this moment; it isn't looked up again at each draw.
        pages.Add("Named values", GameConfigData.Instance.DrawDeveloperPage);
        pages.Add("Hosted values", DrawHosted);
        pages.Add("Downloads", Downloader.DrawDeveloperPage);
        pages.Add("Services", DrawServices);
        pages.Add("Saved records", GameSave_Cloud.DrawDeveloperPage);
        pages.Add("Sounds", DrawSounds);
    }

    private static void DrawStart(LoadGridwise boot)
    {
        // Going on and deleting the puzzle file are offered only while the boot is held.
        if (boot.Held)
        {
            if (ImGui.Button("Go on")) boot.Held = false;
            var content = Path.Combine(World.Current.Options.DataFolder, ContentFiles.WorkingName);
            if (File.Exists(content) && ImGui.Button("Lay the puzzles anew")) File.Delete(content);
        }
        if (LoadGridwise.HasPreviouslyBooted && ImGui.Button("Forget the first start")) LoadGridwise.ForgetFirstBoot();
        // Holds the time of the step before, so that each line can show the difference: 2.00 s
        // after 1.25 s gives +0.75.
        var before = TimeSpan.Zero;
        foreach (var (at, text) in boot.BootLog)
        {
            // The invariant culture writes a decimal point whatever the computer's language is.
            ImGui.TextWrapped(string.Create(CultureInfo.InvariantCulture, $"{at.TotalSeconds:0.00} s  (+{(at - before).TotalSeconds:0.00})  {text}"));
            before = at;
        }
    }

    private static void DrawHosted()
    {
        ImGui.TextWrapped(AWSConfig.Address.Length > 0 ? AWSConfig.Address : $"From {AWSConfig.FileName} beside the save, if there is one");
        if (ImGui.Button("Forget the last good one")) AWSConfig.Forget();
        // A missing configuration is replaced by an empty dictionary, so that the loop needs no
        // check for null.
        foreach (var (name, value) in AWSConfig.CurrentConfig ?? new Dictionary<string, System.Text.Json.JsonElement>()) ImGui.TextWrapped($"{name}: {value}");
    }

    private static void DrawServices()
    {
        // Nothing below is drawn without AppHistory, not even the server and the computer's name.
        if (!AppHistory.InstanceExists) return;
        foreach (var service in AppHistory.Instance.Node.Components)
        {
            // A property can't be passed by reference, so the checkbox works on a copy, which is
            // written back only when it was clicked.
            var on = service.Enabled;
            if (ImGui.Checkbox(service.GetType().Name, ref on)) service.Enabled = on;
        }
        var (test, segment) = (ABTesting.Instance, SegmentTesting.Instance);
        ImGui.Text($"Test group {(test.isA ? "A" : "B")}; segment {(segment.isA ? "A" : "B")}, {segment.Of(2)} of 2, {segment.Of(3)} of 3, {segment.Of(4)} of 4, {segment.Of(5)} of 5, {segment.Of(10)} of 10");
        if (ImGui.Button("To the other group")) test.Set(test.isB);
        if (ImGui.Button("Choose anew at the next start")) test.Clear();
        // A null anywhere on the way from Firebase_Auth to the user's Id gives "not known yet".
        ImGui.TextWrapped(Firebase_App.Server is { } server ? $"Server {server.Address}, account {Firebase_Auth.Instance?.User?.Id ?? "not known yet"}" : "No server");
        ImGui.Text($"On the publisher's list of testers, this computer is {CloudSaveManager.ComputerName}");
    }

    private static void DrawSounds()
    {
        var sound = World.Current.Sound;
        var (effects, music) = (sound.EffectsMuted, sound.MusicMuted);
        if (ImGui.Checkbox("Mute the effects", ref effects)) sound.EffectsMuted = effects;
        if (ImGui.Checkbox("Mute the music", ref music)) sound.MusicMuted = music;
        ImGui.Text($"{(sound.IsMusicPlaying ? "Playing" : "Silent")}: {sound.Music}");
        // The sound's name is both the label and ImGui's identity for the button, and also what
        // Play is given.
        foreach (var name in sound.Names)
            if (ImGui.Button(name)) sound.Play(name);
    }
}
