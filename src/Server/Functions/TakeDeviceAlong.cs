using System.Text.Json;
using Gridwise.Platform;
using Gridwise.Server.Accounts;
using Gridwise.Server.Data;
using Gridwise.Server.Documents;
using Gridwise.Server.Running;
using Microsoft.AspNetCore.Identity;
using Microsoft.EntityFrameworkCore;

namespace Gridwise.Server.Functions;

/// <summary>Runs when a player signs in on a computer. Moves the letters and gifts of the computer's own account to the player's account,
/// and deletes the former. The computer sends the save itself.</summary>
internal sealed class TakeDeviceAlong(PlayerAccounts players, Magazine magazine, TimeProvider time) : IServerFunction
{
    public IReadOnlyList<string> Names => ["ConvertAnonymousSaveToSignedIn", "SignedInUserOnNewDevice"];

    public async Task<Dictionary<string, object>> Call(Player caller, JsonElement arguments)
    {
        // Check this first, as an unknown device gets an account. Otherwise, each account could create hundreds of others.
        if (caller.Provider == Account.Device)
            throw new RefusedException("SignInFirst", StatusCodes.Status403Forbidden);
        var device = await players.FindDevice(
            arguments.Deserialize<DeviceKey>(JsonSerializerOptions.Web) is { Id: not null, Secret: not null } key
                ? key
                : throw new RefusedException("InvalidDevice")
        );
        await using var change = await magazine.Database.BeginTransactionAsync();
        await MoveDocuments(device, caller);
        // Letters keep their numbers, so that the publisher's answers reach the right player.
        await magazine
            .Letters.Where(letter => letter.Owner == device.Id && !magazine.Letters.Any(other => other.Owner == caller.Id && other.Path == letter.Path))
            .ExecuteUpdateAsync(set => set.SetProperty(static letter => letter.Owner, caller.Id));
        await magazine
            .Measurements.Where(one => one.Owner == device.Id && !magazine.Measurements.Any(other => other.Owner == caller.Id && other.Time == one.Time))
            .ExecuteUpdateAsync(set => set.SetProperty(static one => one.Owner, caller.Id));
        // If the player's account has no backups, it takes over those of the computer.
        if (!await magazine.Backups.AnyAsync(backup => backup.Owner == caller.Id))
            await magazine
                .Backups.Where(backup => backup.Owner == device.Id)
                .ExecuteUpdateAsync(set => set.SetProperty(static backup => backup.Owner, caller.Id));
        await magazine.Players.Where(player => player.Id == device.Id).ExecuteDeleteAsync();
        // Keep the old account's id as a link, so that the publisher can still use it to reach the player.
        magazine.UserLogins.Add(
            new IdentityUserLogin<string>
            {
                LoginProvider = Account.Device,
                ProviderKey = device.Id,
                UserId = caller.Id,
            }
        );
        await magazine.SaveChangesAsync();
        await change.CommitAsync();
        return new() { ["success"] = true };
    }

    /// <summary>Moves the documents that letters and gifts are stored in.</summary>
    private async Task MoveDocuments(Player device, Player caller)
    {
        var version = await magazine.RaiseVersion(caller.Id, time.GetUtcNow());
        var known = magazine.Documents.Where(document => document.Owner == caller.Id).Select(static document => document.Path);
        var post = magazine
            .Documents.Where(StoredDocument.IsPost)
            .Where(document => document.Owner == device.Id && document.Text != null && !known.Contains(document.Path));
        var (size, room) = (
            await post.SumAsync(static document => (long)Magazine.SizeOf(document.Text!) + Magazine.SizeOf(document.Path) + WrittenBatch.Overhead),
            DocumentStore.RoomOfAccount - await magazine.Players.Where(player => player.Id == caller.Id).Select(static player => player.Size).SingleAsync()
        );
        // No real player writes that much, so leave the letters out, but still move the publisher's gifts.
        if (size > room)
            (post, size) = (post.Where(static document => document.Path.StartsWith(Gifting.Folder)), 0);
        await post.ExecuteUpdateAsync(set =>
            set.SetProperty(static document => document.Owner, caller.Id).SetProperty(static document => document.Version, version)
        );
        await magazine
            .Players.Where(player => player.Id == caller.Id)
            .ExecuteUpdateAsync(set => set.SetProperty(static player => player.Size, player => player.Size + size));
    }
}
