using System.Reflection;

namespace Gridwise.Rules;

/// <summary>Settings that are fixed when the program is built, for the press and the game.</summary>
public static class BuildSettings
{
    /// <summary>The encryption key of the content databases.</summary>
    public static string ContentDatabaseKey { get; } = Read("ContentDatabaseKey");

    /// <summary>The encryption key and initialisation vector for single values of the player's save.</summary>
    public static string SaveValueKey { get; } = Read("SaveValueKey");

    /// <summary>The encryption key of the save database that earlier versions used.</summary>
    public static string LegacySaveKey { get; } = Read("LegacySaveKey");

    public static string SaveValueVector { get; } = Read("SaveValueVector");

    /// <summary>The address of the game's server; empty for none.</summary>
    public static string ServerAddress { get; } = Read("ServerAddress");

    /// <summary>The address of the hosted configuration; empty for none.</summary>
    public static string HostedAddress { get; } = Read("HostedAddress");

    private static string Read(string name) =>
        typeof(BuildSettings).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().FirstOrDefault(setting => setting.Key == name)?.Value
        ?? throw new InvalidOperationException($"The program was built without the setting {name}.");
}
