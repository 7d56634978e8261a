namespace Gridwise.PlayerServices;

/// <summary>What a publisher can change of how the player is asked: the list "privacy" has it as "PrivacyFlow".</summary>
/// <param name="killSwitch">Nobody is asked, and nobody is measured.</param>
/// <param name="version">Holds in place of an older one with the same first number.</param>
/// <param name="privacyPolicyUrl">A page that takes the place of the game's own.</param>
/// <param name="privacyPolicyAndTargetedAdsPopupConfig">The question about all purposes.</param>
/// <param name="revokePopupConfig">The question before adverts stop being chosen for the player.</param>
/// <param name="privacyPolicyPopupConfig">That the policy was read.</param>
/// <param name="viewPopupConfig">The question about adverts alone.</param>
/// <param name="optInCountries">Where adverts may suit only players who have agreed. Without it that is everywhere.</param>
public sealed record PrivacyConfig(bool killSwitch, string version, string? privacyPolicyUrl = null, string? termsAndConditionsUrl = null,
    PrivacyConfig.Popup? privacyPolicyAndTargetedAdsPopupConfig = null, PrivacyConfig.Popup? revokePopupConfig = null, PrivacyConfig.Popup? privacyPolicyPopupConfig = null, PrivacyConfig.Popup? viewPopupConfig = null, IReadOnlyList<string>? optInCountries = null)
{
    public static PrivacyConfig Own { get; } = new(false, "1.0");

    /// <summary>Null for what can't be read; the log says where the mistake is.</summary>
    public static PrivacyConfig? Read(string text)
    {
        var read = JsonTrouble.Read<PrivacyConfig>(text, out var fault);
        if (fault.Length > 0) World.Current.Log.WarnOnce($"PrivacyFlow.json {(read is null ? "is left out" : "has a mistake")}. {fault}");
        if (read is null || read.Replaces(Own)) return read;
        World.Current.Log.WarnOnce($"PrivacyFlow.json is left out. Its version has to be above {Own.version} and begin with the same number, such as 1.1.");
        return null;
    }

    public bool Replaces(PrivacyConfig other) =>
        Version.TryParse(version, out var mine) && Version.TryParse(other.version, out var theirs) && mine.Major == theirs.Major && mine > theirs;

    /// <param name="localisations">The texts by language.</param>
    /// <param name="google">When it may show, by program; "" is for any.</param>
    /// <param name="id">The name under which it is counted.</param>
    public sealed record Popup(IReadOnlyDictionary<string, Texts>? localisations = null, IReadOnlyDictionary<string, Rules>? google = null, string? id = null)
    {
        public Rules Holds => google?.GetValueOrDefault("") ?? new();

        /// <summary>The game's own texts, each replaced by the publisher's if there is one.</summary>
        public static IReadOnlyList<string> Words(Popup? popup, params IReadOnlyList<string> own)
        {
            var language = World.Current.Localisation.Language.ToLowerInvariant();
            var theirs = (popup?.localisations?.GetValueOrDefault(language) ?? popup?.localisations?.GetValueOrDefault("english"))?.strings;
            return [.. own.Select((words, at) => theirs?.ElementAtOrDefault(at) is { Length: > 0 } given ? Text.Escape(given) : words)];
        }
    }

    /// <param name="maxShowCount">0 for no limit.</param>
    /// <param name="interSessionFrequency">It shows in every so many starts; 0 for the first alone.</param>
    /// <param name="intraSessionFrequency">The same with the times that it is due while the game is open.</param>
    public sealed record Rules(bool on = true, uint maxShowCount = 0, uint interSessionFrequency = 1, uint intraSessionFrequency = 1);

    public sealed record Texts(IReadOnlyList<string?>? strings = null);
}
