using System.Text.Json;
using Gridwise.Platform;
using Gridwise.Server.Data;
using Gridwise.Server.Running;
using Microsoft.EntityFrameworkCore;

namespace Gridwise.Server.Measuring;

/// <summary>Keeps what games tell of their players. A publisher reads it with SQL.</summary>
internal sealed class MeasurementStore(Magazine magazine, WriteTurn turn, DiskReserve disk, TimeProvider time)
{
    /// <summary>Two megabytes a day, and no more.</summary>
    private const int MostOfDay = 4_000, LargestParameters = 500;

    private const int LongestName = 60;

    private const string Amount = "value";

    private const double LargestNumber = 1e15;

    private const int LongestPower = 4;

    private static readonly TimeSpan Day = TimeSpan.FromDays(1);

    /// <summary>Skips measurements that can't be read, so that one of them doesn't hold up the rest.</summary>
    public async Task Keep(string owner, IReadOnlyList<Measurement> batch, CancellationToken end)
    {
        if (batch.Count > Measurement.MostAtOnce) throw Refusal.TooLarge;
        if (batch.Contains(null!)) throw Refusal.Unreadable;
        var now = time.GetUtcNow().UtcDateTime;
        var fresh = batch.Where(IsSound).Select(one => new SentMeasurement { Owner = owner, Time = one.Time.ToUniversalTime(), Name = one.Name, Parameters = one.Parameters.GetRawText(), Received = now })
            .DistinctBy(static one => one.Time).ToList();
        if (fresh.Count == 0) return;
        if (disk.IsReached) throw Refusal.TryAgain;
        using var mine = await turn.Take(end);
        var yesterday = now - Day;
        if (await magazine.Measurements.CountAsync(one => one.Owner == owner && one.Received > yesterday, end) + fresh.Count > MostOfDay) throw new Refusal("DayFull", StatusCodes.Status413PayloadTooLarge);
        var times = fresh.Select(static one => one.Time).ToList();
        var there = await magazine.Measurements.Where(one => one.Owner == owner && times.Contains(one.Time)).Select(static one => one.Time).ToListAsync(end);
        magazine.Measurements.AddRange(fresh.ExceptBy(there, static one => one.Time));
        await magazine.SaveChangesAsync(end);
    }

    public Task Forget(string owner, CancellationToken end) => magazine.Measurements.Where(one => one.Owner == owner).ExecuteDeleteAsync(end);

    /// <summary>One bad text would break every question that a publisher asks of all.</summary>
    private static bool IsSound(Measurement one) => one.Name.Length is > 0 and <= LongestName && one.Name.All(static sign => char.IsAsciiLetterOrDigit(sign) || sign == '_')
        && one.Parameters.ValueKind == JsonValueKind.Object && one.Parameters.GetRawText().Length <= LargestParameters && one.Parameters.EnumerateObject().All(IsSound);

    private static bool IsSound(JsonProperty parameter)
    {
        try
        {
            return !parameter.Name.Contains('\0') && parameter.Value.ValueKind switch
            {
                JsonValueKind.Number => IsSensible(parameter.Value),
                // Publishers add up amounts.
                JsonValueKind.String => !parameter.NameEquals(Amount) && !parameter.Value.GetString()!.Contains('\0'),
                var kind => kind == JsonValueKind.Null,
            };
        }
        catch (InvalidOperationException)
        {
            // Half a letter.
            return false;
        }
    }

    /// <summary>PostgreSQL can't read 1e-999999999, and ends the whole question.</summary>
    private static bool IsSensible(JsonElement number)
    {
        var text = number.GetRawText();
        return Math.Abs(number.GetDouble()) < LargestNumber && (text.IndexOfAny(['e', 'E']) is var power && (power < 0 || text.Length - power <= LongestPower));
    }
}
