/*
 * Shows how far the save has been read and shared, and offers buttons for the messages about other
 * computers and for a new beginning without chosen parts. It keeps no state: each draw asks the
 * save managers. The resets all go through BeginWithout, which gets the keys to leave out.
 */
using ImGuiNET;

namespace Gridwise.AppFrame;

/// <summary>The developer panel's page on the save: shows the messages about other computers, and can reset parts of the save.</summary>
internal static class SavePage
{
    public static void Draw()
    {
        if (GameSaveManager.instance is not { } saves)
        {
            CP.Text("There is no save yet.");
            return;
        }
        // The pattern treats a null place and an empty one alike; both read "nothing".
        CP.Text($"{CloudSaveManager.Status}, shared through {(CloudSaveManager.SharedPlace is { Length: > 0 } place ? place : "nothing")}");
        CP.Text(
            $"Read here: {GameSaveManager.Done_LocalLoad}, from others: {GameSaveManager.Done_CloudLoad}. "
                + $"Can share: {GameSaveManager.CloudSavingReady}, others have a save: {GameSaveManager.CloudSaveAvailable}"
        );
        var panel = World.Current.Developer;
        if (panel.LeavesBy("Show the news of another computer"))
            CloudDataChanged.instance?.Open();
        if (panel.LeavesBy("Show the choice between two saves"))
            CloudDataFailedAutoMerge.instance?.ShowExample();
        CP.Text("The game begins anew without");
        Reset("Statistics", SaveKeys.Statistics, SaveKeys.Suggestions, SaveKeys.Boosts, SaveKeys.Cards);
        Reset("Actions", SaveKeys.Actions, SaveKeys.HiddenPuzzles, SaveKeys.HiddenIssues, SaveKeys.HiddenSnippets);
        Reset("Events", SaveKeys.Events);
        if (ImGui.Button("All of the save"))
            saves.BeginWithout(CloudSaveManager.AllKeys);

        // Leaves the line open after each button, so that the next one, at last "All of the save",
        // joins the same row.
        void Reset(string words, params string[] keys)
        {
            if (ImGui.Button(words))
                saves.BeginWithout(keys);
            ImGui.SameLine();
        }
    }
}
