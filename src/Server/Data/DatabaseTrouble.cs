using System.Data.Common;
using Gridwise.Server.Running;
using Microsoft.Data.Sqlite;
using Npgsql;

namespace Gridwise.Server.Data;

/// <summary>Recognises temporary problems of the database: it is unavailable, too busy or out of disk space. Games then try again later.</summary>
internal static class DatabaseTrouble
{
    private const int SqliteBusy = 5;
    private const int SqliteLocked = 6;
    private const int SqliteTrouble = 10;
    private const int SqliteFull = 13;

    /// <summary>The error codes of .NET for a full disk.</summary>
    private const int DiskFull = unchecked((int)0x80070070);
    private const int NoSpaceLeft = 28;

    private static readonly TimeSpan ReportInterval = TimeSpan.FromMinutes(1);

    /// <summary>Returns the exception that is a database problem. Null if there is none.</summary>
    public static Exception? Of(Exception? exception)
    {
        for (; exception is not null; exception = exception.InnerException)
            if (
                exception
                    is DbException { IsTransient: true }
                        or SqliteException { SqliteErrorCode: SqliteBusy or SqliteLocked or SqliteTrouble or SqliteFull }
                        or PostgresException { SqlState: PostgresErrorCodes.DiskFull }
                || exception is IOException { HResult: DiskFull or NoSpaceLeft }
            )
                return exception;
        return null;
    }

    public static void Report(this ProblemLog news, Exception trouble) =>
        news.Warn(nameof(DatabaseTrouble), ReportInterval, $"The database can't be asked now: {trouble.Message}");
}
