using System.Text.Json.Serialization;
using Gridwise.Platform;

namespace Gridwise.PlayerServices;

/// <summary>An offer from the publisher's feed that rewards the player: a survey, or a web page.</summary>
public sealed class PublishedOffer
{
    private const int LongestTitle = 80;
    private const int LongestButton = 60;
    private const int MostButtons = 20;

    /// <summary>0 for nobody yet, 1 for testers, anything else for everybody.</summary>
    public int Published { get; init; }

    public string Title { get; init; } = "";

    /// <summary>The reward in coins or tokens, written like a bonus card, such as "TOKEN.20".</summary>
    public string Pays { get; init; } = "";

    public IReadOnlyList<Question> Questions { get; init; } = [];

    /// <summary>The web page, if the offer isn't a survey.</summary>
    public string Page { get; init; } = "";

    /// <summary>Whether the offer opens by itself, once a day.</summary>
    public bool Daily { get; init; }

    /// <summary>The name of the offer's file in the feed.</summary>
    [JsonIgnore]
    public string Name { get; private set; } = "";

    [JsonIgnore]
    public BonusCard Pay { get; private set; }

    [JsonIgnore]
    public bool IsSurvey => Questions.Count > 0;

    /// <param name="fault">Why the offer is invalid, or a mistake that doesn't prevent its use.</param>
    public static PublishedOffer? Read(string name, string text, out string fault)
    {
        if (HandwrittenJson.Read<PublishedOffer>(text, out fault) is not { } read)
            return null;
        if (read.FindFault() is { Length: > 0 } wrong)
        {
            fault = wrong;
            return null;
        }
        if (fault.Length == 0)
            fault = Firebase_Database.FindFault(read.Published);
        (read.Name, read.Pay) = (name, BonusCard.Read(read.Pays)!.Value);
        return read;
    }

    private string FindFault()
    {
        if (Title is not { Length: > 0 and <= LongestTitle })
            return "Its Title is missing or too long.";
        if (BonusCard.Read(Pays ?? "") is not { } pay || !(pay.Coins is > 0 and <= Gifting.MostCoins || pay.Tokens is > 0 and <= Gifting.MostTokens))
            return $"Its Pays is no amount, such as TOKEN.20, up to {Gifting.MostCoins} coins or {Gifting.MostTokens} tokens.";
        if (Questions is { Count: 0 })
            return WebBrowser.FindPage(Page) is not null ? "" : "It needs Questions, or a Page that begins with https.";
        if (Questions is null || Page is not "" || Questions.Count > SurveyAnswers.MostQuestions)
            return $"It can have a Page or up to {SurveyAnswers.MostQuestions} Questions.";
        if (
            Questions.Any(static question =>
                question is not { Ask.Length: > 0 and <= SurveyAnswers.LongestQuestion, Answers: { Count: <= MostButtons } answers }
                || answers.Any(static answer => answer is not { Length: > 0 and <= LongestButton })
            )
        )
            return "The words of a question or answer are missing or too long.";
        return Questions.DistinctBy(static question => question.Ask).Count() == Questions.Count ? "" : "Two of its questions are the same.";
    }

    public sealed record Question(string Ask)
    {
        /// <summary>The answers to choose from; if empty, the player types one.</summary>
        public IReadOnlyList<string> Answers { get; init; } = [];
    }
}
