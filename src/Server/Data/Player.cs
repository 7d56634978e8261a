using Gridwise.Platform;
using Microsoft.AspNetCore.Identity;

namespace Gridwise.Server.Data;

/// <summary>An account: either a computer's own, or that of a player who has signed in.</summary>
public sealed class Player : IdentityUser
{
    public const int LongestName = 60;

    public string Name { get; set; } = "";

    /// <summary>The way in which the player signs in, as in <see cref="Account"/>.</summary>
    public string Provider { get; set; } = Account.Mail;

    /// <summary>The hash of the secret with which a computer signs in to its own account.</summary>
    public byte[]? DeviceKey { get; set; }

    /// <summary>The version of the player's documents. Every change sets it to the current time in ticks, so that no version is used twice,
    /// not even after the database was restored from a backup.</summary>
    public long Version { get; set; }

    /// <summary>When the account was created, in ticks. If a computer's former account was deleted, it may still know versions from before.</summary>
    public long Began { get; set; }

    /// <summary>The total size of the documents in bytes.</summary>
    public long Size { get; set; }

    /// <summary>When the save was last changed, in ticks.</summary>
    public long PlayedUntil { get; set; }

    public long DayBegan { get; set; }

    /// <summary>When the player was last online, accurate to about an hour.</summary>
    public DateTime Seen { get; set; }

    /// <summary>The hash of the one-time code that completes a sign-in through the browser.</summary>
    public string? BrowserCode { get; set; }

    public DateTime BrowserCodeEnds { get; set; }
}
