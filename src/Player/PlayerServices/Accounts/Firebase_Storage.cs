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
        ChangeKey(to, BuildSettings.ContentDatabaseKey, "");
    }

    internal static void Close(string path) => ChangeKey(path, "", BuildSettings.ContentDatabaseKey);

    /// <summary>Checks a file and encrypts it with another key, or with none. The server doesn't look into files.</summary>
    private static void ChangeKey(string path, string key, string next)
    {
        const int otherForm = 1;
        const int damaged = 11;
        const int noDatabase = 26;
        try
        {
            using var connection = new SqliteConnection(
                new SqliteConnectionStringBuilder
                {
                    DataSource = path,
                    Password = key,
                    Pooling = false,
                    Mode = SqliteOpenMode.ReadWrite,
                }.ConnectionString
            );
            connection.Open();
            ContentDatabase.ThrowIfStrange(connection);
            connection.KeepJournalInMemory();
            connection.Run($"PRAGMA rekey='{next.Replace("'", "''")}'");
        }
        catch (SqliteException exception)
        {
            throw exception.SqliteErrorCode is otherForm or damaged or noDatabase
                ? new InvalidDataException(exception.Message, exception)
                : new IOException(exception.Message, exception);
        }
    }
}
