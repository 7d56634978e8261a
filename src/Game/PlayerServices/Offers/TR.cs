using System.Globalization;
using Gridwise.Platform;

namespace Gridwise.PlayerServices;

/// <summary>The publisher's surveys. Each pays in the moment in which it is done, once on all of the player's computers.</summary>
public static class TR
{
    public static bool IsSurveyWallAvailable(PublishedOffer survey) => Settings.Ads_TapResearch.Value && Settings.HasSurveys.Value && !Gifts.IsPaid(OccasionOf(survey.Name));

    public static void ShowSurveyWall(PublishedOffer survey) => SurveySheet.instance?.Show(survey);

    /// <summary>Pays for the answers, and sends them as soon as that is possible.</summary>
    /// <param name="answers">By the words of their questions.</param>
    /// <returns>False when the player has answered on another computer meanwhile: those answers count.</returns>
    public static bool Complete(PublishedOffer survey, IReadOnlyDictionary<string, string> answers)
    {
        // The ledger calls it the same whatever it pays: a publisher may change that between two computers that are apart.
        if (!Gifts.Pay(OccasionOf(survey.Name), [], survey.Pay.Coins, survey.Pay.Tokens, "tapresearch")) return false;
        HelpshiftAssistant.Instance?.Send(SurveyAnswers.Folder + survey.Name, SurveyAnswers.Write(answers));
        Note(string.Create(CultureInfo.InvariantCulture, $"Received reward: \"{(survey.Pay.Coins > 0 ? "coins" : "tokens")}\" {survey.Pay.Value}"));
        return true;
    }

    /// <summary>The account has answers already, from another computer: there the survey has paid.</summary>
    public static void Answered(string survey) => Gifts.NotePaid(OccasionOf(survey));

    internal static void Note(string line) => HSX.Instance?.LogEvent(HSX.TapResearchEventsKey, line);

    private static string OccasionOf(string survey) => $"survey.{survey}";
}
