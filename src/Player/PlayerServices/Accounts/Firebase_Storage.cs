using Gridwise.Platform;
using Gridwise.Platform.Server;
using Gridwise.Press.Database;
using Microsoft.Data.Sqlite;

namespace Gridwise.Player.PlayerServices;

/// <summary>Files that the server stores with a player's account: the issues that the player has begun, as they were printed.</summary>
public static class Firebase_Storage
{
    private static readonly WorldLocal<ISharedFiles?> Files = new(static () => Firebase_App.Server is { } server ? new ServerFiles(server, Open, Close) : null);

    /// <summary>The shared issues; null unless a player is signed in, as the server keeps no files for anonymous accounts.</summary>
    public static ISharedFiles? Issues => Firebase_Auth.SignedIn && !Firebase_Auth.AnonymousAccount ? Files.Value : null;

    /// <summary>Makes an unencrypted copy. Encryption gives every copy different bytes, so that equal files couldn't be recognized.</summary>
    internal static void Open(string from, string to)
    {
        File.Copy(from, to, true);
        Change(() =>
        {
            using var connection = ContentDatabase.Open(to);
            connection.Run("PRAGMA rekey=''");
        });
    }

    internal static void Close(string path) =>
        Change(() =>
        {
            using var connection = new SqliteConnection(
                new SqliteConnectionStringBuilder
                {
                    DataSource = path,
                    Pooling = false,
                    Mode = SqliteOpenMode.ReadWrite,
                }.ConnectionString
            );
            connection.Open();
            connection.Run($"PRAGMA rekey='{BuildSettings.ContentDatabaseKey.Replace("'", "''")}'");
        });

    private static void Change(Action change)
    {
        try
        {
            change();
        }
        catch (SqliteException damage)
        {
            throw new InvalidDataException(damage.Message, damage);
        }
    }
}
