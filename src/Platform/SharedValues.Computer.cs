namespace Gridwise.Platform;

/// <summary>What another computer has written, held against these books.</summary>
public sealed partial class SharedValues
{
    private sealed class Computer(SharedValues books, string name, IReadOnlyDictionary<string, TimedValue> values) : IOtherComputer
    {
        public string Name { get; } = name;

        public IReadOnlyDictionary<string, TimedValue> Values { get; } = values;

        public long Latest { get; } = LatestOf(values);

        /// <summary>When it last wrote something that is more than a note of what it has taken: two computers at rest would answer each other for ever.</summary>
        public long LatestValue { get; } = values.Where(static value => Cut(value.Key, TakenPrefix) is null).Select(static value => value.Value.Time).DefaultIfEmpty().Max();

        /// <summary>Up to when it has taken the values of each computer.</summary>
        public Dictionary<string, long> Taken { get; } = values.Where(static value => Cut(value.Key, TakenPrefix) is not null).ToDictionary(static value => value.Key[TakenPrefix.Length..], static value => Time(value.Value.Value));

        /// <summary>Whether it has written since it was last seen.</summary>
        public bool IsNews => !IsApart && Latest > Math.Max(books.seen.GetValueOrDefault(Name), books.passed.GetValueOrDefault(Name));

        /// <summary>Whether its save is one that the player doesn't want here, or goes on with such a one.</summary>
        private bool IsApart => books.apart.Any(other => (other.Key == Name || Taken.ContainsKey(other.Key)) && TakenHere < other.Value);

        /// <summary>Up to when it has taken the values of this computer, under this name or a former one.</summary>
        public long TakenHere
        {
            get
            {
                lock (books.gate) return books.was.Select(former => Math.Min(former.Value, Taken.GetValueOrDefault(former.Key))).Append(Taken.GetValueOrDefault(books.Name)).Append(books.was.GetValueOrDefault(Name)).Max();
            }
        }

        public bool IsKnown
        {
            get
            {
                // Two that go on with the same save have all of it in common.
                lock (books.gate) return books.TakenFrom(Name) > 0 || Get(ReplacedKey) is { } replaced && replaced == books.own.GetValueOrDefault(ReplacedKey)?.Value;
            }
        }

        public bool KnowsThis => TakenHere > 0;

        public string? Get(string key) => Values.GetValueOrDefault(key)?.Value;

        public bool Has(string computer, long moment) => computer == Name || moment <= (computer == books.Name ? TakenHere : Taken.GetValueOrDefault(computer));

        public bool HasNews(string key)
        {
            lock (books.gate) return TimeOf(key) > Math.Max(books.seen.GetValueOrDefault(Name), books.TakenFrom(Name));
        }

        public bool IsLatest(string key)
        {
            lock (books.gate) return TimeOf(key) is > 0 and var time && time > (books.own.GetValueOrDefault(key)?.Time ?? 0) && books.others.Values.All(other => other.TimeOf(key) <= time || other.IsApart);
        }

        public bool Knows(string key)
        {
            lock (books.gate)
                return books.own.TryGetValue(key, out var written) && TakenHere >= written.Time
                    && books.taken.All(other => other.Key == Name || Taken.GetValueOrDefault(other.Key) >= other.Value);
        }

        private long TimeOf(string key) => Values.GetValueOrDefault(key)?.Time ?? 0;
    }
}
