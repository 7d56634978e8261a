namespace Gridwise.PlayerServices;

/// <summary>The publisher's settings for asking for consent, from the document "PrivacyFlow" in the list "privacy".</summary>
/// <param name="killSwitch">Turns off all questions and all analytics.</param>
/// <param name="version">Replaces a configuration with a lower version and the same major version.</param>
/// <param name="privacyPolicyUrl">A web page to use instead of the game's own policy.</param>
/// <param name="privacyPolicyAndTargetedAdsPopupConfig">The question for all purposes together.</param>
/// <param name="revokePopupConfig">The question before targeted adverts are turned off.</param>
/// <param name="privacyPolicyPopupConfig">The request to accept the privacy policy.</param>
/// <param name="viewPopupConfig">The question about targeted adverts only.</param>
/// <param name="optInCountries">The countries where targeted adverts need consent; null for all.</param>
public sealed record PrivacyConfig(
    bool killSwitch,
    string version,
    string? privacyPolicyUrl = null,
    string? termsAndConditionsUrl = null,
    PrivacyConfig.Popup? privacyPolicyAndTargetedAdsPopupConfig = null,
    PrivacyConfig.Popup? revokePopupConfig = null,
    PrivacyConfig.Popup? privacyPolicyPopupConfig = null,
    PrivacyConfig.Popup? viewPopupConfig = null,
    IReadOnlyList<string>? optInCountries = null
)
{
    public static PrivacyConfig Own { get; } = new(false, "1.0");

    /// <summary>Null if the text is invalid; the log says why.</summary>
    public static PrivacyConfig? Read(string text)
    {
        var read = HandwrittenJson.Read<PrivacyConfig>(text, out var fault);
        if (fault.Length > 0)
            World.Current.Log.WarnOnce($"PrivacyFlow.json {(read is null ? "is left out" : "has a mistake")}. {fault}");
        if (read is null)
            return null;
        if (!read.Replaces(Own))
        {
            World.Current.Log.WarnOnce($"PrivacyFlow.json is left out. Its version has to be above {Own.version} and begin with the same number, such as 1.1.");
            return null;
        }
        var strange = new[] { read.privacyPolicyUrl, read.termsAndConditionsUrl }.FirstOrDefault(static address =>
            address is not null && WebBrowser.FindPage(address) is null
        );
        foreach (
            var doubt in new[]
            {
                strange is null ? "" : $"\"{strange}\" is no web page: it has to be like https://example.org/privacy.",
                PrivacyFlow.FindFault(read.optInCountries),
            }
        )
            if (doubt.Length > 0)
                World.Current.Log.WarnOnce($"PrivacyFlow.json has a mistake. {doubt}");
        return read;
    }

    public bool Replaces(PrivacyConfig other) =>
        Version.TryParse(version, out var mine) && Version.TryParse(other.version, out var theirs) && mine.Major == theirs.Major && mine > theirs;

    /// <param name="localisations">The texts by language.</param>
    /// <param name="google">The rules for showing it, by app; "" is for any other app.</param>
    /// <param name="id">The name under which its showings are counted. Without one, each popup is still counted by itself.</param>
    public sealed record Popup(IReadOnlyDictionary<string, Texts>? localisations = null, IReadOnlyDictionary<string, Rules>? google = null, string? id = null)
    {
        public Rules Holds => google?.GetValueOrDefault(App.BundleId) ?? google?.GetValueOrDefault("") ?? new();

        /// <summary>The popup's texts: the publisher's if given, otherwise the game's own.</summary>
        public static IReadOnlyList<string> Words(Popup? popup, params IReadOnlyList<string> own)
        {
            var language = World.Current.Localisation.Language.ToLowerInvariant();
            var theirs = (popup?.localisations?.GetValueOrDefault(language) ?? popup?.localisations?.GetValueOrDefault("english"))?.strings;
            return [.. own.Select((words, at) => theirs?.ElementAtOrDefault(at) is { Length: > 0 } given ? Text.Escape(given) : words)];
        }
    }

    /// <param name="maxShowCount">How often it is shown at most; 0 for no limit.</param>
    /// <param name="interSessionFrequency">Shows it only in every n-th session; 0 for the first session only.</param>
    /// <param name="intraSessionFrequency">Shows it only every n-th time that it is due within a session; 0 for the first time only.</param>
    public sealed record Rules(bool on = true, uint maxShowCount = 0, uint interSessionFrequency = 1, uint intraSessionFrequency = 1);

    public sealed record Texts(IReadOnlyList<string?>? strings = null);
}
