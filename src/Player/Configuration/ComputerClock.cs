using System.Globalization;

namespace Gridwise.Player.Configuration;

/// <summary>This computer's time and time zone, which support needs first when a player has lost a day.</summary>
public static class ComputerClock
{
    public static string Now => DateTimeOffset.Now.ToString("dd/MM HH:mm zzz", CultureInfo.InvariantCulture);

    public static string Zone => TimeZoneInfo.Local.Id;

    /// <summary>The time, the time zone and its daylight saving rules for this year, for the log.</summary>
    public static string Describe()
    {
        var (zone, now) = (TimeZoneInfo.Local, DateTime.UtcNow);
        var savesDaylight = zone.SupportsDaylightSavingTime;
        var rules = string.Concat(
            zone.GetAdjustmentRules()
                .Where(rule => rule.DateStart <= now && rule.DateEnd >= now)
                .Select(static rule =>
                    string.Create(CultureInfo.InvariantCulture, $"\n   Rule: Start={rule.DateStart:d}, End={rule.DateEnd:d}, Delta={rule.DaylightDelta}")
                )
        );
        return string.Create(
            CultureInfo.InvariantCulture,
            $"""
            ----------
            Local time {DateTime.Now:dd/MM/yyyy HH:mm:ss}, UTC {now:dd/MM/yyyy HH:mm:ss}
            Time zone {Zone}: {zone.DisplayName}, {zone.StandardName}, {zone.DaylightName}; daylight saving {savesDaylight}, offset {zone.BaseUtcOffset}{rules}
            ----------
            """
        );
    }
}
