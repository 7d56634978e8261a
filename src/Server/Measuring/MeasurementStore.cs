using System.Text.Json;
using Gridwise.Platform;
using Gridwise.Server.Data;
using Gridwise.Server.Running;
using Microsoft.EntityFrameworkCore;

namespace Gridwise.Server.Measuring;

/// <summary>Stores the usage data that games send. The publisher reads it with SQL.</summary>
internal sealed class MeasurementStore(Magazine magazine, WriteQueue turn, DiskReserve disk, TimeProvider time)
{
    /// <summary>The maximum number of measurements per day and the maximum size of their parameters, which is two megabytes in total.</summary>
    private const int MostOfDay = 4_000;
    private const int LargestParameters = 500;

    private const int LongestName = 60;

    private const string Amount = "value";

    private const double LargestNumber = 1e15;

    private const int LongestPower = 4;

    private static readonly TimeSpan Day = TimeSpan.FromDays(1);

    /// <summary>Stores measurements. Skips invalid ones, so that they don't block the rest.</summary>
    public async Task Keep(string owner, IReadOnlyList<Measurement> batch, CancellationToken end)
    {
        if (batch.Count > Measurement.MostAtOnce)
            throw RefusedException.TooLarge;
        if (batch.Contains(null!))
            throw RefusedException.Unreadable;
        var now = time.GetUtcNow().UtcDateTime;
        var fresh = batch
            .Where(IsSound)
            .Select(one => new SentMeasurement
            {
                Owner = owner,
                Time = one.Time.ToUniversalTime(),
                Name = one.Name,
                Parameters = one.Parameters.GetRawText(),
                Received = now,
            })
            .DistinctBy(static one => one.Time)
            .ToList();
        if (fresh.Count == 0)
            return;
        if (disk.IsReached)
            throw RefusedException.TryAgain;
        using var mine = await turn.Take(end);
        var yesterday = now - Day;
        if (await magazine.Measurements.CountAsync(one => one.Owner == owner && one.Received > yesterday, end) + fresh.Count > MostOfDay)
            throw new RefusedException("DayFull", StatusCodes.Status413PayloadTooLarge);
        var times = fresh.Select(static one => one.Time).ToList();
        var there = await magazine.Measurements.Where(one => one.Owner == owner && times.Contains(one.Time)).Select(static one => one.Time).ToListAsync(end);
        magazine.Measurements.AddRange(fresh.ExceptBy(there, static one => one.Time));
        await magazine.SaveChangesAsync(end);
    }

    public Task Forget(string owner, CancellationToken end) => magazine.Measurements.Where(one => one.Owner == owner).ExecuteDeleteAsync(end);

    /// <summary>Checks a measurement, as a single invalid one would break the publisher's queries over all data.</summary>
    private static bool IsSound(Measurement one) =>
        one.Name.Length is > 0 and <= LongestName
        && one.Name.All(static sign => char.IsAsciiLetterOrDigit(sign) || sign == '_')
        && one.Parameters.ValueKind == JsonValueKind.Object
        && one.Parameters.GetRawText().Length <= LargestParameters
        && one.Parameters.EnumerateObject().All(IsSound);

    private static bool IsSound(JsonProperty parameter)
    {
        try
        {
            return SurveyAnswers.IsPrintable(parameter.Name)
                && parameter.Value.ValueKind switch
                {
                    JsonValueKind.Number => IsSensible(parameter.Value),
                    // The amount has to be a number, as publishers calculate sums of it.
                    JsonValueKind.String => !parameter.NameEquals(Amount) && SurveyAnswers.IsPrintable(parameter.Value.GetString()!),
                    var kind => kind == JsonValueKind.Null,
                };
        }
        catch (InvalidOperationException)
        {
            // It contains half of a surrogate pair.
            return false;
        }
    }

    /// <summary>Checks that a number isn't too large or too precise.
    /// For example, PostgreSQL can't read 1e-999999999, and would cancel the whole query.</summary>
    private static bool IsSensible(JsonElement number)
    {
        var text = number.GetRawText();
        return Math.Abs(number.GetDouble()) < LargestNumber && (text.IndexOfAny(['e', 'E']) is var power && (power < 0 || text.Length - power <= LongestPower));
    }
}
