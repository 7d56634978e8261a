using Gridwise.Engine.Testing;

namespace Gridwise.Engine.Tests;

public sealed class PreferencesTests
{
    [Fact]
    public void What_was_saved_outlives_a_power_cut()
    {
        using var driver = new Driver();
        var letters = string.Concat(Enumerable.Range(0, 5000).Select(static line => $"{line}\"é😀\\"));
        driver.World.Preferences.SetString("letters", letters);
        driver.World.Preferences.SetInt("coins", 42);
        driver.World.Preferences.SetFloat("volume", 0.1f);
        driver.World.Preferences.SetString("name", "Zoë \"Z\"");
        driver.World.NotifyPause(true);
        driver.World.Preferences.SetInt("coins", 43);
        driver.Kill();

        driver.Begin();
        var read = driver.World.Preferences;
        Assert.Equal((42, 0.1f, "Zoë \"Z\"", 7), (read.GetInt("coins"), read.GetFloat("volume"), read.GetString("name"), read.GetInt("unknown", 7)));
        Assert.Equal(letters, read.GetString("letters"));
        driver.AssertNoErrors();
    }

    [Theory]
    [InlineData("")]
    [InlineData("{\"coins\":\"4")]
    [InlineData("[1,2]")]
    [InlineData("null")]
    [InlineData("{\"coins\":{}}")]
    public void A_damaged_file_is_set_aside_and_the_last_good_one_is_read(string damaged)
    {
        using var driver = new Driver();
        driver.World.Preferences.SetInt("coins", 1);
        driver.World.Preferences.Save();
        driver.World.Preferences.Finish();
        driver.World.Preferences.SetInt("coins", 2);
        driver.Close();
        File.WriteAllText(Path.Combine(driver.Folder, "preferences.json"), damaged);

        driver.Begin();
        Assert.Equal(1, driver.World.Preferences.GetInt("coins"));
        Assert.Equal(damaged, File.ReadAllText(Assert.Single(Directory.GetFiles(driver.Folder, "*.damaged-*"))));
        Assert.Single(driver.World.Log.Errors);
        driver.World.Preferences.SetInt("coins", 3);
        driver.Close();
        driver.Begin();
        Assert.Equal(3, driver.World.Preferences.GetInt("coins"));
        driver.AssertNoErrors();
    }

    [Fact]
    public void Another_program_that_holds_the_file_for_a_moment_costs_nothing()
    {
        using var driver = new Driver();
        var path = Path.Combine(driver.Folder, "small.json");
        var first = new Preferences(path, driver.World.Log);
        first.SetInt("coins", 1);
        using (Hold(path + ".next"))
        {
            first.Save();
            Thread.Sleep(300);
            Assert.Null(first.Trouble);
        }
        first.Finish();
        var held = Hold(path);
        using var release = new Timer(_ => held.Dispose(), null, 300, Timeout.Infinite);
        Assert.Equal(1, new Preferences(path, driver.World.Log).GetInt("coins"));
        File.Copy(path, path + ".next");
        var heldNext = Hold(path + ".next");
        using var releaseNext = new Timer(_ => heldNext.Dispose(), null, 300, Timeout.Infinite);
        Assert.Equal("1", Assert.Single(first.ReadSetAside())["coins"]);
        driver.AssertNoErrors();

        static FileStream Hold(string file) => new(file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
    }

    /// <summary>Both games are open, and a sync program copies the file back and forth.</summary>
    [Fact]
    public void A_file_that_two_games_replace_in_turns_stays_small()
    {
        using var driver = new Driver();
        string[] paths = [Path.Combine(driver.Folder, "here.json"), Path.Combine(driver.Folder, "there.json")];
        var games = Array.ConvertAll(paths, path => new Preferences(path, driver.World.Log));
        for (var turn = 0; turn < 20; turn++)
        {
            games[turn % 2].SetInt("coins", turn);
            games[turn % 2].Save();
            games[turn % 2].Finish();
            File.Copy(paths[turn % 2], paths[1 - turn % 2], true);
        }
        Assert.InRange(new FileInfo(paths[0]).Length, 1, 1_000);
        // In turn 18, the first game has found what the other one had saved in turn 17.
        Assert.Equal("17", games[0].TakeReplacement()?["coins"]);
    }

    [Fact]
    public void Cut_off_anywhere_or_with_any_bit_turned_the_last_good_file_holds()
    {
        using var driver = new Driver();
        var path = Path.Combine(driver.Folder, "small.json");
        var first = new Preferences(path, driver.World.Log);
        foreach (var coins in new[] { 1, 2 })
        {
            first.SetInt("coins", coins);
            first.Save();
            first.Finish();
        }
        var (whole, last) = (File.ReadAllBytes(path), File.ReadAllBytes(path + ".last"));
        for (var at = 0; at < whole.Length; at++)
        {
            Assert.Equal(1, CoinsIn(whole[..at]));
            var turned = whole.ToArray();
            turned[at] ^= (byte)(1 << at % 8);
            Assert.Equal(1, CoinsIn(turned));
        }

        int CoinsIn(byte[] damaged)
        {
            File.WriteAllBytes(path, damaged);
            File.WriteAllBytes(path + ".last", last);
            return new Preferences(path, driver.World.Log).GetInt("coins");
        }
    }
}
