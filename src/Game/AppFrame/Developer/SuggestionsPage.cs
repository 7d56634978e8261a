/*
 * Shows the suggestions that are under way, opens special issues and controls the tutorial. It
 * needs both a save and ManageIssues, and says so as long as either is missing.
 */
using ImGuiNET;

namespace Gridwise.AppFrame;

/// <summary>The developer panel's page on suggestions, special issues and the tutorial.</summary>
internal sealed class SuggestionsPage
{
    private float bias = 1;

    public void Draw()
    {
        if (GameSaveManager.instance is null || ManageIssues.instance is not { } issues)
        {
            CP.Text("There is no magazine yet.");
            return;
        }
        var (tasks, panel) = (GameSaveManager.tasks, World.Current.Developer);
        CP.Text($"{tasks.tasksRemainingBeforePrize} suggestions before the prize");
        foreach (var task in tasks.ActiveTasks)
            CP.Text(task.GetDebugDescription());
        if (ImGui.Button("One suggestion before the prize"))
            tasks.OneAway();
        if (panel.LeavesBy("Play a special issue"))
            Open(issues.FindSpecialIssueToPlay([]));
        ImGui.SliderFloat("Towards the first", ref bias, 0.2f, 5);
        // The list may be null or empty, and either way there is nothing to choose an index from.
        if (panel.LeavesBy("Open any special issue") && issues.SpecialIssues is { Count: > 0 } all)
            Open(all[ManageIssues.BiasedRandom(0, all.Count, bias)]);
        // Ends the page when there is no tutorial, so controls that don't need one belong above
        // this line.
        if (Tutorial.Instance is not { } tutorial)
            return;
        CP.Text($"Guided first run: {tutorial.Active}");
        if (panel.LeavesBy("Begin the tour of home"))
            Tutorial.StartHUB(true);
        if (ImGui.Button("End what runs"))
            tutorial.Cancel();
    }

    /// <summary>
    /// Shows an issue from its first page. Null, a locked issue and one without pages are passed
    /// over silently, so callers can hand on a search's result unchecked.
    /// </summary>
    private static void Open(Issue? issue)
    {
        if (issue is { Locked: false, TotalPages: > 0 })
            ScreenTransitions.instance?.ShowPage(issue, 0);
    }
}
