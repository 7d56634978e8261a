using ImGuiNET;

namespace Gridwise.Pages;

/// <summary>The screen's page in the developer panel, with shortcuts to states that take long to reach by playing.</summary>
public sealed partial class DailyPageScreen
{
    private void DrawDeveloperPage()
    {
        if (activeDailyPage is not { ActivePage: not null } view)
        {
            CP.Text("No page is open.");
            return;
        }
        if (ImGui.Button("Complete Page"))
            Change(view._CompletePage);
        if (ImGui.Button("Nearly Complete Page"))
            Change(view._NearlyCompletePage);
        if (ImGui.Button("Uncomplete Page"))
            Change(view._UncompletePage);
        if (ImGui.Button("Uncomplete Snippet"))
            Change(() => view.RevealSnippet(false));
        if (ImGui.Button("Trigger Token Particles"))
            view._TriggerTokenParticles();
        if (ImGui.Button("Highlight Next Puzzle"))
            view.HighlightNextPuzzle();
        if (ImGui.Button("Show First Visit"))
            Change(() => view.HotOffThePress?.Show());

        static void Change(Action change)
        {
            World.Developer.Visible = false;
            change();
            ScreenTransitions.instance?.screen_HUB?.RemotelyUpdated();
        }
    }
}
