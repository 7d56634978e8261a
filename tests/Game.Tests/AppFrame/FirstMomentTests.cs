using Gridwise.AppFrame;
using Gridwise.Engine.Testing;
using Gridwise.Player.Save;
using Gridwise.Scenes;

namespace Gridwise.Game.Tests.AppFrame;

public sealed class FirstMomentTests
{
    [Fact]
    public void The_first_screen_reacts_and_sounds_as_soon_as_play_begins()
    {
        AllScenes.Register();
        using var driver = new Driver(static world => world.LoadScene("Game"));
        driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        driver.Step();
        driver.Press("menu");
        driver.StepUntil(() => driver.TryFind("Settings") is not null, 0.5, "the menu");
        Assert.Equal((GameSaveManager.MusicVolume, GameSaveManager.SFXVolume), (driver.World.Sound.MusicVolume, driver.World.Sound.EffectVolume));
        Assert.True(driver.World.Sound.IsMusicPlaying);
        driver.AssertNoErrors();
    }
}
