using System.Collections;

namespace Gridwise.Player.PlayerServices;

/// <summary>Starts the online services once the game is playable. They don't depend on each other: news arrives without an account, too.</summary>
public sealed class Firebase_AutoSetup : Component
{
    /// <summary>In seconds: between checks whether somebody is signed in, and between sign-in attempts while the server can't be reached.</summary>
    private const float CheckInterval = 5;
    private const float SignInRetryDelay = 30;

    private static readonly LiveComponent<Firebase_AutoSetup> Live = new();
    private static readonly WorldLocal<RemoteConfig_Firebase> Options = new(static () => Settings.ServerParts.Value);

    private Routine? monitor;
    private double asked = double.NegativeInfinity;

    public static Firebase_AutoSetup? Instance => Live.Value;

    /// <summary>The services that the hosted configuration allows. Changes apply from the next start on.</summary>
    public static RemoteConfig_Firebase RemoteSettings => Options.Value;

    /// <summary>Whether the publisher's lists are used.</summary>
    public static bool HasLists => RemoteSettings.database && Settings.Firebase_AutoSetup.Value && Settings.Firebase_Database.Value;

    /// <summary>Whether accounts are available.</summary>
    public static bool HasAccounts => RemoteSettings.auth && Settings.Firebase_AutoSetup.Value && Firebase_App.Available && Settings.Firebase_Auth.Value;

    /// <summary>The player is signing in or out, so the automatic sign-in is paused.</summary>
    public bool Blocked { get; private set; }

    public string BlockedWhy { get; private set; } = "";

    public static void Commence()
    {
        if (!Settings.Firebase_AutoSetup.Value || Instance is not { } setup)
            return;
        if (HasLists)
            Firebase_RemoteConfig.Instance?.Initialize();
        if (Firebase_App.Available)
            setup.monitor ??= setup.Run(setup.monitorCR());
    }

    /// <summary>Pauses the automatic sign-in. If it is paused already, the first reason is kept.</summary>
    public void BlockIt(string why)
    {
        if (!Blocked)
            (Blocked, BlockedWhy) = (true, why);
    }

    public void UnblockIt() => (Blocked, BlockedWhy) = (false, "");

    protected override void OnCreated() => Live.Value = this;

    private IEnumerator monitorCR()
    {
        while (true)
        {
            if (!Blocked && HasAccounts && Firebase_Auth.SignedOut && Clock.Now - asked >= SignInRetryDelay)
            {
                asked = Clock.Now;
                Firebase_Auth.Instance?.SignIn();
            }
            yield return Wait.Seconds(CheckInterval);
        }
    }
}
