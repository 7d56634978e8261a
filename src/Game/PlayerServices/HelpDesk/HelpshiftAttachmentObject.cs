using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Gridwise.PlayerServices;

/// <summary>What the help desk gives to a player. Its names are those of the JSON.</summary>
public sealed class HelpshiftAttachmentObject
{
    public int addCoins { get; set; }
    public int addTokens { get; set; }
    public bool disableBanners { get; set; }
    public bool disableInterstitials { get; set; }
    public bool recomputeAchievements { get; set; }

    /// <summary>It is no gift, but what the player was promised for an offer: nobody has to open it.</summary>
    public bool payment { get; set; }

    public List<int>? unlockIssues { get; set; }
    public List<string>? bonusCards { get; set; }
    public string? restoreBackupSaveFile { get; set; }
    public string? restoreBackupSlot { get; set; }

    /// <summary>Commands, each a key and a value parted by a semicolon.</summary>
    public List<string>? actions { get; set; }

    /// <summary>What the help desk writes to it.</summary>
    public string? text { get; set; }

    /// <summary>Who writes, if it isn't the help desk.</summary>
    [JsonIgnore]
    public string? sender { get; set; }

    /// <summary>Under which it lies in the player's account; 0 for a gift from elsewhere.</summary>
    [JsonIgnore]
    public int number { get; set; }

    /// <summary>It brings back an earlier save. Whatever else it holds comes after that, or it would be lost with the save that goes.</summary>
    public bool RestoresSave => !string.IsNullOrEmpty(restoreBackupSaveFile) && !string.IsNullOrEmpty(restoreBackupSlot);

    /// <summary>The day on whose morning that save was laid aside. Its name begins with that, in 16 digits; null for the shorter names of earlier servers, which only have the 32 by chance.</summary>
    public DateTime? RestoredDay => restoreBackupSaveFile is { Length: 48 } file && long.TryParse(file.AsSpan(0, 16), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var ticks) && ticks > DateTime.UnixEpoch.Ticks && ticks < DateTime.MaxValue.Ticks
        ? new DateTime(ticks, DateTimeKind.Utc).ToLocalTime() : null;

    /// <summary>Something is in it.</summary>
    public bool Holds => RestoresSave || HoldsMore;

    /// <summary>Something that stays with the player's save.</summary>
    public bool HoldsMore => addCoins + addTokens > 0 || bonusCards is { Count: > 0 } || disableBanners || disableInterstitials || recomputeAchievements || unlockIssues is { Count: > 0 } || actions is { Count: > 0 };

    /// <summary>Reads a gift, without what makes no sense; null for one that can't be read.</summary>
    public static HelpshiftAttachmentObject? Read(string json, int number = 0)
    {
        try
        {
            if (JsonSerializer.Deserialize<HelpshiftAttachmentObject>(json) is not { } gift) return null;
            gift.number = number;
            return Gifts.Check(gift);
        }
        catch (JsonException problem)
        {
            World.Current.Log.WarnOnce($"A gift can't be read. {JsonTrouble.Tell(problem)}");
            return null;
        }
    }
}
