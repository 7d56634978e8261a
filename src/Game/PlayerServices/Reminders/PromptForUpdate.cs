using System.Collections;

namespace Gridwise.PlayerServices;

/// <summary>Tells the player once per start that a newer version is available, with a link to its page.</summary>
public static class PromptForUpdate
{
    private static readonly WorldLocal<string?> Told = new(static () => null);

    /// <summary>Tells the player as soon as no other popup is open, and watches for versions that are published later.</summary>
    public static void Watch()
    {
        // Wait a moment, as the setting with its page may follow.
        GameConfigData.Instance.RegisterHandler<string>(Settings.LatestVersion.Name, static (_, _) => World.Current.Post(Tell));
        Tell();
    }

    private static void Tell()
    {
        if (AppUpdates.Latest is not { } latest || latest == Told.Value)
            return;
        Told.Value = latest;
        MessageQueue.Enqueue(() => ShowAlert(latest));
    }

    internal static Wait? ShowAlert(string latest)
    {
        if (PopupController.Instance is not { } popups)
            return null;
        if (AppUpdates.Page is not { Length: > 0 } page)
            return popups.ShowMessage(StringTable.Get("prompt_for_update_title"), StringTable.Get("prompt_for_update_message", latest, App.version)).Closed;
        var told = popups.ShowNewerVersion(latest);
        popups.Run(Follow());
        return told.Closed;

        IEnumerator Follow()
        {
            yield return told.NextAnswer();
            if (told.Answer == PopupButton.Yes)
                ScreenTransitions.ShowWebPage(page);
        }
    }
}
