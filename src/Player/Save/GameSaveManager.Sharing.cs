using System.Collections;
using System.Globalization;
using Gridwise.Platform;

namespace Gridwise.Player.Save;

/// <summary>Merges this computer's save with those of the player's other computers, at the start and regularly while the game is open.</summary>
public sealed partial class GameSaveManager
{
    /// <summary>Seconds between exchanges with the other computers.</summary>
    private const float ShareEvery = 30;

    /// <summary>Seconds without input before the latest changes are sent.</summary>
    private const float RestBeforeTelling = 5;
    private const float RestBeforeCopying = 15;

    private IOtherComputer? undecided;
    private Routine? sharing;

    /// <summary>Whether there are saved changes that haven't been sent yet.</summary>
    private bool untold;

    public string local_lastsave_date => CloudSaveManager.GetString(SaveKeys.LastRun, true);

    public string cloud_lastsave_date => undecided?.Get(SaveKeys.LastRun) ?? "";

    /// <summary>Whether the two balances can't be merged, so that the player has to choose one of the saves.</summary>
    public bool AwaitsChoice => undecided is not null;

    /// <summary>The balances of the other save.</summary>
    public (int Coins, int Tokens) SharedPurse => (Now.CloudCoins, Now.CloudTokens);

    /// <summary>Merges everything that other computers have written since they were last read.</summary>
    /// <returns>What has changed here.</returns>
    public SettingsChanged LoadFromCloud()
    {
        var changed = SettingsChanged.Nothing;
        foreach (var other in CloudSaveManager.News)
        {
            if (AwaitsChoice)
                break;
            if (CloudSaveManager.Values.GiveUp(other) is { } all)
                CloudSaveManager.Set(SharedValues.ReplacedKey, all);
            else
                changed |= TryTakeOver(other);
        }
        Done_CloudLoad = true;
        return changed;
    }

    /// <summary>Keeps this computer's save or the other one, as chosen by the player. If the other one replaces it during play, the game restarts.</summary>
    public void ChooseSave(bool keepLocal)
    {
        if (undecided is not { } other)
            return;
        if (keepLocal)
            CloudSaveManager.Values.Reject(other);
        else
        {
            TakeWhole(other);
            CloudSaveManager.NoteSeen(other);
        }
        undecided = null;
        SavingDisabled = false;
        if (!keepLocal && PlayerActivity.Current.IsPlaying)
            ReopenTaken();
        else
            ForceSave();
    }

    private void TakeWhole(IOtherComputer other)
    {
        Cloud_ClearAllLocalData();
        defaultSaveData = Now.ReadOnce = true;
        var whole = new WholeSave(other);
        CloudSaveManager.ReadFrom(whole, () => TakeOver(whole));
        PuzzleDataManager.instance?.RecomputeAllPuzzleStats();
    }

    private void Share()
    {
        if (sharing is not { Done: false })
            sharing = Run(ShareInPlay());
    }

    private void ShareIfCutOff()
    {
        if (!CloudSaveManager.IsInUse())
            Share();
    }

    /// <summary>Call this after a player has signed in or out.
    /// Shares the save through the new account or folder, or restarts with another save if this one belongs to somebody else.</summary>
    public void FollowPlayer()
    {
        if (CloudSaveManager.FollowsPlayer)
            return;
        if (CloudSaveManager.IsOfAnother)
        {
            ReopenSave();
            return;
        }
        performSaveSettings();
        CloudSaveManager.Initialize(true);
        // Write everything to the new place, even if nothing changes any more.
        performSaveSettings();
        Share();
    }

    /// <summary>Sends the latest changes once the player pauses.</summary>
    private void TellWhenQuiet()
    {
        if (untold && PlayerActivity.Current.Rest >= (Firebase_FireStoreV2.IsLoadingEnabled ? RestBeforeTelling : RestBeforeCopying))
            Run(Tell());
    }

    private IEnumerator Tell()
    {
        untold = false;
        var (telling, copying) = (CloudSaveManager.Exchange(), CloudSaveManager.LeaveCopy());
        yield return telling;
        yield return copying;
        if (telling.Result && copying.Result)
            yield break;
        yield return Wait.Seconds(ShareEvery);
        untold = true;
    }

