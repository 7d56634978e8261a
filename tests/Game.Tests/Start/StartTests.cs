using System.Collections.Concurrent;
using Gridwise.Start;
using SkiaSharp;

namespace Gridwise.Game.Tests.Start;

public sealed class StartTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("gridwise-").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    [Theory]
    [InlineData("--size 810")]
    [InlineData("--size 0x1080")]
    [InlineData("--date 14.10.2026")]
    [InlineData("--date 2026-02-30")]
    [InlineData("--after -1")]
    [InlineData("--after NaN")]
    [InlineData("--shot")]
    [InlineData("--scene Nowhere")]
    [InlineData("Title")]
    [InlineData("--scene Title --language Klingon --shot title.png")]
    public void What_it_cannot_do_is_refused(string line) => Assert.Equal(2, Launcher.Run(line.Split(' ')));

    [Fact]
    public void A_scene_is_photographed_without_a_window()
    {
        var file = Path.Combine(folder, "new", "title.png");
        Assert.Equal(0, Launcher.Run(["--scene", "Title", "--shot", file, "--size", "300x400", "--after", "0.1", "--data", folder]));
        using var picture = SKBitmap.Decode(file);
        Assert.Equal((300, 400), (picture.Width, picture.Height));
        Assert.True(picture.Pixels.Distinct().Count() > 20);
    }

    [Theory]
    [InlineData("--link qvxl://events/12", "qvxl://events/12")]
    [InlineData("--link qvxl://events/12 --data elsewhere --share everything", "qvxl://events/12")]
    [InlineData("--link", "")]
    public void An_address_brings_no_options_with_it(string line, string link)
    {
        var options = StartOptions.Parse(line.Split(' '));
        Assert.Equal((link, null, null), (options.Link, options.DataFolder, options.SharedFolder));
    }

    [Fact]
    public void The_number_that_a_Mac_adds_does_not_keep_the_game_from_starting() => Assert.Empty(StartOptions.Parse(["-psn_0_8046508"]).Link);

    [Fact]
    public void A_second_start_hands_its_address_to_the_open_game_and_ends()
    {
        using var first = DataFolder.Hold(folder);
        using var answered = new BlockingCollection<string>();
        using (new SingleInstance(folder, static () => false, answered.Add))
            Assert.Equal(0, Launcher.Run(["--data", folder, "--link", "qvxl://events/12"]));
        Assert.Equal("qvxl://events/12", answered.Take(TestContext.Current.CancellationToken));
    }

    /// <summary>The window is gone by then, though the last save may take seconds on a slow disk.</summary>
    [Fact]
    public void A_game_that_is_closing_doesnt_answer_a_second_start()
    {
        using var first = DataFolder.Hold(folder);
        using var bell = new SingleInstance(folder, static () => true, static _ => { });
        using var next = SingleInstance.NotifyOpenGame(folder, "", out var answered);
        Assert.False(answered);
    }

    [Fact]
    public void Damaged_notes_of_the_last_start_never_reach_the_runtime()
    {
        var notes = Path.Combine(folder, "start.profile");
        File.WriteAllText(notes, "Damaged");
        File.WriteAllText(Path.Combine(folder, "start.seal"), "The seal of others");
        using (new StartupProfile(folder))
            Assert.False(File.Exists(notes));
    }

    [Fact]
    public void Two_games_never_share_a_data_folder()
    {
        using (var first = DataFolder.Hold(folder))
        {
            Assert.NotNull(first);
            Assert.Null(DataFolder.Hold(folder));
            Assert.Equal(1, Launcher.Run(["--scene", "Title", "--shot", Path.Combine(folder, "title.png"), "--data", folder]));
        }
        using var next = DataFolder.Hold(folder);
        Assert.NotNull(next);
    }
}
