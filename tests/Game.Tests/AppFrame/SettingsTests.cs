using Gridwise.AppFrame;
using Gridwise.Engine;
using Gridwise.Game.Tests.Pages;
using Gridwise.Player.Save;

namespace Gridwise.Game.Tests.AppFrame;

public class SettingsTests
{
    [Fact]
    public void The_signs_beside_the_volumes_silence_them_and_bring_them_back()
    {
        using var magazine = new Magazine();
        var (driver, sound) = (magazine.Driver, magazine.Driver.World.Sound);
        ScreenTransitions.instance!.settingsPanel!.Show();
        driver.StepSeconds(1);
        ScreenTransitions.instance.settingsPanel.Music.Slider.Value = 0.6f;

        driver.Press("music");
        for (var steps = 0; steps < 20 && driver.World.Focus.Current?.Name != "sound"; steps++)
            driver.Press(Key.Tab);
        driver.Press(Key.Enter);
        Assert.Equal((0, 0, 0, false), (GameSaveManager.MusicVolume, GameSaveManager.SFXVolume, sound.EffectVolume, sound.IsMusicPlaying));

        driver.Press("music");
        driver.Press("sound");
        Assert.Equal((0.6f, 0.75f, 0.75f, true), (GameSaveManager.MusicVolume, GameSaveManager.SFXVolume, sound.EffectVolume, sound.IsMusicPlaying));

        // While the slider is dragged to 0, it passes very low volumes. Turning the sound on again must not restore one of these.
        var track = ScreenTransitions.instance.settingsPanel.Effects.Slider.Rect;
        driver.Drag(
            track.ToCanvas(new(track.LocalMin.X + track.Width * 0.75f, track.LocalMin.Y + track.Height / 2)),
            track.ToCanvas(new(track.LocalMin.X - 20, track.LocalMin.Y + track.Height / 2))
        );
        Assert.Equal(0, GameSaveManager.SFXVolume);
        driver.Press("sound");
        Assert.Equal(0.75f, GameSaveManager.SFXVolume, 0.02f);

        // The same applies if the slider is moved to 0 with the keyboard.
        driver.StepSeconds(1);
        driver.World.Focus.Current = ScreenTransitions.instance.settingsPanel.Effects.Slider.Node;
        while (GameSaveManager.SFXVolume > 0)
            driver.Press(Key.Left);
        driver.StepSeconds(1);
        driver.Press("sound");
        Assert.Equal(0.75f, GameSaveManager.SFXVolume, 0.02f);

        // That still works after a restart.
        driver.Press("music");
        driver.Close();
        driver.Begin();
        driver.StepUntil(() => LoadGridwise.GamePlaying, 20, "the start of play");
        driver.StepSeconds(1);
        Assert.Equal(0, GameSaveManager.MusicVolume);
        ScreenTransitions.instance!.settingsPanel!.Show();
        driver.StepSeconds(1);
        driver.Press("music");
        Assert.Equal(0.6f, GameSaveManager.MusicVolume);
        driver.AssertNoErrors();
    }

    [Fact]
    public void The_shared_folder_is_chosen_and_left_in_the_settings()
    {
        using var magazine = new Magazine();
        var driver = magazine.Driver;
        driver.World.Folders.Answer = Path.Combine(driver.Folder, "shared");
        ScreenTransitions.instance!.settingsPanel!.Show();
        driver.StepSeconds(1);
        driver.Press("Choose a folder");
        driver.StepUntil(() => driver.TryFind("Stop") is not null, 10, "the folder");
        Assert.True(CloudSaveManager.IsInUse());
        Assert.Equal(driver.World.Folders.Answer, CloudSaveManager.SharedFolder);

        foreach (var (answer, shares) in new[] { ("No", true), ("Yes", false) })
        {
            driver.Press("Stop");
            driver.StepSeconds(1);
            driver.Press(answer);
            driver.StepSeconds(1);
            driver.StepUntil(() => CloudSaveManager.IsInUse() == shares, 10, "the end of sharing");
        }
        driver.AssertNoErrors();
    }
}
