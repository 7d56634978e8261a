using Gridwise.AppFrame;
using Gridwise.Game.Tests.Pages;
using Gridwise.Player.Save;

namespace Gridwise.Game.Tests.Save;

/// <summary>If the save can't be written to disk, for any reason, the player is told.</summary>
public sealed class DiskTroubleTests
{
    [Fact]
    public void Who_plays_while_nothing_can_be_written_is_told_and_saved_as_soon_as_it_can()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        driver.World.Preferences.Finish();
        // Create a folder with the name of the file that is to be written.
        var obstacle = Directory.CreateDirectory(Path.Combine(driver.Folder, "preferences.json.next"));
        GameSaveManager.add_Coins(17);
        driver.StepUntil(() => driver.TryFind("Gridwise can't write") is not null, 10, "word of the trouble");
        driver.StepSeconds(1);
        driver.Press("All right");
        driver.StepSeconds(5);
        Assert.Null(driver.TryFind("Gridwise can't write"));

        obstacle.Delete();
        driver.StepUntil(() => driver.World.Preferences.Trouble is null, 10, "another try");
        driver.Kill();
        driver.Begin();
        driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        Assert.Equal(GameSaveManager.default_coins + 17, GameSaveManager.Coins);
    }

    [Fact]
    public void Who_has_lost_the_save_and_the_one_before_it_reads_where_they_are()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        driver.Close();
        foreach (var file in Directory.GetFiles(driver.Folder, "preferences.json*"))
            File.WriteAllText(file, "spoilt");
        driver.Begin();
        driver.StepUntil(() => driver.TryFind("Your save can't be read") is not null, 20, "word of the loss");
        Assert.NotEmpty(Directory.GetFiles(driver.Folder, "*.damaged-*"));
        Assert.Contains(driver.Words, words => words.Contains(driver.Folder));
        driver.StepSeconds(1);
        driver.Press("All right");
        driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
    }
}
