using System.Collections;

namespace Gridwise.PlayerServices;

/// <summary>Says once that a newer version is out, and leads to its page.</summary>
public static class PromptForUpdate
{
    private const string ToldKey = "PromptForUpdate.Told";

    /// <summary>Tells the player as soon as he is free to hear it, if there is one that he hasn't heard of.</summary>
    public static void Tell()
    {
        if (AppUpdates.Latest is { } latest && World.Current.Preferences.GetString(ToldKey) != latest) WaitingLine.Tell(() => ShowAlert(latest));
    }

    internal static Wait? ShowAlert(string latest)
    {
        if (PopupController.Instance is not { } popups) return null;
        World.Current.Preferences.SetString(ToldKey, latest);
        if (AppUpdates.Page is not { Length: > 0 } page) return popups.ShowMessage(StringTable.Get("prompt_for_update_title"), StringTable.Get("prompt_for_update_message", latest, App.version)).Closed;
        var told = popups.ShowNewerVersion(latest);
        popups.Run(Follow());
        return told.Closed;

        IEnumerator Follow()
        {
            yield return told.NextAnswer();
            if (told.Answer == PopupButton.Yes) World.Current.Browser.Open(page);
        }
    }
}
