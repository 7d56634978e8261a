using System.Collections;

namespace Gridwise.Player.PlayerServices;

/// <summary>Brings up what comes from outside, once the player has the game in hand. Nothing waits for anything else: without an account there is still news.</summary>
public sealed class Firebase_AutoSetup : Component
{
    /// <summary>In seconds: between two looks at who is signed in, and between two questions to a server that is away.</summary>
    private const float Look = 5, Patience = 30;

    private static readonly LiveComponent<Firebase_AutoSetup> Live = new();
    private static readonly WorldLocal<RemoteConfig_Firebase> Options = new(static () => Settings.ServerParts.Value);

    private Routine? monitor;
    private double asked = double.NegativeInfinity;

    public static Firebase_AutoSetup? Instance => Live.Value;

    /// <summary>Which services the hosted configuration allows, until the next start.</summary>
    public static RemoteConfig_Firebase RemoteSettings => Options.Value;

    /// <summary>The publisher's lists are followed.</summary>
    public static bool HasLists => RemoteSettings.database && Settings.Firebase_AutoSetup.Value && Settings.Firebase_Database.Value;

    /// <summary>The publisher has accounts for games.</summary>
    public static bool HasAccounts => RemoteSettings.auth && Settings.Firebase_AutoSetup.Value && Firebase_App.Available && Settings.Firebase_Auth.Value;

    /// <summary>The player is signing in or out by hand, so nothing signs in by itself now.</summary>
    public bool Blocked { get; private set; }

    public string BlockedWhy { get; private set; } = "";

    public static void Commence()
    {
        if (!Settings.Firebase_AutoSetup.Value || Instance is not { } setup) return;
        if (HasLists) Firebase_RemoteConfig.Instance?.Initialize();
        if (Firebase_App.Available) setup.monitor ??= setup.Run(setup.monitorCR());
    }

    /// <summary>The first reason stays.</summary>
    public void BlockIt(string why)
    {
        if (!Blocked) (Blocked, BlockedWhy) = (true, why);
    }

    public void UnblockIt() => (Blocked, BlockedWhy) = (false, "");

    protected override void OnCreated() => Live.Value = this;

    private IEnumerator monitorCR()
    {
        while (true)
        {
            if (!Blocked && HasAccounts && Firebase_Auth.SignedOut && Clock.Now - asked >= Patience)
            {
                asked = Clock.Now;
                Firebase_Auth.Instance?.SignIn();
            }
            yield return Wait.Seconds(Look);
        }
    }
}