    private IEnumerator ShareInPlay()
    {
        if (needsSaving || CloudSaveManager.LocalDirty)
            performSaveSettings();
        CloudSaveManager.TakeReplacement();
        yield return CloudSaveManager.Exchange();
        if (CloudSaveManager.Values.Successor is { } successor && CanRead(successor))
        {
            yield return Wait.Until(static () => PlayerActivity.Current.IsQuiet);
            SwitchTo(successor, []);
            yield break;
        }
        if (AwaitsChoice || CloudSaveManager.News.Count == 0)
            yield break;
        yield return Wait.Until(static () => PlayerActivity.Current.IsQuiet);
        var purse = (Coins, Tokens);
        var changed = LoadFromCloud();
        MergeEventNews();
        // Merging thousands of puzzles is enough work for one frame.
        yield return null;
        if (AwaitsChoice)
            yield return AskForSave.Value?.Invoke();
        else
            ShowChanges(changed, purse != (Coins, Tokens));
    }

    private void ShowChanges(SettingsChanged changed, bool purseChanged)
    {
        if (changed.HasFlag(SettingsChanged.Stats))
        {
            CountAnew();
            Stats.ComputeXP();
        }
        NewsTaken.Raise(changed);
        if (!purseChanged)
            return;
        UpdateCoinsTokens(true, true);
        PurseCame.Raise();
    }

    /// <summary>Whether the other save has the same format. A later version's could be misunderstood.</summary>
    internal static bool CanRead(IOtherComputer other) => other.Get(SaveKeys.Version) == SaveSettingsVersion.ToString(CultureInfo.InvariantCulture);

    /// <summary>Merges another computer's save. If something in it makes that fail, it is ignored for now, as this game has to start all the same.</summary>
    private SettingsChanged TryTakeOver(IOtherComputer other)
    {
        try
        {
            return CloudSaveManager.ReadFrom(other, () => TakeOver(other));
        }
        catch (Exception problem)
        {
            World.Log.Error($"The save of {other.Name} can't be merged", problem);
            CloudSaveManager.Values.Ignore(other);
            return SettingsChanged.Nothing;
        }
    }

    private SettingsChanged TakeOver(IOtherComputer other)
    {
        if (!CanRead(other))
        {
            CloudSaveManager.Values.Ignore(other);
            return SettingsChanged.Nothing;
        }
        // Balances can only be merged together with their ledgers.
        var ledgers = Transactions.Compare(other);
        if (ReadPurse(other, ledgers) is not { } purse)
        {
            undecided = other;
            SavingDisabled = true;
            return SettingsChanged.Nothing;
        }
        var changed = MergeParts(other);
        if (other.HasNews(SaveKeys.Boosts) && rewards.TakeLongerBoosts(other.Get(SaveKeys.Boosts) ?? ""))
            changed |= SettingsChanged.HelperCosts;
        NewsRead.Raise();
        GameSave_Cloud.TakeLatest();
        foreach (var (name, table) in Now.PuzzleTables)
        {
            var key = CloudPuzzleTable.KeyOf(name);
            if (CloudSaveManager.HasNews(key) && TakeOverPuzzles(table, CloudSaveManager.GetDictionary_IS(key, false)))
                changed |= SettingsChanged.Stats;
        }
        var (cards, levels) = (rewards.GetAvailableSaveData(), Stats.AchievementLevels);
        MergeLedgers(other, ledgers, purse);
        if (rewards.GetAvailableSaveData() != cards)
            changed |= SettingsChanged.HelperCosts;
        TakeOverStatistics(ledgers, levels);
        defaultSaveData = false;
        Now.LoadedSettings = CloudSaveAvailable = true;
        CloudSaveManager.NoteSeen(other);
        needsSaving |= changed != SettingsChanged.Nothing;
        return changed;
    }

