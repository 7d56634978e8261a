/*
 * Shows facts about the running program, with controls that act on the world directly. The GUI is
 * immediate-mode, so Draw builds everything again in each frame and the fields keep what must last
 * between frames. Only a screenshot outlasts the call: Draw starts Capture on the world's runner,
 * and Capture leaves its result in a field that later draws show.
 */
using System.Collections;
using System.Globalization;
using System.Net.NetworkInformation;
using System.Reflection;
using ImGuiNET;

namespace Gridwise.Engine;

/// <summary>The page about the running program: its version and folders. It can quit the game, take screenshots and change the frame rate.</summary>
internal sealed class ApplicationControlPanel(World world)
{
    private static readonly int[] Rates = [5, 10, 12, 15, 30, 60];

    private string url = "";
    /// <summary>
    /// The path of the last screenshot, or the error message if saving it failed.
    /// </summary>
    private string photographed = "";

    public void Draw()
    {
        var build = Assembly.GetEntryAssembly()?.GetName();
        CP.Text(
            $"""
            productName={build?.Name}
            version={build?.Version?.ToString(3)}
            platform={Environment.OSVersion.Platform}
            dataPath
            {AppContext.BaseDirectory}
            persistentDataPath
            {world.Options.DataFolder}
            temporaryCachePath
            {Path.GetTempPath()}
            systemLanguage={world.Localisation.Language}
            targetFrameRate={world.Clock.TargetFrameRate}
            internetReachability={(NetworkInterface.GetIsNetworkAvailable() ? "a network is there" : "no network")}
            deepLinkActivated="{world.LastLink}"
            """
        );
        if (ImGui.Button("Quit"))
            world.Quit();
        ImGui.SameLine();
        // LeavesBy has already hidden the panel when Capture starts, so the panel stays out of the
        // picture.
        if (world.Developer.LeavesBy("Capture screenshot"))
            world.Runner.Run(Capture());
        CP.Text(photographed);
        ImGui.InputText("Url", ref url, 2000);
        ImGui.BeginDisabled(url.Length == 0);
        if (ImGui.Button("Open url") && !world.Browser.Open(url.Trim()))
            url = "";
        ImGui.EndDisabled();
        foreach (var rate in Rates)
        {
            // All rates but the first join the row. The comparison is by value, so the first rate
            // must not occur twice.
            if (rate != Rates[0])
                ImGui.SameLine();
            ImGui.BeginDisabled(rate == world.Clock.TargetFrameRate);
            if (ImGui.Button($"{rate}##rate"))
                world.Clock.TargetFrameRate = rate;
            ImGui.EndDisabled();
        }
        ImGui.SameLine();
        CP.Text("frames a second");
    }

    /// <summary>Takes a screenshot at the end of the frame, when the panel is hidden.</summary>
    private IEnumerator Capture()
    {
        yield return Wait.EndOfFrame;
        // The name is exact to the second, so two screenshots within the same second get the same
        // path.
        var name = DateTime.Now.ToString("yyMMddHHmmss", CultureInfo.InvariantCulture) + ".png";
        var file = Path.Combine(world.Options.DataFolder, "screenshots", name);
        try
        {
            var (width, height) = world.Window.Value;
            Snapshot.Save(world, file, width, height);
            photographed = file;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // Only file and access errors are shown on the page; other exceptions leave the
            // coroutine.
            photographed = exception.Message;
        }
    }
}
