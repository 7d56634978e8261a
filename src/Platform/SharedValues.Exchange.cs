namespace Gridwise.Platform;

/// <summary>Exchanges values with the other computers through the shared store.</summary>
public sealed partial class SharedValues
{
    /// <summary>Reads the other computers' values, and writes this computer's saved ones. False if the store can't be reached in time.</summary>
    /// <param name="saved">Completes when the same values are on this computer's disk.
    /// Nothing is sent before that, as the others would be ahead after a power cut.</param>
    public Task<bool> Exchange(Task saved, CancellationToken end) => Go(true, saved, end);

    /// <summary>Only writes this computer's saved values, for a game that is closing.</summary>
    public Task<bool> Send(CancellationToken end) => Go(false, Task.CompletedTask, end);

    private Task<bool> Go(bool looks, Task saved, CancellationToken end)
    {
        if (store is null)
            return Task.FromResult(false);
        var going = PendingRequests.Count(Go(store, Task.WhenAll(exchange, saved), looks, end));
        exchange = going;
        return going;
    }

    private async Task<bool> Go(IKeyValueStore store, Task earlier, bool looks, CancellationToken end)
    {
        var (before, asked) = (changes, savedValues);
        await earlier.WaitAsync(end).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        // A copy of this data folder may have written under the same name. Read that first, as writing replaces it.
        if ((looks || !answered) && !await ReadFrom(store, end).ConfigureAwait(false))
            return false;
        if (Due() is not { } due || await WriteTo(store, due, end).ConfigureAwait(false))
            return true;
        // If writing has failed, a copy of this data folder may have written in between.
        return await ReadFrom(store, end).ConfigureAwait(false) && (Due() is not { } again || await WriteTo(store, again, end).ConfigureAwait(false));

        // The values to write, or null. A computer that meets others for the first time merges their values before it writes its own.
        ComputerValues? Due()
        {
            lock (gate)
            {
                var values = changes == before ? asked : savedValues;
                if (values is null || replaced.Contains(Name) || isStored && LatestOf(values) <= storedUntil)
                    return null;
                return looks && !isStored && others.Values.Any(static other => other is { IsKnown: false, KnowsThis: false, IsNews: true })
                    ? null
                    : new ComputerValues(Name, values);
            }
        }
    }

    private async Task<bool> ReadFrom(IKeyValueStore store, CancellationToken end)
    {
        if (end.IsCancellationRequested || await store.Read(end).ConfigureAwait(false) is not { } found)
            return false;
        lock (gate)
        {
            foreach (var computer in found)
                replaced.UnionWith(ReplacedBy(computer.Values));
            foreach (var name in replaced)
                others.Remove(name);
            foreach (var computer in found.Where(computer => !replaced.Contains(computer.Computer)).OrderByDescending(computer => computer.Computer == Name))
            {
                if (computer.Computer == Name && !IsCopy(computer.Values))
                    CompareWithStored(computer.Values);
                else
                    others[computer.Computer] = new Computer(
                        this,
                        computer.Computer,
                        Join(others.GetValueOrDefault(computer.Computer)?.Values, computer.Values)
                    );
            }
            // If the store was emptied or restored, values written by a copy of this computer may be missing.
            // Another save that has merged them still lists the copy's runs.
            if (
                others
                    .Values.Concat(toMergeOnce.Values)
                    .Select(other => other.RunsByComputer.GetValueOrDefault(Name))
                    .OfType<Runs>()
                    .Where(HasUnknownRuns)
                    .Select(ForkTime)
                    .DefaultIfEmpty(-1)
                    .Max()
                is >= 0
                    and var common
            )
                BecomeCopy(common);
            foreach (var other in others.Values)
                latest = Math.Max(latest, other.Latest);
            if (!answered)
                ForgetReaders(found);
            answered = true;
        }
        return true;
    }

    /// <summary>Forgets what computers have merged that have no save there any more. If there is a new one every day, this would fill the player's disk.
    /// One that returns writes its save again.</summary>
    private void ForgetReaders(IEnumerable<ComputerValues> found)
    {
        var there = found.Where(static computer => computer.Values.Count > 0).Select(static computer => computer.Computer).ToHashSet();
        foreach (var entry in mergedElsewhere.Keys.Where(entry => !there.Contains(entry.Split('.')[0])).ToList())
            mergedElsewhere.Remove(entry);
    }

    private async Task<bool> WriteTo(IKeyValueStore store, ComputerValues due, CancellationToken end)
    {
        if (!await store.Write(due, end).ConfigureAwait(false))
            return false;
        lock (gate)
            (isStored, storedUntil) = (true, LatestOf(due.Values));
        return true;
    }

    /// <summary>Whether the values stored under this computer's name come from a copy: from a copied data folder,
    /// or from this computer before an older folder was restored. If so, this computer takes another name.</summary>
    private bool IsCopy(IReadOnlyDictionary<string, TimedValue> found)
    {
        var told = RunsOf(found);
        if (!HasUnknownRuns(told) && (answered || LatestOf(found) <= savedUntil))
            return false;
        BecomeCopy(HasUnknownRuns(told) ? ForkTime(told) : savedUntil);
        return true;
    }

    /// <summary>Whether these runs contain anything that this computer doesn't know. Then a copy of it has written them.</summary>
    private bool HasUnknownRuns(Runs told) => told.Any(run => runsByComputer[Name].Lacks(run));

    /// <summary>The time of the fork: until then, this computer and its copy were identical.</summary>
    private long ForkTime(Runs told) =>
        told.Where(run => runsByComputer[Name].ContainsKey(run.Key))
            .Select(run => new[] { run.Value, runsByComputer[Name][run.Key] }.Where(static end => end is not (0 or Always)).DefaultIfEmpty(run.Key).Min())
            .DefaultIfEmpty()
            .Max();

    /// <param name="common">The time of the fork.</param>
    private void BecomeCopy(long common)
    {
        var (before, runs) = (Name, runsByComputer[Name]);
        formerNames[before] = readUntil[before] = common;
        runsByComputer[before] = new(runs.Where(run => run.Key <= common).Select(run => KeyValuePair.Create(run.Key, Math.Min(run.Value, common))));
        Write(TakenPrefix + before, Text(common));
        Write(HeardPrefix + before, runsByComputer[before].ToString());
        runsByComputer[Name = NewName()] = runs;
        (isStored, storedUntil) = (false, 0);
        changes++;
        if (savedValues is not null)
            savedValues = new Dictionary<string, TimedValue>(ownValues);
    }

    /// <summary>Compares the values with those that this computer has stored there.
    /// Earlier versions of the game change values without updating their times.</summary>
    private void CompareWithStored(IReadOnlyDictionary<string, TimedValue> left)
    {
        (isStored, storedUntil) = (true, LatestOf(left));
        foreach (var (key, value) in left)
        {
            if (key == RunsKey)
                continue;
            if (!ownValues.TryGetValue(key, out var known))
                ownValues[key] = value;
            else if (known.Time > value.Time)
                continue;
            else if (known.Value == value.Value)
                ownValues[key] = value;
            else
            {
                ownValues[key] = known with { Time = latest = Next() };
                changes++;
                savedValues = null;
            }
        }
    }

    private static Dictionary<string, TimedValue> Join(IReadOnlyDictionary<string, TimedValue>? before, IReadOnlyDictionary<string, TimedValue> now)
    {
        var all = new Dictionary<string, TimedValue>(now);
        foreach (var (key, value) in before ?? all)
            if (!all.TryGetValue(key, out var newer) || newer.Time < value.Time)
                all[key] = value;
        return all;
    }
}
