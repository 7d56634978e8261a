using Gridwise.Platform.Server;

namespace Gridwise.Player.PlayerServices;

/// <summary>Connects to the magazine's server if an address is configured. Otherwise the game contacts nobody.</summary>
public static class Firebase_App
{
    private const string AddressKey = "Server";
    private const string FileName = "server.json";

    private static readonly WorldLocal<ServerConnection?> Live = new(Connect);

    /// <summary>The connection for accounts, documents and functions; null if no server is configured.</summary>
    public static ServerConnection? Server => Live.Value;

    public static bool Available => Server is not null;

    /// <summary>The server's address as set by the player. If empty, the hosted configuration's or the build's is used.</summary>
    public static string Address
    {
        get => World.Current.Preferences.GetString(AddressKey);
        set => World.Current.Preferences.SetString(AddressKey, value);
    }

    private static ServerConnection? Connect()
    {
        var world = World.Current;
        var named = new[] { Address, Settings.Server.Value, BuildSettings.ServerAddress }.FirstOrDefault(static address => !string.IsNullOrEmpty(address));
        if (named is null)
            return null;
        if (ServerAddress.TryParse(named, out var address))
            return new ServerConnection(address, Path.Combine(world.Options.DataFolder, FileName), world.Log.WarnOnce)
            {
                Browse = page => world.Post(() => world.Browser.Open(page)),
            };
        world.Log.Warn($"\"{named}\" is no address of a server: it has to begin with https.");
        return null;
    }
}
