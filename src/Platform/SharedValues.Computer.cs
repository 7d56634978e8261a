namespace Gridwise.Platform;

/// <summary>Another computer's values, compared with these books.</summary>
public sealed partial class SharedValues
{
    private sealed class Computer(SharedValues books, string name, IReadOnlyDictionary<string, TimedValue> values) : IOtherComputer
    {
        public string Name { get; } = name;

        public IReadOnlyDictionary<string, TimedValue> Values { get; } = values;

        public long Latest { get; } = LatestOf(values);

        /// <summary>When it last wrote something other than a note of what it has taken. Otherwise two idle computers would answer each other for ever.</summary>
        public long LatestValue { get; } = values.Where(static value => value.Key == RunsKey || !IsBook(value.Key)).Select(static value => value.Value.Time).DefaultIfEmpty().Max();

        /// <summary>Up to when it has taken the values of each computer.</summary>
        public Dictionary<string, long> Taken { get; } = values.Where(static value => Cut(value.Key, TakenPrefix) is not null).ToDictionary(static value => value.Key[TakenPrefix.Length..], static value => Time(value.Value.Value));

        /// <summary>The runs that have gone into its values, its own too, by the name under which they wrote. The earliest versions only tell their own.</summary>
        public Dictionary<string, Runs> Known { get; } = RunsIn(name, values);

        /// <summary>Whether it has written since it was last seen, or a copy of it has.</summary>
        public bool IsNews => !IsApart && Latest > books.passed.GetValueOrDefault(Name) && (Latest > books.seen.GetValueOrDefault(Name) || HasUntil(books.known, Known, Name) < Always);

        /// <summary>Whether the player refused its save here, or one that it has taken.</summary>
        private bool IsApart => books.apart.Any(other => (other.Key == Name || Taken.ContainsKey(other.Key)) && TakenHere < other.Value);

        /// <summary>Up to when it has taken the values of this computer, under this name or a former one.</summary>
        public long TakenHere
        {
            get
            {
                lock (books.gate) return books.was.Select(former => Math.Min(former.Value, TakenFrom(former.Key))).Append(TakenFrom(books.Name)).Max();
            }
        }

        public bool IsKnown
        {
            get
            {
                // Both have gone on with the same earlier save.
                lock (books.gate) return books.TakenFrom(Name) > 0 || Get(ReplacedKey) is { } replaced && replaced == books.own.GetValueOrDefault(ReplacedKey)?.Value;
            }
        }

        public bool KnowsThis => TakenHere > 0;

        public string? Get(string key) => Values.GetValueOrDefault(key)?.Value;

        public bool Has(string computer, long moment)
        {
            lock (books.gate) return SharedValues.Has(Known, books.known, computer, moment, computer == books.Name ? TakenHere : TakenUntil(computer));
        }

        public bool IsHere(string computer, long moment)
        {
            lock (books.gate) return SharedValues.Has(books.known, Known, computer, moment, books.TakenFrom(computer));
        }

        public bool HasNews(string key)
        {
            lock (books.gate) return TimeOf(key) is var time && (time > Math.Max(books.seen.GetValueOrDefault(Name), books.TakenFrom(Name)) || !SharedValues.Has(books.known, Known, Name, time, Always));
        }

        /// <summary>Up to when it has all that is known here of a computer.</summary>
        public long TakenFrom(string computer) => Math.Min(TakenUntil(computer), HasUntil(Known, books.known, computer));

        public bool IsLatest(string key)
        {
            lock (books.gate) return TimeOf(key) is > 0 and var time && time > (books.own.GetValueOrDefault(key)?.Time ?? 0) && books.others.Values.All(other => other.TimeOf(key) <= time || other.IsApart);
        }

        public bool Knows(string key)
        {
            lock (books.gate)
                return books.own.TryGetValue(key, out var written) && TakenHere >= written.Time
                    && books.taken.All(other => TakenFrom(other.Key) >= other.Value);
        }

        private long TakenUntil(string computer) => computer == Name ? Always : Taken.GetValueOrDefault(computer);

        private long TimeOf(string key) => Values.GetValueOrDefault(key)?.Time ?? 0;
    }
}
