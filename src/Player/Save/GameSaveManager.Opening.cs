using System.Collections;
using System.Text.Json;
using Gridwise.Platform;

namespace Gridwise.Player.Save;

/// <summary>Opens the player's save at the start, and restarts the game when another save replaces it.</summary>
public sealed partial class GameSaveManager
{
    /// <summary>Reads the save, merges those of the player's other computers, and updates everything that depends on it.</summary>
    /// <param name="screens">Builds the screens, which show the save and its open questions.</param>
    public IEnumerator OpenSave(IEnumerator? screens = null)
    {
        InitializeCloudSaves();
        DoInitialLocalLoad();
        World.Guard("Keeping begun issues", () => PuzzleDataManager.instance?.ShareBegunIssues());
        LoadFromCloud();
        if (screens is not null)
            yield return screens;
        if (AwaitsChoice && AskForSave.Value is { } ask)
            yield return ask();
        else if (AwaitsChoice)
            ChooseSave(true);
        FollowSave();
    }

    /// <summary>Restarts the game with another save, such as another player's.
    /// Everything is closed and saved as usual first, so that no values get from one save into the other, and a power cut leaves one of them intact.</summary>
    public void ReopenSave() => World.BeginAnew();

    /// <summary>Opens another save on this computer. The current one stays as it is.</summary>
    public void OpenOther()
    {
        CloudSaveManager.Owners.Change();
        ReopenSave();
    }

    /// <summary>The last date and the balances of the other save on this computer; null if there is none.</summary>
    public static (string Date, int Coins, int Tokens)? LookAtOther() => CloudSaveManager.Owners.Other is { } save ? LookAt(save) : null;

    /// <summary>The same of the save that the next new player takes over; null if no puzzle was opened there.</summary>
    public static (string Date, int Coins, int Tokens)? LookAtComputersOwn()
    {
        var save = CloudSaveManager.Owners.OfComputer;
        return Now.PuzzleTables.Keys.Any(name => World.Preferences.Has($"{save}.{CloudPuzzleTable.KeyOf(name)}")) ? LookAt(save) : null;
    }

    private static (string Date, int Coins, int Tokens) LookAt(string save)
    {
        var (coins, tokens) = (0, 0);
        decodeCurrencyString(World.Preferences.GetString($"{save}.{SaveKeys.Balances}"), ref tokens, ref coins);
        return (World.Preferences.GetString($"{save}.{SaveKeys.LastRun}"), coins, tokens);
    }

    /// <summary>The balances of another save.</summary>
    public static (int Coins, int Tokens) PurseOf(IOtherComputer save)
    {
        var (coins, tokens) = (0, 0);
        decodeCurrencyString(save.Get(SaveKeys.Balances) ?? "", ref tokens, ref coins);
        return (coins, tokens);
    }

    /// <summary>Replaces the save with a backup from a gift, on all of the player's computers.</summary>
    /// <returns>False if the disk can't be written to; then nothing has changed.</returns>
    /// <param name="recordsOf">Returns the actions that the backup has to record, given those recorded in the current save.</param>
    public async Task<bool> Restore(Firebase_FireStore.Found found, Func<IEnumerable<string>, IEnumerable<string>> recordsOf)
    {
        var preferences = World.Preferences;
        performSaveSettings();
        await preferences.Saving;
        if (preferences.Trouble is not null)
            return false;
        // Include computers that have only now joined.
        await CloudSaveManager.Exchange();
        var records = CloudSaveManager.ReadFrom(found.Save!, static () => CloudSaveManager.GetList_S(SaveKeys.Actions, false));
        var changes = HiddenSince(found.Save!);
        changes[SaveKeys.Actions] = JsonSerializer.Serialize(records.Concat(recordsOf(RecordedActions).Select(Encrypt)));
        SwitchTo(found.Save!, [CloudSaveManager.ComputerName, .. CloudSaveManager.Values.Others, .. found.Computers], changes, found.Beside);
        return true;
    }

    /// <summary>Adds what the publisher has hidden since an earlier save to what was hidden there, as that is no matter of the player's progress.</summary>
    private static Dictionary<string, string> HiddenSince(IOtherComputer earlier)
    {
        var hidden = new Dictionary<string, string>();
        foreach (var part in new SavePart[] { SaveParts.HiddenPuzzles, SaveParts.HiddenIssues, SaveParts.HiddenSnippets, SaveParts.HiddenTimes })
        {
            part.Merge(earlier.Get(part.Key) ?? "", earlier);
            hidden[part.Key] = part.Write()!;
        }
        return hidden;
    }

    /// <summary>Restarts the game with another save in place of this one.</summary>
    public void SwitchTo(
        IOtherComputer save,
        IEnumerable<string> replaced,
        IReadOnlyDictionary<string, string>? changes = null,
        IReadOnlyList<ComputerValues>? beside = null
    )
    {
        CloudSaveManager.SwitchTo(save, replaced, changes ?? new Dictionary<string, string>(), beside ?? []);
        SavingDisabled = true;
        ReopenSave();
    }

    /// <summary>Restarts the game without these parts of the save, for developers.</summary>
    public void BeginWithout(IEnumerable<string> keys)
    {
        performSaveSettings();
        foreach (var key in keys.ToList())
            CloudSaveManager.Remove(key);
        SavingDisabled = true;
        ReopenSave();
    }

    /// <summary>Restarts the game with the save that was just taken over.
    /// Saving is turned off first, as the features still have the old values in memory.</summary>
    private void ReopenTaken()
    {
        performSaveSettings();
        SavingDisabled = true;
        ReopenSave();
    }

    /// <summary>Updates what depends on the save: statistics, the tutorial and the first page.</summary>
    private void FollowSave()
    {
        CountAnew();
        Opened.Raise();
        World.Guard("Choosing the first page", () => ManageIssues.instance?.Decide());
        GetReady();
    }

    /// <summary>Recounts solved puzzles if the statistics are behind. Merging keeps the larger of two computers' counts, not their sum.</summary>
    private void CountAnew()
    {
        if (PuzzleDataManager.instance is not { } content)
            return;
        if (content.Issues.Count > 0 && StatisticsAreBehind())
            content.RecomputeAllPuzzleStats();
        else
            content.BookCompletePages();
    }
}
