using System.Reflection;

namespace Gridwise.Rules;

/// <summary>Settings fixed when the program was built, which press and game must share.</summary>
public static class BuildSettings
{
    /// <summary>The key of every content database.</summary>
    public static string ContentDatabaseKey { get; } = Read("ContentDatabaseKey");

    /// <summary>The key and the vector that single values of the player's save are enciphered with.</summary>
    public static string SaveValueKey { get; } = Read("SaveValueKey");

    /// <summary>The key of the save database of earlier versions.</summary>
    public static string LegacySaveKey { get; } = Read("LegacySaveKey");

    public static string SaveValueVector { get; } = Read("SaveValueVector");

    /// <summary>The server that this build's games ask; empty for none.</summary>
    public static string ServerAddress { get; } = Read("ServerAddress");

    /// <summary>Where this build's games look for the hosted configuration; empty for nowhere.</summary>
    public static string HostedAddress { get; } = Read("HostedAddress");

    private static string Read(string name) =>
        typeof(BuildSettings).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().FirstOrDefault(setting => setting.Key == name)?.Value
        ?? throw new InvalidOperationException($"The program was built without the setting {name}.");
}
