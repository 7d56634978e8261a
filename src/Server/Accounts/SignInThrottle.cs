using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Gridwise.Server.Data;
using Gridwise.Server.Running;
using Microsoft.EntityFrameworkCore;

namespace Gridwise.Server.Accounts;

/// <summary>Counts wrong passwords per account and place. Places where the account was used before are counted separately,
/// so that a stranger's guesses can't lock the player out.</summary>
internal sealed class SignInThrottle(Magazine magazine, IHttpContextAccessor context, TimeProvider time)
{
    private const int MostTries = 5;

    private static readonly TimeSpan LockTime = TimeSpan.FromMinutes(5);

    /// <summary>Counts an attempt before its password is checked. So even if a hundred arrive at once, only five are checked.</summary>
    /// <returns>The number of remaining attempts. Null if the account is locked here.</returns>
    public async Task<int?> CountAttempt(string account)
    {
        var place = PlaceOf(account);
        if (!await magazine.SignInPlaces.AnyAsync(step => step.Owner == account && step.Place == place))
            place = SignInPlace.Unknown;
        var now = time.GetUtcNow().UtcTicks;
        var tries = await magazine
            .Database.SqlQuery<int>(
                $"""
                INSERT INTO "Doorsteps" ("Owner", "Place", "Tries", "Last") VALUES ({account}, {place}, 1, {now})
                ON CONFLICT ("Owner", "Place") DO UPDATE SET
                    "Tries" = CASE WHEN "Doorsteps"."Tries" >= {MostTries} THEN 1 ELSE "Doorsteps"."Tries" + 1 END,
                    "Last" = excluded."Last"
                WHERE "Doorsteps"."Tries" < {MostTries} OR "Doorsteps"."Last" <= {now - LockTime.Ticks}
                RETURNING "Tries"
                """
            )
            .ToListAsync();
        return tries is [var counted] ? MostTries - counted : null;
    }

    /// <summary>Resets the count after a successful sign-in, and remembers this place for the account.</summary>
    public async Task RecordSuccess(string account)
    {
        await magazine.SignInPlaces.Where(step => step.Owner == account && step.Place == SignInPlace.Unknown).ExecuteDeleteAsync();
        await magazine.Database.ExecuteSqlAsync(
            $"""
            INSERT INTO "Doorsteps" ("Owner", "Place", "Tries", "Last") VALUES ({account}, {PlaceOf(account)}, 0, {time.GetUtcNow().UtcTicks})
            ON CONFLICT ("Owner", "Place") DO UPDATE SET "Tries" = 0, "Last" = excluded."Last"
            """
        );
    }

    public Task Forget(string account) => magazine.SignInPlaces.Where(step => step.Owner == account).ExecuteDeleteAsync();

    /// <summary>A short code for the caller's place, to be stored in his token.</summary>
    public string PlaceCode(string account) => PlaceOf(account).ToString(CultureInfo.InvariantCulture);

    private int PlaceOf(string account) =>
        BitConverter.ToUInt16(SHA256.HashData(Encoding.UTF8.GetBytes($"{account} {RateLimits.PlaceOf(context.HttpContext?.Connection.RemoteIpAddress)}")));
}
