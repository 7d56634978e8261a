using System.Globalization;

namespace Gridwise.Save;

/// <summary>Tells that coins and tokens from another computer have come into the purse. Who doesn't want to hear of it is left alone for half a day.</summary>
public sealed class CloudDataChanged : NamedPopup<CloudDataChanged>
{
    private const string AllowedKey = "qvxl.cloud.message", LastShownKey = "qvxl.cloud.messagesync.lasttime";

    private static readonly TimeSpan Pause = TimeSpan.FromSeconds(20), Silence = TimeSpan.FromHours(12);

    private DateTime lastShown;

    /// <summary>Whether the player wants to be told again; set by the scene.</summary>
    public SlidingToggle ShowAgain { get; set; } = null!;

    private static DateTime LastAnswered => long.TryParse(World.Preferences.GetString(LastShownKey), NumberStyles.None, CultureInfo.InvariantCulture, out var ticks) && ticks <= DateTime.MaxValue.Ticks ? new DateTime(ticks) : default;

    /// <summary>Tells of it, or gives null to who doesn't want to hear it now.</summary>
    public Wait? Show()
    {
        var since = World.Clock.Date - (lastShown > LastAnswered ? lastShown : LastAnswered);
        if (since >= TimeSpan.Zero && since < Pause) return null;
        if (World.Preferences.GetInt(AllowedKey, 1) != 1 && since >= TimeSpan.Zero && since <= Silence) return null;
        return Open();
    }

    /// <summary>Tells of it, also to who doesn't want to hear it.</summary>
    public Wait? Open()
    {
        lastShown = World.Clock.Date;
        ShowAgain.SetQuietly(true);
        return PopupController.Instance?.ShowCustomPopup(this).Closed;
    }

    public void HelpPressed()
    {
        Sfx.Play("SettingsButton");
        Help.Show("cloud-data");
    }

    public void ContinuePressed() => Close(PopupButton.Continue);

    public override void Delete(Popup popup)
    {
        World.Preferences.SetInt(AllowedKey, ShowAgain.On ? 1 : 0);
        World.Preferences.SetString(LastShownKey, World.Clock.Date.Ticks.ToString(CultureInfo.InvariantCulture));
    }
}
