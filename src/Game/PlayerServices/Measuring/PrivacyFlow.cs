using System.Collections;
using ImGuiNET;

namespace Gridwise.PlayerServices;

/// <summary>What the player can consent to. Each purpose has its own answer.</summary>
public enum Purpose
{
    HowYouPlay,
    AdsThatSuit,
}

public enum TargetedAdsConsentState
{
    Unknown = 0,

    /// <summary>Consent isn't required where the player lives.</summary>
    NotApplicable = 100,
    ApplicableButNotDetermined = 200,
    ConsentGiven = 300,
    ConsentDenied = 400,
}

/// <summary>Manages the player's consent. Each purpose that applies is asked about once, and counts as declined until the player agrees.
/// Only for targeted adverts can a publisher limit that to certain countries.</summary>
public sealed class PrivacyFlow : Component
{
    private const int MinPuzzles = 10;

    internal const string List = "privacy";
    internal const string Document = "PrivacyFlow";

    private const string ConfigKey = "PrivacyFlow.json";
    private const string PublisherKey = "PrivacyFlow.Publisher";

    private static readonly LiveComponent<PrivacyFlow> Live = new();

    private readonly Dictionary<Purpose, SaveData> answers = [];
    private readonly Dictionary<string, uint> timesDue = [];

    public static PrivacyFlow? Instance => Live.Value;

    /// <summary>The player's country according to the system's settings, not from the network.</summary>
    public static string CountryCode => Localisation.Country;

    /// <summary>Whether the player lives in one of these countries.</summary>
    internal static bool IsHere(IEnumerable<string> countries) => countries.Contains(CountryCode, StringComparer.OrdinalIgnoreCase);

    /// <summary>An error message about the first of a publisher's countries that can't be one; "" if there is none.</summary>
    internal static string FindFault(IEnumerable<string>? countries)
    {
        // Computers say GB for the United Kingdom, and each country of the European Union by itself.
        var strange = countries
            ?.OfType<string>()
            .FirstOrDefault(static country => country.Length != 2 || !country.All(char.IsAsciiLetter) || country.ToUpperInvariant() is "UK" or "EU");
        return strange is null ? "" : $"\"{strange}\" is no country: write two letters, such as DE or GB.";
    }

    /// <summary>The name of the publisher who runs the server, as the server gives it; empty if it gives none.</summary>
    public static string Publisher => World.CurrentOrNull?.Preferences.GetString(PublisherKey) ?? "";

    /// <summary>Whether there are any targeted adverts.</summary>
    public bool TargetedAdsSettingIsExposed { get; set; }

    public bool TargetedAdsSettingState => IsOn(Purpose.AdsThatSuit);

    /// <summary>The configuration, with the publisher's changes.</summary>
    public PrivacyConfig Config { get; private set; } = PrivacyConfig.Own;

    /// <summary>The purposes that apply in this game.</summary>
    public IEnumerable<Purpose> Offered => Enum.GetValues<Purpose>().Where(IsOffered);

    /// <summary>Starts the game at once. The questions come later, one at a time.</summary>
    public static IEnumerator OnStart(Action action)
    {
        action();
        yield break;
    }

    /// <summary>Fills the placeholders in a help page: the server, the publisher, and how long data is kept.</summary>
    public static string Fill(string page) =>
        !page.Contains("{server}", StringComparison.Ordinal)
            ? page
            : page.Replace("{server}", Firebase_App.Server?.Address.Place.Host, StringComparison.Ordinal)
                .Replace(
                    "{publisher}",
                    Publisher.Length > 0 ? Publisher.ReplaceLineEndings(" ") : StringTable.Get("privacy_publisher"),
                    StringComparison.Ordinal
                )
                .Replace("{months}", Numbers.Text(Platform.Measurement.Months), StringComparison.Ordinal);

    /// <summary>Whether the player has this choice. Whoever has answered about targeted adverts keeps it when there are none,
    /// as the answer will count for the next one.</summary>
    public bool IsOffered(Purpose purpose) =>
        !Config.killSwitch
        && (
            purpose == Purpose.HowYouPlay
                ? Firebase_App.Available
                : TargetedAdsSettingIsExposed || answers[purpose].consentState != TargetedAdsConsentState.Unknown
        );

