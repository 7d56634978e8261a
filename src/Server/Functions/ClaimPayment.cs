using System.Text.Json;
using System.Text.Json.Nodes;
using Gridwise.Platform;
using Gridwise.Server.Data;
using Gridwise.Server.Running;
using Microsoft.EntityFrameworkCore;

namespace Gridwise.Server.Functions;

/// <summary>Lets a computer claim a payment before it credits that.
/// Several computers of an account may find the same payment at once, and only the first one gets it.</summary>
internal sealed class ClaimPayment(Magazine magazine, WriteQueue turn, TimeProvider time) : IServerFunction
{
    private const string PayeeName = "payee";

    /// <summary>After this time another computer may claim the payment: the first one may have been closed before it paid out.</summary>
    private static readonly TimeSpan ClaimLifetime = TimeSpan.FromDays(1);

    public IReadOnlyList<string> Names => [Gifting.ClaimPayment];

    public async Task<Dictionary<string, object>> Call(Player caller, JsonElement arguments)
    {
        if (arguments.Deserialize<Claim>(JsonSerializerOptions.Web) is not { Computer: { Length: > 0 and <= 100 } computer } claim)
            throw new RefusedException("InvalidClaim");
        using var mine = await turn.Take(default);
        await using var change = await magazine.Database.BeginTransactionAsync();
        // Raising the version locks the account until the transaction ends.
        var (now, path) = (time.GetUtcNow(), Gifting.PathOf(claim.Gift));
        var version = await magazine.RaiseVersion(caller.Id, now);
        var gift = await magazine.Documents.SingleOrDefaultAsync(document => document.Owner == caller.Id && document.Path == path && document.Text != null);
        if (gift is null || JsonNode.Parse(gift.Text!) is not JsonObject record)
            return Answer(false);
        if ((string?)record[PayeeName] is { } payee && payee != computer && gift.Version > (now - ClaimLifetime).UtcTicks)
            return Answer(false);
        record[PayeeName] = computer;
        (gift.Text, gift.Version) = (record.ToJsonString(), version);
        await magazine.SaveChangesAsync();
        await change.CommitAsync();
        return Answer(true);

        static Dictionary<string, object> Answer(bool isYours) => new() { ["success"] = isYours };
    }

    private sealed record Claim(int Gift, string? Computer);
}
