using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Gridwise.Server.Documents;

/// <summary>A gift in the format that games read. They ignore unknown names, so misspelt ones are refused here.</summary>
/// <param name="Actions">Commands, each with a key and a value separated by a semicolon.</param>
internal sealed record GiftRecord(
    int AddCoins = 0,
    int AddTokens = 0,
    IReadOnlyList<string?>? BonusCards = null,
    IReadOnlyList<int>? UnlockIssues = null,
    IReadOnlyList<string?>? Actions = null,
    bool DisableBanners = false,
    bool DisableInterstitials = false,
    bool RecomputeAchievements = false,
    string? RestoreBackupSaveFile = null,
    string? RestoreBackupSlot = null,
    string? Text = null
)
{
    public static readonly JsonSerializerOptions Form = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingDefault,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    [JsonIgnore]
    public bool IsEmpty =>
        this with { Text = null, BonusCards = null, UnlockIssues = null, Actions = null } == new GiftRecord()
        && BonusCards is not { Count: > 0 }
        && UnlockIssues is not { Count: > 0 }
        && Actions is not { Count: > 0 };
}
