using Gridwise.AppFrame;
using Gridwise.Game.Tests.Pages;
using Gridwise.Save;

namespace Gridwise.Game.Tests.AppFrame;

public class SettingsTests
{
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
