/*
 * Draws a checkbox for each large part of the screen and writes a click straight to that node's
 * Active. Each draw reads the state from the nodes, so nothing is stored here and changes made
 * elsewhere show too.
 */
using ImGuiNET;

namespace Gridwise.AppFrame;

/// <summary>Turns whole parts of the screen off and on, to find the one that causes a problem.</summary>
internal static class DebugMenu
{
    public static void Draw()
    {
        if (ScreenTransitions.instance is not { } screens)
            return;
        // Home and the daily page each have their own header; the game's state decides which one
        // the switch turns off.
        var shown = GameState.currentState == GameState.STATE.ShowingHUB ? screens.screen_HUB?.ScreenHeader : screens.screen_dailyPage?.ScreenHeader;
        Switch("HUB", screens.screen_HUB?.Node);
        Switch("STORE", screens.currencyPanel?.Node);
        Switch("PAGE", screens.screen_dailyPage?.Node);
        Switch("PROGRESS", screens.playerProgressPanel?.Node);
        Switch("HEADER", shown?.Node);
        Switch("FOOTER", Footer.instance?.Node);
        Switch("OVERLAYS", PopupController.Instance2?.Node);
    }

    private static void Switch(string name, Node? part)
    {
        if (part is null)
            return;
        var on = part.Active;
        if (ImGui.Checkbox(name, ref on))
            part.Active = on;
    }
}
