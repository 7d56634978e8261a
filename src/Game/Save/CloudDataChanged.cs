using System.Globalization;

namespace Gridwise.Save;

/// <summary>Tells the player that coins and tokens from another computer have been added.
/// If the player has turned this message off, it isn't shown for half a day.</summary>
public sealed class CloudDataChanged : NamedPopup<CloudDataChanged>
{
    private const string AllowedKey = "qvxl.cloud.message";
    private const string LastShownKey = "qvxl.cloud.messagesync.lasttime";

    private static readonly TimeSpan Pause = TimeSpan.FromSeconds(20);
    private static readonly TimeSpan Silence = TimeSpan.FromHours(12);

    private DateTime lastShown;

    /// <summary>Whether the player wants to be told again; set by the scene.</summary>
    public SlidingToggle ShowAgain { get; set; } = null!;

    private static DateTime LastAnswered =>
        long.TryParse(World.Preferences.GetString(LastShownKey), NumberStyles.None, CultureInfo.InvariantCulture, out var ticks)
        && ticks <= DateTime.MaxValue.Ticks
            ? new DateTime(ticks)
            : default;

    /// <summary>Shows the message, or returns null if the player doesn't want it now.</summary>
    public Wait? Show()
    {
        var since = World.Clock.Date - (lastShown > LastAnswered ? lastShown : LastAnswered);
        if (since >= TimeSpan.Zero && since < Pause)
            return null;
        if (World.Preferences.GetInt(AllowedKey, 1) != 1 && since >= TimeSpan.Zero && since <= Silence)
            return null;
        return Open();
    }

    /// <summary>Shows the message, even if the player has turned it off.</summary>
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