    public bool HasAgreed(Purpose purpose) => StateOf(purpose) is TargetedAdsConsentState.ConsentGiven or TargetedAdsConsentState.NotApplicable;

    /// <summary>The player's answer, or else the default for the player's country.</summary>
    private TargetedAdsConsentState StateOf(Purpose purpose)
    {
        var answer = answers[purpose].consentState;
        if (answer != TargetedAdsConsentState.Unknown || purpose != Purpose.AdsThatSuit || Config.optInCountries is not { } asked || CountryCode.Length == 0)
            return answer;
        return IsHere(asked) ? TargetedAdsConsentState.ApplicableButNotDetermined : TargetedAdsConsentState.NotApplicable;
    }

    /// <summary>Whether the player has agreed and the purpose applies here.</summary>
    public bool IsOn(Purpose purpose) => HasAgreed(purpose) && IsOffered(purpose);

    /// <summary>Stores the player's answer, which takes effect immediately.</summary>
    public void Choose(Purpose purpose, bool on)
    {
        var (answer, state) = (answers[purpose], on ? TargetedAdsConsentState.ConsentGiven : TargetedAdsConsentState.ConsentDenied);
        if (answer.consentState == state)
            return;
        if (purpose == Purpose.HowYouPlay && on)
            Firebase_Analytics.Instance?.Begin();
        answer.consentState = state;
        GameSave_Cloud.Save(answer);
        if (purpose == Purpose.HowYouPlay && !on)
            Firebase_Analytics.Instance?.End();
    }

    /// <summary>Whether the player is asked to confirm before a consent is withdrawn. The publisher's rules may skip that for adverts.</summary>
    public bool AsksBeforeEnd(Purpose purpose) => purpose != Purpose.AdsThatSuit || MayShow(Config.revokePopupConfig, "revoke");

    /// <summary>Whether the publisher's rules allow a popup to be shown now. If so, it is counted as shown.</summary>
    /// <param name="name">The name under which it is counted if the rules don't give one.</param>
    private bool MayShow(PrivacyConfig.Popup? popup, string name)
    {
        if (popup is null)
            return true;
        var (rules, record, id) = (popup.Holds, answers[Purpose.AdsThatSuit], popup.id ?? name);
        var (shown, due) = (record.popupShowCounts.GetValueOrDefault(id), timesDue.GetValueOrDefault(id));
        if (
            !rules.on
            || !IsTurn((uint)Math.Max(0, AppHistory.Instance.GetLaunchCount() - 1), rules.interSessionFrequency)
            || rules.maxShowCount > 0 && shown >= rules.maxShowCount
        )
            return false;
        timesDue[id] = due + 1;
        if (!IsTurn(due, rules.intraSessionFrequency))
            return false;
        record.popupShowCounts[id] = shown + 1;
        GameSave_Cloud.Save(record);
        return true;

        static bool IsTurn(uint before, uint frequency) => frequency == 0 ? before == 0 : before % frequency == 0;
    }

    /// <summary>Called when the player has accepted the publisher's policy.</summary>
    public void AcceptPolicy()
    {
        answers[Purpose.AdsThatSuit].accepted = true;
        GameSave_Cloud.Save(answers[Purpose.AdsThatSuit]);
    }

    public void ShowPrivacyPolicy() => ShowPage(Config.privacyPolicyUrl, Firebase_App.Available ? "privacy-server" : "privacy");

    public void ShowTermsAndConditions() => ShowPage(Config.termsAndConditionsUrl, "terms");

    /// <summary>Asks about everything that the player hasn't answered yet; null if there is nothing to ask.</summary>
    public Wait? Ask()
    {
        var open = Offered.Where(purpose => StateOf(purpose) is TargetedAdsConsentState.Unknown or TargetedAdsConsentState.ApplicableButNotDetermined).ToList();
        if (
            open.Count == 0
            || GameSaveManager.Stats.PuzzlesCompleted < MinPuzzles
            || AskPurposes.instance is not { } question
            || !MayShow(Config.privacyPolicyAndTargetedAdsPopupConfig, "")
        )
            return null;
        return question.Show(open).Closed;
    }

