using System.Collections;

namespace Gridwise.AppFrame;

/// <summary>The settings page, with volumes, ink and sharing. Changes take effect at once, and are saved when the page closes.</summary>
public sealed class SettingsPanel : PopupHandler
{
    private Routine? restoring;

    // Set by the scene.
    public VolumeControl Music { get; set; } = null!;
    public VolumeControl Effects { get; set; } = null!;
    public RadioButtons Inks { get; set; } = null!;

    /// <summary>Shows where the save is shared, and whether that works.</summary>
    public Text cloud_PlayerName { get; set; } = null!;
    public Button cloud_SignOut { get; set; } = null!;
    public Button cloud_Folder { get; set; } = null!;
    public Button cloud_SignIn { get; set; } = null!;
    public Button cloud_Restore { get; set; } = null!;

    /// <summary>Sample digits in the chosen ink.</summary>
    public IReadOnlyList<Text> Sample { get; set; } = [];

    public void Show()
    {
        PopupController.Instance?.ShowPage(this);
        ScreenTransitions.instance?.BlockPageSwipe();
    }

    public override void Setup(Popup popup)
    {
        Music.Show(GameSaveManager.MusicVolume);
        Effects.Show(GameSaveManager.SFXVolume);
        Inks.Choose(GameSaveManager.InkColor_Index);
        ShowInk();
        ShowSharing();
    }

    public override void Delete(Popup popup)
    {
        GameSaveManager.instance?.SaveUserSettings();
        ScreenTransitions.instance?.UnblockPageSwipe();
    }

    public void MusicChanged(float volume)
    {
        GameSaveManager.MusicVolume = volume;
        Ui.Music.OnMusicVolumeChanged(volume);
    }

    public void EffectsChanged(float volume)
    {
        GameSaveManager.SFXVolume = volume;
        Sfx.OnVolumeChanged(volume);
    }

    /// <summary>Plays a sound of medium volume, so that the player can judge the setting.</summary>
    public void EffectsChosen() => Sfx.Play("ButtonForward");

    public void InkChosen()
    {
        Sfx.Play("SelectPuzzle");
        GameSaveManager.InkColor_Index = Inks.CurrentIndex;
        ShowInk();
        ScreenTransitions.instance?.canvas.Broadcast(nameof(GameView<>.GlobalSettingsChanged), GameSaveManager.SettingsChanged.InkColor);
    }

    /// <summary>Asks for a folder to share the save through. All of the player's computers need access to it.</summary>
    public void ChooseFolderPressed()
    {
        Sfx.Play("SelectPuzzle");
        World.Folders.Ask(CloudSaveManager.SharedFolder, folder => Run(ShareThrough(folder)));
    }

    public void StopSharingPressed()
    {
        Sfx.Play("SelectPuzzle");
        if (PopupController.Instance2?.ShowCloudSignout() is { } asked)
            Run(StopSharing(asked));
    }

    public void AccountPressed() => ScreenTransitions.instance?.SigninManager?.Show();

    /// <summary>Offers to restore the copy in the player's account.</summary>
    public void RestorePressed()
    {
        Sfx.Play("SelectPuzzle");
        if (GameSaveManager.instance is { } saves && restoring is not { Done: false })
            restoring = saves.Run(saves.RestoreFromCloud());
    }

    private IEnumerator StopSharing(Popup asked)
    {
        yield return asked.NextAnswer();
        if (asked.Answer == PopupButton.Yes)
            yield return ShareThrough("");
    }

    public void ClosePressed() => Close(PopupButton.Continue);

    public void HelpPressed()
    {
        Close(PopupButton.None);
        GetHelp.ShowFor(GameState.instance?.activeScreenName ?? "");
    }

    /// <summary>Shows the privacy page instead of the settings, and comes back when the player closes it.</summary>
    public void PrivacyPressed()
    {
        Sfx.Play("SelectPuzzle");
        // This panel is inactive meanwhile, so it can't run the routine itself.
        if (PopupController.Instance is { } popups && PrivacySheet.instance?.Show() is { } page)
            popups.Run(ComeBack(popups, page));
    }

    private IEnumerator ComeBack(PopupController popups, Popup page)
    {
        popups.FreezeBackdrop = true;
        yield return page.Closed;
        if (page.Answer == PopupButton.Continue && !popups.IsVisible())
            Show();
        popups.HideBackdrop();
    }

    public void AboutPressed()
    {
        Close(PopupButton.None);
        GetHelp.ShowAbout();
    }

    private IEnumerator ShareThrough(string? folder)
    {
        if (folder is null)
        {
            cloud_PlayerName.Value = StringTable.Get("settings_share.start");
            yield break;
        }
        var sharing = CloudSaveManager.ShareThrough(folder);
        yield return sharing;
        if (sharing.Result)
            ShowSharing();
        else
            cloud_PlayerName.Value = StringTable.Get("settings_share.refused", Text.Escape(folder));
    }

    private void ShowSharing()
    {
        var folder = CloudSaveManager.SharedFolder;
        // If the player is signed in, the save is shared through the account and not through the folder.
        var inAccount = Firebase_FireStoreV2.Player is not null;
        cloud_SignIn.Node.Active = Firebase_App.Available;
        cloud_Restore.Node.Active = inAccount;
        cloud_Folder.Node.Active = !inAccount;
        cloud_SignOut.Node.Active = !inAccount && folder.Length > 0;
        cloud_PlayerName.Value =
            inAccount
                ? StringTable.Get("settings_share.player", Text.Escape(Firebase_FireStoreV2.Player!.Name))
                    + "\n"
                    + StringTable.Get(Firebase_FireStoreV2.IsLoadingEnabled ? "settings_share.account" : "account_others.off")
            : folder.Length == 0 ? StringTable.Get(Firebase_App.Available ? "settings_share.either" : "settings_share.off")
            : StringTable.Get(CloudSaveManager.IsInUse() ? "settings_share.on" : "settings_share.lost", Text.Escape(folder));
    }

    private void ShowInk()
    {
        foreach (var digit in Sample)
            digit.Color = GameSaveManager.InkColor;
    }
}
