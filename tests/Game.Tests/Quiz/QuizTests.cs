using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Game.Tests.Pages;
using Gridwise.Pages;
using Gridwise.Player.Save;
using Gridwise.Rules;

namespace Gridwise.Game.Tests.Quiz;

public sealed class QuizTests
{
    public static TheoryData<string, Action<DailyPageScreen>, string> Quizzes =>
        new()
        {
            { "anagram", static page => page.PlaySnippet_Anagram("LIS TEN", "SILENT"), "SILENT" },
            // The first attempt is wrong and removed. There are two keys with the same letter, of which one is used.
            { "letters", static page => page.PlaySnippet_MissingLetters("A fruit", "oRANGe\rtk"), "EO\b\bOE" },
            { "question", static page => page.PlaySnippet_Question("The capital of Scotland?", "Glasgow\r=Edinburgh;Since 1437\rPerth"), "2" },
            { "riddle", static page => DailyPageScreen.ActivePageView!.dailySnippet.Panel.Clicked(), "" },
            { "unplayable", static page => page.PlaySnippet_MissingLetters("?", "onlyoneline"), "" },
        };

    [Theory]
    [MemberData(nameof(Quizzes), DisableDiscoveryEnumeration = true)]
    public void A_quiz_played_on_the_keyboard_is_kept_as_solved_and_leaves_the_page_free(string name, Action<DailyPageScreen> play, string typed)
    {
        using var magazine = new Magazine();
        magazine.Open(Magazine.Month, 13);
        var (driver, date) = (magazine.Driver, Magazine.Page.dailySnippet.SnippetDate);
        play(Magazine.Screen);
        driver.StepSeconds(1);
        foreach (var key in typed)
        {
            Assert.False(GameSaveManager.HasShownSnippet(date), name);
            if (key == '\b')
                driver.Press(Key.Backspace);
            else
                driver.Type(key.ToString());
            driver.Step(2);
        }
        driver.StepSeconds(5);
        Assert.True(GameSaveManager.HasShownSnippet(date), name);
        Assert.Null(Magazine.Screen.OpenQuiz);
        Assert.True(Magazine.Screen.pageSwipe.Enabled);
        driver.AssertNoErrors();
    }

    /// <summary>All tiles of a page open wherever they are clicked, but that mustn't give an answer away.</summary>
    [Theory]
    [InlineData(SnippetType.Question, true)]
    [InlineData(SnippetType.Riddle, false)]
    public void A_click_on_the_words_of_the_tile_opens_only_a_quiz(SnippetType type, bool opens)
    {
        using var magazine = new Magazine();
        magazine.Open(Magazine.Month, 13);
        var extra = Magazine.Page.dailySnippet;
        extra.Panel.Setup(type, false, null, "The capital of Scotland?", "Glasgow\r=Edinburgh\rPerth");
        magazine.Driver.Press(extra.Panel.Title);
        magazine.Driver.StepSeconds(1);
        Assert.Equal((opens, false), (Magazine.Screen.OpenQuiz is not null, GameSaveManager.HasShownSnippet(extra.SnippetDate)));
    }

    [Theory]
    [InlineData("")]
    [InlineData("1")]
    public void A_quiz_goes_with_its_page_and_solves_no_other(string answer)
    {
        using var magazine = new Magazine();
        magazine.Open(Magazine.Month, 13);
        var date = Magazine.Page.dailySnippet.SnippetDate;
        Magazine.Screen.PlaySnippet_Question("The capital of Scotland?", "Glasgow\r=Edinburgh\rPerth");
        magazine.Driver.StepSeconds(1);
        magazine.Driver.Type(answer);
        ScreenTransitions.instance!.GoHome();
        magazine.Driver.StepSeconds(3);
        magazine.Open(Magazine.Month, 12);
        Assert.Null(Magazine.Screen.OpenQuiz);
        magazine.Driver.StepSeconds(5);
        Assert.Equal(
            (answer.Length > 0, false),
            (GameSaveManager.HasShownSnippet(date), GameSaveManager.HasShownSnippet(Magazine.Page.dailySnippet.SnippetDate))
        );
        magazine.Driver.AssertNoErrors();
    }
}
