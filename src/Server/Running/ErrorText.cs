using System.Net.Sockets;
using Gridwise.Platform;
using Microsoft.AspNetCore.Connections;
using Microsoft.Data.Sqlite;
using Npgsql;

namespace Gridwise.Server.Running;

/// <summary>Converts exceptions to a sentence that explains the problem to the publisher.</summary>
internal static class ErrorText
{
    private const int SqliteReadOnly = 8;
    private const int SqliteDamaged = 11;
    private const int SqliteCannotOpen = 14;
    private const int SqliteOther = 26;

    public static string Describe(Exception problem)
    {
        // The outermost exception names the file, and the innermost one the position in it.
        if (problem is InvalidDataException { InnerException: { } fault })
            return $"{problem.Message} {HandwrittenJson.Describe(fault.GetBaseException())}";
        while (
            problem.InnerException is { } cause
            && problem is not (IOException or UnauthorizedAccessException or NpgsqlException { InnerException: SocketException })
        )
            problem = cause;
        return problem switch
        {
            NpgsqlException { InnerException: SocketException cause } =>
                $"The database can't be reached. {(problem.Message == cause.Message ? "" : $"{problem.Message}: ")}{cause.Message}.",
            PostgresException { SqlState: PostgresErrorCodes.InvalidPassword } refusal =>
                $"The database refuses: {refusal.MessageText}. Correct Username or Password in the setting Database.",
            PostgresException refusal => $"The database refuses: {refusal.MessageText}.",
            SocketException { SocketErrorCode: SocketError.AccessDenied } => "Only some users may listen at a port below 1024. "
                + "Take a higher one in Urls, or write AmbientCapabilities=CAP_NET_BIND_SERVICE into the service.",
            SqliteException { SqliteErrorCode: SqliteDamaged or SqliteOther } =>
                "The database in the server's folder, server.db, is damaged. Put back a copy of the folder.",
            IOException { InnerException: AddressInUseException } =>
                $"{problem.Message} Perhaps this server runs already; otherwise take another port in Urls.",
            UnauthorizedAccessException or SqliteException { SqliteErrorCode: SqliteReadOnly or SqliteCannotOpen } =>
                $"{problem.Message} Do this as the user that the server runs as, such as with sudo -u magazine; "
                    + "all that lies in its folder has to belong to him.",
            _ => problem.Message,
        };
    }
}