    /// <summary>Merges the balances and their ledgers, and with them the bonus cards and the suggestions.</summary>
    private static void MergeLedgers(IOtherComputer other, Transactions.Comparison ledgers, (int Coins, int Tokens) purse)
    {
        var (cards, followed, toPrize) = (rewards.GetAvailableSaveData(), tasks.GetSaveData(), tasks.tasksRemainingBeforePrize);
        // Comparing the list of cards isn't enough: it is the same again after a card was used and an equal one won.
        var (knowsCards, knowsTasks) = (
            ledgers.TheyKnowAll && Knows(other, SaveKeys.Cards, cards),
            ledgers.TheyKnowAll && Knows(other, SaveKeys.Suggestions, followed)
        );
        var strangers = ledgers.AreStrangers;
        Money.Set(new(purse.Coins, purse.Tokens));
        ledgers.Merge();
        Transactions.WriteOff(-purse.Coins, -purse.Tokens);
        // The ledger has now replayed which cards were won and used, and how many suggestions were followed.
        // If the other computer knows everything from here, its own lists are complete, and simpler to take over.
        if (knowsCards)
            ReadCards(false);
        else if (strangers)
            rewards.MergeCards(cards, CloudSaveManager.GetString(SaveKeys.Cards, false), ledgers.SameCards);
        if (knowsTasks || strangers)
            ReadTasks(false);
        if (ledgers.GoesOnThere && !strangers)
        {
            ReadCards(false);
            ReadTasks(false);
            ledgers.ReplayOwn();
        }
        if (strangers && toPrize < tasks.tasksRemainingBeforePrize)
            tasks.RestoreSaveData(followed);
    }

    /// <param name="levels">The levels of this computer's achievements before the ledgers were merged.</param>
    private void TakeOverStatistics(Transactions.Comparison ledgers, int[] levels)
    {
        if (!CloudSaveManager.HasNews(SaveKeys.Statistics, SaveKeys.Experience) || ReadStatistics(false) is not { } statistics)
            return;
        if (defaultSaveData)
            Now.Stats = statistics;
        else
        {
            var theirLevels = statistics.AchievementLevels;
            if (ledgers.GoesOnThere)
                ledgers.CountOwn(statistics);
            Stats.Merge(statistics);
            PuzzleReward.CreditLevels(levels, theirLevels);
        }
        Stats.XP_NeedsSaving = true;
    }

    /// <summary>Reads the other balances and returns the merged ones; null if the two contradict each other.</summary>
    private static (int Coins, int Tokens)? ReadPurse(IOtherComputer other, Transactions.Comparison ledgers)
    {
        // Check the ledger, too, as the balance can be the same after several changes.
        if (!CloudSaveManager.HasNews(SaveKeys.Balances, SaveKeys.Ledger))
            return (Coins, Tokens);
        (Now.CloudCoins, Now.CloudTokens) = (Coins, Tokens);
        decodeCurrencyString(CloudSaveManager.GetString(SaveKeys.Balances, false), ref Now.CloudTokens, ref Now.CloudCoins);
        // If the other computer knows everything earned and spent here, its balance includes both.
        // Comparing balances isn't enough: they can be the same after several changes.
        return ledgers.TheyKnowAll && Knows(other, SaveKeys.Balances, WriteBalances())
            ? (Now.CloudCoins - Money.Uncollected.Coins, Now.CloudTokens - Money.Uncollected.Tokens)
            : ledgers.Together(Now.CloudCoins, Now.CloudTokens, Coins, Tokens);
    }

    /// <summary>Whether the other computer has read this value as it is here now. Then its own value is newer.</summary>
    private static bool Knows(IOtherComputer other, string key, string value) => other.Knows(key) && CloudSaveManager.GetString(key, true) == value;

    private static bool TakeOverPuzzles(CloudPuzzleTable table, Dictionary<int, string> theirs)
    {
        var changed = table.Merge(theirs);
        foreach (var id in changed)
        {
            if (PlayerActivity.Current.IsPlaying)
                PuzzleCame.Raise((table.puzzleType, id));
            else
                PuzzleDataManager.instance?.RemotePuzzleSaveChanged(table.puzzleType, id);
        }
        return changed.Count > 0;
    }

    /// <summary>Wraps another computer's save so that all its values count as new.</summary>
    private sealed class WholeSave(IOtherComputer other) : IOtherComputer
    {
        public string Name => other.Name;

        public string? Get(string key) => other.Get(key);

        public bool Has(string computer, long moment) => other.Has(computer, moment);

        public bool IsHere(string computer, long moment) => other.IsHere(computer, moment);

        public bool IsKnown => false;

        public bool KnowsThis => false;

        public bool HasNews(string key) => Get(key) is not null;

        public bool IsLatest(string key) => HasNews(key);

        public bool Knows(string key) => false;
    }
}
