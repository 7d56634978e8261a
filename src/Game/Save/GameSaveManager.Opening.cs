using System.Collections;
using Gridwise.Platform;

namespace Gridwise.Save;

/// <summary>Opens a player's save at the start, and has the game begin anew when another takes the place of the open one.</summary>
public sealed partial class GameSaveManager
{
    /// <summary>Reads the save, joins it with what the player's other computers have, and brings everything in line with it.</summary>
    /// <param name="screens">Builds the screens at the start, which show the save and ask what it leaves open.</param>
    public IEnumerator OpenSave(IEnumerator? screens = null)
    {
        InitializeCloudSaves();
        DoInitialLocalLoad();
        World.Guard("Keeping begun issues", () => PuzzleDataManager.instance?.ShareBegunIssues());
        LoadFromCloud();
        LoadGridwise.Log("Loaded the player's save");
        if (screens is not null) yield return screens;
        if (AwaitsChoice) yield return CloudDataFailedAutoMerge.Ask(this);
        FollowSave();
    }

    /// <summary>Another save takes the place of the open one, such as another player's. Whatever is open closes and is written as by the window's button, and the game begins anew: so nothing of the one save can get into the other, and a power cut leaves one of the two.</summary>
    public void ReopenSave() => World.BeginAnew();

    /// <summary>Goes on with the server's copy in the place of this computer's save, if the player wants it. Nothing changes here before all of it has come.</summary>
    public IEnumerator RestoreFromCloud()
    {
        var finding = CloudSaveManager.FindCopy();
        yield return finding;
        if (finding.Result is not [var copy])
        {
            WaitingLine.Tell(StringTable.Get("account_restore"), StringTable.Get(finding.Result is null ? "account_away" : "account_nothing"));
            yield break;
        }
        var (coins, tokens) = (0, 0);
        decodeCurrencyString(copy.Get(SaveKeys.Balances) ?? "", ref tokens, ref coins);
        if (PopupController.Instance2?.ShowCloudRestore(CloudDataFailedAutoMerge.Summary(copy.Get(SaveKeys.LastRun) ?? "", coins, tokens)) is not { } asked) yield break;
        yield return asked.NextAnswer();
        if (asked.Answer == PopupButton.Yes) GoOnWith(copy, [CloudSaveManager.ComputerName]);
    }

    /// <summary>Goes on with an earlier save that a gift brings back, on all of the player's computers.</summary>
    /// <returns>False when the disk refuses; then nothing has changed.</returns>
    public async Task<bool> Restore(Firebase_FireStore.Found found, HelpshiftAttachmentObject gift)
    {
        var preferences = World.Preferences;
        performSaveSettings();
        await preferences.Saving;
        if (preferences.Trouble is not null) return false;
        // A computer that has come only now is to go back too.
        await CloudSaveManager.Exchange();
        CloudSaveManager.Other = found.Save;
        var records = CloudSaveManager.GetList_S(SaveKeys.Actions, false);
        CloudSaveManager.Other = null;
        GoOnWith(found.Save!, [CloudSaveManager.ComputerName, .. CloudSaveManager.Values.Others, .. found.Computers], [.. records, .. Gifts.RecordsOfRestore(gift, RecordedActions).Select(Encrypt)], found.Beside);
        return true;
    }

    private void GoOnWith(IOtherComputer save, IEnumerable<string> replaced, IReadOnlyList<string>? records = null, IReadOnlyList<ComputerValues>? beside = null)
    {
        CloudSaveManager.GoOnWith(save, replaced, records, beside ?? []);
        SavingDisabled = true;
        ReopenSave();
    }

    /// <summary>What the features hold in memory belongs to the save that was there before, and is written no more.</summary>
    private void ReopenTaken()
    {
        performSaveSettings();
        SavingDisabled = true;
        ReopenSave();
    }

    private void TellOfRestore()
    {
        if (CloudSaveManager.HasChangedSave) WaitingLine.Tell(StringTable.Get("restore_complete"), StringTable.Get("restore_complete.text", CloudDataFailedAutoMerge.Summary(local_lastsave_date, Coins, Tokens)));
    }

    /// <summary>Statistics, the guided first run and the first page follow from the save.</summary>
    private void FollowSave()
    {
        Music.OnMusicVolumeChanged(MusicVolume);
        Sfx.OnVolumeChanged(SFXVolume);
        CountAnew();
        Tutorial.Configure();
        TellOfRestore();
        World.Guard("Choosing the first page", () => ManageIssues.instance?.Decide());
        GetReady();
    }

    /// <summary>What several computers have solved adds up, which the larger of their counts doesn't tell.</summary>
    private void CountAnew()
    {
        if (PuzzleDataManager.instance is not { } content) return;
        if (content.Issues.Count > 0 && StatisticsAreBehind()) content.RecomputeAllPuzzleStats();
        else content.BookCompletePages();
    }

    /// <summary>At home nothing is under way that would belong to one save or the other.</summary>
    private static IEnumerator GoHome()
    {
        ScreenTransitions.instance?.ShowHUB(HUBMode.Default, true);
        yield return Wait.Until(static () => GameState.currentState == GameState.STATE.ShowingHUB && Layers.PlayerIsFree);
    }
}
