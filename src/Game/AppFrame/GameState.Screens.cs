namespace Gridwise.AppFrame;

public sealed partial class GameState
{
    /// <summary>Connects popups and sounds with the rest of the magazine, which they don't know.</summary>
    private void ServeScreens()
    {
        Music.IsAllowed.Value = static () => Settings.Audio_Music.Value;
        Sfx.IsAllowed.Value = static () => Settings.Audio_SFX.Value;
        PopupController.Shown.Listen(this, static popup =>
            Firebase_Crashlytics.SetCustomKey(
                "LAST_POPUP",
                popup.type == PopupController.WhichPopup.Custom ? $"CUSTOM: {popup.popupHandler?.GetType().Name}" : popup.type.ToString()
            )
        );
        PopupController.StandsOpen.Listen(this, static popup =>
        {
            if (popup.reward_autoTrigger)
                PopupController.triggerRewards2(popup, null, null, null);
        });
    }
}
