using Gridwise.Game.Tests.Pages;
using Gridwise.Player.PlayerServices;
using Gridwise.Press.Publishing;
using Gridwise.Start;

namespace Gridwise.Game.Tests.Start;

public sealed class FeedCheckTests : IDisposable
{
    private const string Letter = """ "PublishStatus":2,"container":{"Height":420},"title":{"Message":"Hello"},"control":{"allowDelete":true}""";

    private const string Advert = """ "Published":2,"Formats":["banner"],"Title":"Garden week","Words":"Sixty new pictures.","Issue":91""";

    private readonly string folder = Directory.CreateTempSubdirectory("gridwise-feed-").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    /// <summary>Typical mistakes of publishers, each in a feed that is otherwise valid.</summary>
    [Theory]
    [InlineData("Events/Adjusted/20270128.json", """{"Published":2,"Start":"2027-01-29","Duration":7,}""", "Look at line 1")]
    [InlineData("Events/Adjusted/20270128.json", """{"Published":2,"Start":"29.01.2027","Duration":7}""", "\"Start\"")]
    [InlineData("Events/Adjusted/20270128.json", """{"Published":2,"Start":"2027-01-29"}""", "It needs a Start and a Duration")]
    [InlineData("Events/Adjusted/20270128.json", """{"Published":2,"Start":"2026-01-29","Duration":7}""", "days that are over")]
    [InlineData("Events/Adjusted/20270128.json", """{"Published":2,"Start":"2037-01-29","Duration":7}""", "until 2037-02-05")]
    [InlineData("Events/Adjusted/20270128.json", """{"Published":2,"Start":"2027-01-29","Duration":700}""", "until 2028-12-29")]
    [InlineData("Events/Adjusted/20270129.json", """{"Published":2,"EventDisabled":true}""", "There is no event 20270129")]
    [InlineData("notices/device_all/b.json", """{"ID":501,LETTER}""", "a has the number 501, too")]
    [InlineData("notices/device_all/b.json", """{LETTER}""", "It needs an ID")]
    [InlineData("notices/device_all/b.json", """{"ID":502,"PublishedStatus":2,"container":{}}""", "\"PublishedStatus\"")]
    [InlineData("notices/device_all/b.json", """{"ID":502,"PublishStatus":2,"container":{}}""", "It has no words")]
    [InlineData("notices/device_all/b.json", """{"ID":502,LETTER,"content":{"button":{"Action":"[opne.hub:specials]"}}}""", "There is no command \"opne.hub\"")]
    [InlineData(
        "notices/device_all/b.json",
        """{"ID":502,LETTER,"content":{"button":{"Action":"[play.pz:sudo.any,open.hub:special]"}}}""",
        "\"open.hub\" has no use for \"special\""
    )]
    [InlineData("notices/device_all/b.json", """{"ID":502,LETTER,"content":{"Description":"Gr""" + "\uFFFD" + """e"}}""", "isn't saved as UTF-8")]
    [InlineData("notices/device_all/b.json", """{"ID":502,LETTER,"content":{"Description":"Hello \ud83d\ude00"}}""", "U+1F600")]
    [InlineData("notices/device_all/b.json", """{"ID":502,LETTER,"content":{"button":{"Action":"[open.news:]"}}}""", "needs a Message")]
    [InlineData(
        "notices/device_all/b.json",
        """{"ID":502,LETTER,"content":{"button":{"Message":"Play","Action":"[open.event:20270129]"}}}""",
        "There is no event 20270129"
    )]
    [InlineData(
        "notices/device_all/b.json",
        """{"ID":502,LETTER,"content":{"button":{"Message":"Play","Action":"[unlock.pz:sudo.131.7]"}}}""",
        "has no use for"
    )]
    [InlineData(
        "notices/device_all/b.json",
        """{"ID":502,"PublishStatus":2,"container":{},"control":{"locations":["Germany"]}}""",
        "\"Germany\" is no country"
    )]
    [InlineData("notices/device-all/b.json", "{}", "Is it meant for notices/device_all?")]
    [InlineData("notices/device_all/b.json.txt", "{}", "Its name has to end in .json")]
    [InlineData("notices/revoked/b.json", "letter 501", "takes no notice back")]
    [InlineData("Values/daily_puzzle_cost_past.json", """{"none":{"token":3}}""", "no \"token\"")]
    [InlineData("Values/daily_puzzle_cost_past.json", """{"none":{"tokens":7}}""", "can't pay 7, however long they wait")]
    [InlineData("Values/daily_puzzle_cost_past.json", "", "It is empty")]
    [InlineData("Values/daily_puzzle_cost.json", """{"none":{"tokens":3}}""", "knows no setting daily_puzzle_cost")]
    [InlineData("Values/daily_puzzle_cost_past.json", """{"sudoku":{"tokens":3}}""", "only \"none\" counts")]
    [InlineData("Values/playmode_cost_quick.json", """{"none":{"coins":3}}""", "write \"unspecified\"")]
    [InlineData("Values/puzzlecomplete_reward_special.json", """{"none":{"tokens":8}}""", "bring no tokens")]
    [InlineData("Values/update_address.json", "\"example.org/gridwise\"", "has to be like \"https://example.org\"")]
    [InlineData("Values/latest_version.json", "1.3", "has to be like \"1.3\"")]
    [InlineData("Values/daily_puzzle_cost_past.json", """{"none":{"coins":50}}""", "coins don't count")]
    [InlineData("Events/Adjusted/20270118.json", """{"Published":3,"EventDisabled":true}""", "everybody gets it")]
    [InlineData("adverts/a.json", """{"Published":3,"Formats":["banner"],"Title":"Garden","Words":"","Issue":91}""", "everybody gets it")]
    [InlineData("offers/wishes.json", """{"Published":3,"Title":"Our club","Pays":"TOKEN.20","Page":"https://example.org"}""", "everybody gets it")]
    [InlineData("Values/server.json", "\"https://example.org\"", "belongs in google.json")]
    [InlineData("config/google.json", """{"1.0":{"currency_start_coin":500}}""", "knows no setting currency_start_coin")]
    [InlineData("privacy/PrivacyFlow.json", """{"version":"2.0"}""", "begin with the same number")]
    [InlineData("privacy/PrivacyFlow.json", """{"version":"1.1","optInCountries":["DE","Germany"]}""", "\"Germany\" is no country")]
    [InlineData("privacy/PrivacyFlow.json", """{"version":"1.1","optInCountries":["EU"]}""", "\"EU\" is no country")]
    [InlineData("privacy/PrivacyFlow.json", """{"version":"1.1","privacyPolicyUrl":"www.example.org/privacy"}""", "is no web page")]
    [InlineData("moregames/moregames.json", """{"games":[{"gameId":"gridwise","displayedGameIds":["mosaby"]}]}""", "There is no game \"mosaby\"")]
    [InlineData(
        "moregames/moregames.json",
        """{"games":[{"gameId":"gridwise","displayedGameIds":["foxolet"]},{"gameId":"foxolet","icon":"foxolet.png","googleStoreUrl":"https://example.org"}]}""",
        "foxolet needs a name"
    )]
    [InlineData(
        "moregames/moregames.json",
        """{"games":[{"gameId":"gridwise","displayedGameIds":["foxolet"]},{"gameId":"foxolet","icon":"foxolet.png","googleStoreUrl":"https://example.org","localisations":{"english":{"strings":["Foxolet"]}}}]}""",
        "The icon foxolet.png of another game is missing"
    )]
    [InlineData("adverts/b.json", """{ADVERT,"Action":"[open.hub:special]"}""", "\"open.hub\" has no use for \"special\"")]
    [InlineData(
        "adverts/b.json",
        """{"Published":2,"Formats":["banner"],"Title":"Garden","Words":"","Action":"[open.news:]"}""",
        "picture of the advert b is missing"
    )]
    [InlineData("adverts/b.json", """{"Published":2,"Formats":["banner"],"Title":"Garden","Words":"","Issue":999}""", "There is no issue 999")]
    [InlineData("adverts/a.JPG", "", "has to end in .jpg")]
    [InlineData("PuzzleData/94.db", "", "Publish it with the press")]
    [InlineData("PuzzleData/specialIssues/94.json", """[{"Filename":"94.db","dbID":94}]""", "94.db can't be fetched")]
    public void Each_mistake_is_told_in_one_sentence(string file, string text, string expected)
    {
        Write(
            "notices/device_all/a.json",
            """{"ID":501,LETTER,"content":{"button":{"Message":"Play","Action":"[play.pz:sudo.any,open.event:20270128]"},"link":{"Message":"Help","Action":"open.helpshift.Sudoku"}}}"""
        );
        Write("notices/testers/a.json", """{"deviceID":"STUDY1a2b3c4d"}""");
        Write("Events/Adjusted/20270118.json", """{"Published":2,"Start":"2027-01-19","Duration":7}""");
        Write("Values/daily_puzzle_cost_today.json", """{"none":{"tokens":3}}""");
        Write("Values/puzzlecomplete_reward_daily.json", """{"unspecified":{"tokens":4},"sudoku":{"coins":20,"tokens":5}}""");
        Write("Values/ABTestName.json", "\"blue\"");
        Write("config/google.json", """{"1.0":{"currency_start_coins":500}}""");
        Write("adverts/a.json", """{ADVERT}""");
        Write("offers/wishes.json", """{"Published":2,"Title":"Two minutes","Pays":"TOKEN.20","Questions":[{"Ask":"What do you miss?"}]}""");
        Write("privacy/PrivacyFlow.json", """{"version":"1.1","revokePopupConfig":{"google":{"":{"maxShowCount":2}}}}""");
        Write("switches/STUDY1a2b3c4d.json", """{"Enabled":true,"TestName":"blue","Settings":{"Game_Tutorial":false}}""");
        Write("moregames/moregames.json", """{"games":[{"gameId":"gridwise","displayedGameIds":[]}]}""");
        Assert.Equal("Games can use all of it.", Look());

        Write(file, text);
        Assert.Contains(expected, Look().Split(Environment.NewLine) is [var mistake, "There is one mistake."] ? mistake : Look());
    }

    /// <summary>If a list is added to the game, it must also be checked here.</summary>
    [Fact]
    public void All_lists_that_the_game_follows_are_looked_at()
    {
        using var magazine = new Magazine(null, "Firebase_Database");
        magazine.Driver.StepUntil(static () => Firebase_Database.Instance!.Lists.Contains(PublishedFolder.Specials), 30, "the lists");
        Assert.All(Firebase_Database.Instance!.Lists, static list => Assert.True(FeedCheck.Follows(list), list));
    }

    private void Write(string file, string text)
    {
        var path = Path.Combine(folder, file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text.Replace("LETTER", Letter).Replace("ADVERT", Advert));
    }

    private string Look()
    {
        using var output = new StringWriter();
        FeedCheck.Run(folder, output);
        return output.ToString().Trim();
    }
}
