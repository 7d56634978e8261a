using System.Security.Cryptography;
using Gridwise.Platform;
using Gridwise.Server.Data;
using Gridwise.Server.Running;
using Microsoft.EntityFrameworkCore;

namespace Gridwise.Server.Issues;

/// <summary>Stores started issues. The first file of an issue is kept, and identical files of several players are only stored once.
/// They could be traps, so the server never opens them. The games check what they send and receive.</summary>
internal sealed class IssueStore(Magazine magazine, ServerSettings settings, DiskReserve disk, ProblemLog news)
{
    public const int LargestFile = 10 << 20;

    /// <summary>The maximum total size of the issues of one account, and of all accounts, in bytes.</summary>
    private const long Room = 500 << 20;
    private const long RoomOfAll = 10L << 30;

    /// <summary>The maximum number of issues of one account. Even the smallest file needs an entry in the lists.</summary>
    private const int Most = 2_000;

    private const int LongestName = 100;

    public Task<List<string>> Names(string owner, CancellationToken end) =>
        magazine.Issues.Where(issue => issue.Owner == owner).Select(static issue => issue.Name).ToListAsync(end);

    public Task<bool> Has(string owner, string name, CancellationToken end) =>
        magazine.Issues.AnyAsync(issue => issue.Owner == owner && issue.Name == name, end);

    public Task<byte[]?> Find(string owner, string name, CancellationToken end) =>
        magazine
            .Issues.Where(issue => issue.Owner == owner && issue.Name == name)
            .Join(magazine.Files, static issue => issue.Hash, static file => file.Hash, static (_, file) => file.Bytes)
            .SingleOrDefaultAsync(end);

    public async Task Keep(Player player, string name, byte[] file, CancellationToken end)
    {
        if (player.Provider == Account.Device)
            throw new RefusedException("SignInFirst", StatusCodes.Status403Forbidden);
        // Require a confirmed address, as anybody can register with invented ones.
        if (settings.SendsMail && player is { Provider: Account.Mail, EmailConfirmed: false })
            throw new RefusedException("ConfirmFirst", StatusCodes.Status403Forbidden);
        if (name.Length > LongestName || !name.All(static letter => char.IsAsciiLetterOrDigit(letter) || letter is '.' or '-' or '_'))
            throw new RefusedException("InvalidName");
        if (await magazine.Issues.AnyAsync(issue => issue.Owner == player.Id && issue.Name == name, end))
            return;
        if (disk.IsReached)
            throw RefusedException.TryAgain;
        if (await magazine.Files.SumAsync(static one => (long)one.Length, end) > RoomOfAll)
        {
            news.Warn(
                nameof(IssueStore),
                TimeSpan.FromHours(1),
                "Begun issues take up 10 GB, so further ones have to wait. docs/server.md says how to find the accounts that use the most space."
            );
            throw RefusedException.TryAgain;
        }
        if (await Used(player.Id, end) + file.Length > Room || await magazine.Issues.CountAsync(issue => issue.Owner == player.Id, end) >= Most)
            throw new RefusedException("AccountFull", StatusCodes.Status413PayloadTooLarge);
        var hash = Convert.ToHexStringLower(SHA256.HashData(file));
        if (!await magazine.Files.AnyAsync(one => one.Hash == hash, end))
            magazine.Files.Add(
                new StoredFile
                {
                    Hash = hash,
                    Bytes = file,
                    Length = file.Length,
                }
            );
        magazine.Issues.Add(
            new BegunIssue
            {
                Owner = player.Id,
                Name = name,
                Hash = hash,
            }
        );
        await magazine.SaveChangesAsync(end);
    }

    private Task<long> Used(string owner, CancellationToken end) =>
        magazine
            .Issues.Where(issue => issue.Owner == owner)
            .Join(magazine.Files, static issue => issue.Hash, static file => file.Hash, static (_, file) => (long)file.Length)
            .SumAsync(end);
}
