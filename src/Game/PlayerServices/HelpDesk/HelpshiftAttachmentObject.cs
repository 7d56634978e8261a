using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Gridwise.PlayerServices;

/// <summary>A gift from the help desk. The members are named as in the JSON.</summary>
public sealed class HelpshiftAttachmentObject
{
    public int addCoins { get; set; }
    public int addTokens { get; set; }
    public bool disableBanners { get; set; }
    public bool disableInterstitials { get; set; }
    public bool recomputeAchievements { get; set; }

    /// <summary>Whether this is a payment for an offer, which is credited without the player having to open it.</summary>
    public bool payment { get; set; }

    public List<int>? unlockIssues { get; set; }
    public List<string>? bonusCards { get; set; }
    public string? restoreBackupSaveFile { get; set; }
    public string? restoreBackupSlot { get; set; }

    /// <summary>Developer commands, each a key and a value separated by a semicolon.</summary>
    public List<string>? actions { get; set; }

    /// <summary>The help desk's message.</summary>
    public string? text { get; set; }

    /// <summary>The sender's name, if it isn't the help desk.</summary>
    [JsonIgnore]
    public string? sender { get; set; }

    /// <summary>The gift's number in the player's account; 0 if it comes from elsewhere.</summary>
    [JsonIgnore]
    public int number { get; set; }

    /// <summary>Whether the gift restores a backup. Everything else in it is credited after that, or it would be lost with the replaced save.</summary>
    public bool RestoresSave => !string.IsNullOrEmpty(restoreBackupSaveFile) && !string.IsNullOrEmpty(restoreBackupSlot);

    /// <summary>The day on which the backup was made. The file name begins with it as 16 hex digits; null for the shorter names of older servers,
    /// which are random.</summary>
    public DateTime? RestoredDay =>
        restoreBackupSaveFile is { Length: 48 } file
        && long.TryParse(file.AsSpan(0, 16), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var ticks)
        && ticks > DateTime.UnixEpoch.Ticks
        && ticks < DateTime.MaxValue.Ticks
            ? new DateTime(ticks, DateTimeKind.Utc).ToLocalTime()
            : null;

    /// <summary>Whether there is anything in the gift.</summary>
    public bool Holds => RestoresSave || HoldsMore;

    /// <summary>Whether there is anything in it besides a backup.</summary>
    public bool HoldsMore =>
        addCoins + addTokens > 0
        || bonusCards is { Count: > 0 }
        || disableBanners
        || disableInterstitials
        || recomputeAchievements
        || unlockIssues is { Count: > 0 }
        || actions is { Count: > 0 };

    /// <summary>Parses a gift and removes invalid parts; null if it can't be read.</summary>
    public static HelpshiftAttachmentObject? Read(string json, int number = 0)
    {
        try
        {
            if (JsonSerializer.Deserialize<HelpshiftAttachmentObject>(json) is not { } gift)
                return null;
            gift.number = number;
            return Gifts.Check(gift);
        }
        catch (JsonException problem)
        {
            World.Current.Log.WarnOnce($"A gift can't be read. {HandwrittenJson.Describe(problem)}");
            return null;
        }
    }
}