    protected override void OnCreated()
    {
        Live.Value = this;
        answers[Purpose.HowYouPlay] = GameSave_Cloud.PrepareObject<SaveData>("Measuring.1");
        answers[Purpose.AdsThatSuit] = GameSave_Cloud.PrepareObject<SaveData>("Common.Modules.PrivacyFlow.1");
        MessageQueue.Add(MessageKind.Consent, Ask);
        World.Developer.Add("Consent", DrawDeveloperPage, DeveloperLayer.Services);
    }

    protected override void OnStarted()
    {
        Take(World.Preferences.GetString(ConfigKey));
        Firebase_Database.Instance?.Listen(List, documents =>
        {
            if (documents.GetValueOrDefault(Document) is { } text && Take(text))
                World.Preferences.SetString(ConfigKey, text);
        });
        if (Firebase_Auth.Instance is { } accounts)
            accounts.handler_SignedIn += _ => LearnPublisher().Unattended();
    }

    private bool Take(string text)
    {
        if (text.Length == 0 || PrivacyConfig.Read(text) is not { } read || !read.Replaces(Config))
            return false;
        Config = read;
        return true;
    }

    private async Task LearnPublisher()
    {
        try
        {
            if (Firebase_App.Server is { } server)
                World.Preferences.SetString(PublisherKey, (await server.Offers()).Publisher ?? "");
        }
        catch (Platform.ServerException)
        {
            // Without an answer, the last known name stays.
        }
    }

    /// <summary>Opens the publisher's page in the browser if it is a valid web address, or else a page of the help.</summary>
    private static void ShowPage(string? address, string page)
    {
        if (address is null || !World.Browser.Open(address))
            HelpPages.instance?.Show(page);
    }

    private void DrawDeveloperPage()
    {
        CP.Text(
            $"Rules {Config.version}{(Config.killSwitch ? ", switched off" : "")}; "
                + $"country: {(CountryCode.Length > 0 ? CountryCode : "not known")}; publisher: {(Publisher.Length > 0 ? Publisher : "not known")}"
        );
        // Desktop systems have no such permission.
        CP.Text("Tracking across programs: NotDetermined");
        foreach (var (purpose, answer) in answers)
        {
            CP.Text($"{purpose}: {StateOf(purpose)}{(answer.accepted ? ", policy accepted" : "")}{(IsOffered(purpose) ? "" : ", nothing to ask about")}");
            foreach (
                var state in (TargetedAdsConsentState[])
                    [TargetedAdsConsentState.Unknown, TargetedAdsConsentState.ConsentGiven, TargetedAdsConsentState.ConsentDenied]
            )
            {
                if (state != default)
                    ImGui.SameLine();
                if (!ImGui.Button($"{state}##{purpose}"))
                    continue;
                if (state == TargetedAdsConsentState.Unknown)
                    answer.consentState = state;
                else
                    Choose(purpose, state == TargetedAdsConsentState.ConsentGiven);
            }
        }
        var targeted = TargetedAdsSettingIsExposed;
        if (ImGui.Checkbox("There are adverts for some players only", ref targeted))
            TargetedAdsSettingIsExposed = targeted;
        if (World.Developer.LeavesBy("Ask"))
            AskPurposes.instance?.Show([.. Offered]);
        ImGui.SameLine();
        if (World.Developer.LeavesBy("Privacy"))
            PrivacySheet.instance?.Show();
        if (World.Developer.LeavesBy("Show privacy policy popup"))
            PolicyPopup.instance?.ShowPrivacyPolicyPopup();
        ImGui.SameLine();
        if (World.Developer.LeavesBy("Show view popup"))
            PolicyPopup.instance?.ShowViewPopup();
    }

    private sealed class SaveData : SharedSaveObject
    {
        public TargetedAdsConsentState consentState;

        /// <summary>Whether the player has accepted the privacy policy.</summary>
        public bool accepted;

        /// <summary>How often each popup was shown, by its id.</summary>
        public Dictionary<string, uint> popupShowCounts = [];
    }
}
