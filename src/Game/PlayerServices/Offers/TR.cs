using System.Globalization;
using Gridwise.Platform;

namespace Gridwise.PlayerServices;

/// <summary>The publisher's surveys. Each one is rewarded as soon as it is completed, once for all of the player's computers.</summary>
public static class TR
{
    public static bool IsSurveyWallAvailable(PublishedOffer survey) =>
        Settings.Ads_TapResearch.Value && Settings.HasSurveys.Value && !Gifts.IsPaid(OccasionOf(survey.Name));

    public static void ShowSurveyWall(PublishedOffer survey) => SurveySheet.instance?.Show(survey);

    /// <summary>Credits the reward, and sends the answers as soon as possible.</summary>
    /// <param name="answers">The answers by question.</param>
    /// <returns>False if the player has already answered on another computer. Those answers count.</returns>
    public static bool Complete(PublishedOffer survey, IReadOnlyDictionary<string, string> answers)
    {
        // The ledger entry has the same name for coins and tokens.
        // Otherwise two offline computers could both pay, if the publisher changes the reward in between.
        if (!Gifts.Pay(OccasionOf(survey.Name), [], survey.Pay.Coins, survey.Pay.Tokens, "tapresearch"))
            return false;
        HelpshiftAssistant.Instance?.Send(SurveyAnswers.Folder + survey.Name, SurveyAnswers.Write(answers));
        Note(string.Create(CultureInfo.InvariantCulture, $"Received reward: \"{(survey.Pay.Coins > 0 ? "coins" : "tokens")}\" {survey.Pay.Value}"));
        return true;
    }

    /// <summary>Called when the account already has answers from another computer, where the survey was rewarded.</summary>
    public static void Answered(string survey) => Gifts.NotePaid(OccasionOf(survey));

    internal static void Opened()
    {
        Note("Survey wall opened");
        Firebase_Crashlytics.SetCustomKey("TR", "OnSurveyWallOpenedEvent");
    }

    internal static void Closed()
    {
        Note("Survey wall closed");
        Firebase_Crashlytics.SetCustomKey("TR", "OnSurveyWallClosedEvent");
    }

    private static void Note(string line) => HSX.Instance?.LogEvent(HSX.TapResearchEventsKey, line);

    private static string OccasionOf(string survey) => $"survey.{survey}";
}
