using System.Collections;
using Gridwise.Platform;

namespace Gridwise.Player.Save;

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
        if (screens is not null) yield return screens;
        if (AwaitsChoice && AskForSave.Value is { } ask) yield return ask(false);
        else if (AwaitsChoice) ChooseSave(true);
        FollowSave();
    }

    /// <summary>Another save takes the place of the open one, such as another player's. Whatever is open closes and is written as by the window's button, and the game begins anew: so nothing of the one save can get into the other, and a power cut leaves one of the two.</summary>
    public void ReopenSave() => World.BeginAnew();

    /// <summary>Another game on this computer takes the place of the open one, which stays as it is.</summary>
    public void OpenOther()
    {
        CloudSaveManager.Owners.Change();
        ReopenSave();
    }

    /// <summary>When that game was played last, and what is in its purse; null where there is none.</summary>
    public static (string Date, int Coins, int Tokens)? LookAtOther()
    {
        if (CloudSaveManager.Owners.Other is not { } save) return null;
        var (coins, tokens) = (0, 0);
        decodeCurrencyString(World.Preferences.GetString($"{save}.{SaveKeys.Balances}"), ref tokens, ref coins);
        return (World.Preferences.GetString($"{save}.{SaveKeys.LastRun}"), coins, tokens);
    }

    /// <summary>What is in the purse of another save.</summary>
    public static (int Coins, int Tokens) PurseOf(IOtherComputer save)
    {
        var (coins, tokens) = (0, 0);
        decodeCurrencyString(save.Get(SaveKeys.Balances) ?? "", ref tokens, ref coins);
        return (coins, tokens);
    }

    /// <summary>Goes on with an earlier save that a gift brings back, on all of the player's computers.</summary>
    /// <returns>False when the disk refuses; then nothing has changed.</returns>
    /// <param name="recordsOf">What that save is to remember, by the records of the one that goes.</param>
    public async Task<bool> Restore(Firebase_FireStore.Found found, Func<IEnumerable<string>, IEnumerable<string>> recordsOf)
    {
        var preferences = World.Preferences;
        performSaveSettings();
        await preferences.Saving;
        if (preferences.Trouble is not null) return false;
        // A computer that has come only now is to go back too.
        await CloudSaveManager.Exchange();
        var records = CloudSaveManager.ReadFrom(found.Save!, static () => CloudSaveManager.GetList_S(SaveKeys.Actions, false));
        GoOnWith(found.Save!, [CloudSaveManager.ComputerName, .. CloudSaveManager.Values.Others, .. found.Computers], [.. records, .. recordsOf(RecordedActions).Select(Encrypt)], found.Beside);
        return true;
    }

    /// <summary>The game begins anew with another save in the place of this one.</summary>
    public void GoOnWith(IOtherComputer save, IEnumerable<string> replaced, IReadOnlyList<string>? records = null, IReadOnlyList<ComputerValues>? beside = null)
    {
        CloudSaveManager.GoOnWith(save, replaced, records, beside ?? []);
        SavingDisabled = true;
        ReopenSave();
    }

    /// <summary>The game begins anew without these parts of the save, for those who build it.</summary>
    public void BeginWithout(IEnumerable<string> keys)
    {
        performSaveSettings();
        foreach (var key in keys.ToList()) CloudSaveManager.Remove(key);
        SavingDisabled = true;
        ReopenSave();
    }

    /// <summary>Restarts the game with the save that was taken over. Saving stops first, as the features still hold the old save's values in memory.</summary>
    private void ReopenTaken()
    {
        performSaveSettings();
        SavingDisabled = true;
        ReopenSave();
    }

    /// <summary>Statistics, the guided first run and the first page follow from the save.</summary>
    private void FollowSave()
    {
        CountAnew();
        Opened.Tell();
        World.Guard("Choosing the first page", () => ManageIssues.instance?.Decide());
        GetReady();
    }

    /// <summary>Counts solved puzzles again if the statistics are behind: merging keeps the larger of two computers' counts, not their sum.</summary>
    private void CountAnew()
    {
        if (PuzzleDataManager.instance is not { } content) return;
        if (content.Issues.Count > 0 && StatisticsAreBehind()) content.RecomputeAllPuzzleStats();
        else content.BookCompletePages();
    }
}
