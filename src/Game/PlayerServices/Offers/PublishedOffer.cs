using System.Text.Json.Serialization;
using Gridwise.Platform;

namespace Gridwise.PlayerServices;

/// <summary>Something that pays, as a publisher writes it into the feed: a survey, or a page of the web.</summary>
public sealed class PublishedOffer
{
    private const int LongestTitle = 80, LongestButton = 60, MostButtons = 20;

    /// <summary>0 for not yet, 1 for computers that test, anything else for all.</summary>
    public int Published { get; init; }

    public string Title { get; init; } = "";

    /// <summary>Coins or tokens, written like a card.</summary>
    public string Pays { get; init; } = "";

    public IReadOnlyList<Question> Questions { get; init; } = [];

    /// <summary>The page of an offer that is no survey.</summary>
    public string Page { get; init; } = "";

    /// <summary>Shows by itself, once a day.</summary>
    public bool Daily { get; init; }

    /// <summary>The name of its file in the feed.</summary>
    [JsonIgnore]
    public string Name { get; private set; } = "";

    [JsonIgnore]
    public BonusCard Pay { get; private set; }

    [JsonIgnore]
    public bool IsSurvey => Questions.Count > 0;

    /// <param name="fault">Why there is none, or what else is wrong with it.</param>
    public static PublishedOffer? Read(string name, string text, out string fault)
    {
        if (JsonTrouble.Read<PublishedOffer>(text, out fault) is not { } read) return null;
        if (read.FindFault() is { Length: > 0 } wrong)
        {
            fault = wrong;
            return null;
        }
        (read.Name, read.Pay) = (name, BonusCard.Read(read.Pays)!.Value);
        return read;
    }

    private string FindFault()
    {
        if (Title is not { Length: > 0 and <= LongestTitle }) return "Its Title is missing or too long.";
        if (BonusCard.Read(Pays ?? "") is not { } pay || !(pay.Coins is > 0 and <= Gifting.MostCoins || pay.Tokens is > 0 and <= Gifting.MostTokens)) return $"Its Pays is no amount, such as TOKEN.20, up to {Gifting.MostCoins} coins or {Gifting.MostTokens} tokens.";
        if (Questions is { Count: 0 }) return WebBrowser.FindPage(Page) is not null ? "" : "It needs Questions, or a Page that begins with https.";
        if (Questions is null || Page is not "" || Questions.Count > SurveyAnswers.MostQuestions) return $"It can have a Page or up to {SurveyAnswers.MostQuestions} Questions.";
        if (Questions.Any(static question => question is not { Ask.Length: > 0 and <= SurveyAnswers.LongestQuestion, Answers: { Count: <= MostButtons } answers } || answers.Any(static answer => answer is not { Length: > 0 and <= LongestButton }))) return "The words of a question or answer are missing or too long.";
        return Questions.DistinctBy(static question => question.Ask).Count() == Questions.Count ? "" : "Two of its questions are the same.";
    }

    public sealed record Question(string Ask)
    {
        /// <summary>What the player can choose from; without any he writes.</summary>
        public IReadOnlyList<string> Answers { get; init; } = [];
    }
}
