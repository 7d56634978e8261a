namespace Gridwise.Platform;

/// <summary>The values of another computer, compared with what is known here.</summary>
public sealed partial class SharedValues
{
    private sealed class Computer(SharedValues books, string name, IReadOnlyDictionary<string, TimedValue> values) : IOtherComputer
    {
        public string Name { get; } = name;

        public IReadOnlyDictionary<string, TimedValue> Values { get; } = values;

        public long Latest { get; } = LatestOf(values);

        /// <summary>When it last wrote anything besides the times up to which it has read others.
        /// Without this distinction, two idle computers would answer each other forever.</summary>
        public long LatestValue { get; } = LatestValueOf(values);

        /// <summary>For each computer, the time up to which it has merged that one's values.</summary>
        public Dictionary<string, long> MergedUntil { get; } =
            values
                .Where(static value => Cut(value.Key, TakenPrefix) is not null)
                .ToDictionary(static value => value.Key[TakenPrefix.Length..], static value => Time(value.Value.Value));

        /// <summary>All runs of the game that are included in its values, by computer name. The earliest versions only list their own.</summary>
        public Dictionary<string, Runs> RunsByComputer { get; } = RunsIn(name, values);

        /// <summary>Whether it has written anything since its values were last read, or a copy of it has.</summary>
        public bool IsNews =>
            !IsRejected
            && Latest > books.unreadableUntil.GetValueOrDefault(Name)
            && (Latest > books.readUntil.GetValueOrDefault(Name) || HasUntil(books.runsByComputer, RunsByComputer, Name) < Always);

        /// <summary>Whether the player has rejected its save here, or one that it has merged.</summary>
        public bool IsRejected => books.rejectedAt.Any(other => (other.Key == Name || MergedUntil.ContainsKey(other.Key)) && MergedFromHere < other.Value);

        /// <summary>The time up to which it has merged this computer's values, under the current name or a former one.</summary>
        public long MergedFromHere
        {
            get
            {
                lock (books.gate)
                    return books.formerNames.Select(former => Math.Min(former.Value, MergedFrom(former.Key))).Append(MergedFrom(books.Name)).Max();
            }
        }

        public bool IsKnown
        {
            get
            {
                // Both computers continue from the same restored backup.
                lock (books.gate)
                    return books.MergedUntil(Name) > 0 || Get(ReplacedKey) is { } replaced && replaced == books.ownValues.GetValueOrDefault(ReplacedKey)?.Value;
            }
        }

        public bool KnowsThis => MergedFromHere > 0;

        /// <summary>Also true for a copy of a save that is known here. Nobody has merged it yet, but they have a past in common.</summary>
        public bool HasMet
        {
            get
            {
                if (IsKnown || KnowsThis)
                    return true;
                lock (books.gate)
                    return RunsByComputer.GetValueOrDefault(Name)?.Keys.Any(run => books.runsByComputer.Values.Any(runs => runs.ContainsKey(run))) == true;
            }
        }

        public string? Get(string key) => Values.GetValueOrDefault(key)?.Value;

        public bool Has(string computer, long moment)
        {
            lock (books.gate)
                return SharedValues.Has(RunsByComputer, books.runsByComputer, computer, moment, computer == books.Name ? MergedFromHere : ToldUntil(computer));
        }

        public bool IsHere(string computer, long moment)
        {
            lock (books.gate)
                return SharedValues.Has(books.runsByComputer, RunsByComputer, computer, moment, books.MergedUntil(computer));
        }

        public bool HasNews(string key)
        {
            lock (books.gate)
                return TimeOf(key) is var time
                    && (
                        time > Math.Max(books.readUntil.GetValueOrDefault(Name), books.MergedUntil(Name))
                        || !SharedValues.Has(books.runsByComputer, RunsByComputer, Name, time, Always)
                    );
        }

        /// <summary>The time up to which it has everything that is known here of a computer.</summary>
        public long MergedFrom(string computer) => Math.Min(ToldUntil(computer), HasUntil(RunsByComputer, books.runsByComputer, computer));

        public bool IsLatest(string key)
        {
            lock (books.gate)
                return TimeOf(key) is > 0 and var time
                    && time > (books.ownValues.GetValueOrDefault(key)?.Time ?? 0)
                    && books.others.Values.All(other => other.TimeOf(key) <= time || other.IsRejected);
        }

        public bool Knows(string key)
        {
            lock (books.gate)
                return books.ownValues.TryGetValue(key, out var written)
                    && MergedFromHere >= written.Time
                    && books.unsavedMerges.All(other => MergedFrom(other.Key) >= other.Value);
        }

        private long ToldUntil(string computer) => computer == Name ? Always : MergedUntil.GetValueOrDefault(computer);

        private long TimeOf(string key) => Values.GetValueOrDefault(key)?.Time ?? 0;
    }
}
