using System.Runtime.InteropServices;

namespace Gridwise.Player.PlayerServices;

/// <summary>Reports each session to the publisher, with the kind of computer and the player's account.
/// Never reports the computer's name or serial numbers.</summary>
public sealed class OrreryAnalytics : Singleton<OrreryAnalytics>
{
    /// <summary>In seconds: after a longer absence, a new session begins.</summary>
    private const double Absence = 120;

    private string activeUserID = "";
    private double left = double.PositiveInfinity;

    public bool Initialzied { get; private set; }

    /// <param name="userID">Empty while no account is known.</param>
    public void Initialize(string userID)
    {
        activeUserID = userID;
        Initialzied = true;
        BeginSession();
    }

    /// <summary>Reports the player's account when it becomes known or changes.</summary>
    public void Record_UserID(string userID)
    {
        if (!Initialzied || userID == activeUserID)
            return;
        activeUserID = userID;
        Analytics.Log("external_id_update", ("id", userID), ("type", "Firebase"));
    }

    protected override void OnFocusChanged(bool focused)
    {
        if (focused && Initialzied && Clock.UnscaledNow - left > Absence)
            BeginSession();
        left = focused ? double.PositiveInfinity : Clock.UnscaledNow;
    }

    private static void BeginSession()
    {
        Analytics.Log("init", ("platform", App.Platform));
        Analytics.Log(
            "client_init",
            // Desktop systems have no advertising id to track.
            ("advertising_tracking_enabled", false),
            ("bundle_id", App.BundleId),
            ("client_game_version", App.version),
            ("client_module_version", VCSRevision.Value),
            ("device_architecture", RuntimeInformation.OSArchitecture.ToString()),
            ("device_display_height", World.View.Height * World.PixelsPerUnit),
            ("device_display_width", World.View.Width * World.PixelsPerUnit),
            ("device_language", World.Localisation.Language),
            ("device_nr_cores", Environment.ProcessorCount),
            ("device_ram", GC.GetGCMemoryInfo().TotalAvailableMemoryBytes),
            ("os_version", Environment.OSVersion.Version.ToString()),
            ("platform", App.Platform),
            ("timezone", TimeZoneInfo.Local.Id)
        );
    }
}
