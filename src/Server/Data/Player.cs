using Gridwise.Platform;
using Microsoft.AspNetCore.Identity;

namespace Gridwise.Server.Data;

/// <summary>Who plays: a computer by itself, or somebody who has signed in.</summary>
public sealed class Player : IdentityUser
{
    public const int LongestName = 60;

    public string Name { get; set; } = "";

    /// <summary>How the player shows who it is, as in <see cref="Account"/>.</summary>
    public string Provider { get; set; } = Account.Mail;

    /// <summary>The hash of the secret by which a computer signs in to its own account.</summary>
    public byte[]? DeviceKey { get; set; }

    /// <summary>Raised by every change to the player's documents, to that moment in ticks: so none comes twice, also after the database was set back to an earlier day.</summary>
    public long Version { get; set; }

    /// <summary>When the account was made, in ticks. A computer whose former account was deleted may still know versions from before.</summary>
    public long Began { get; set; }

    /// <summary>The room that the documents take, in bytes.</summary>
    public long Size { get; set; }

    /// <summary>When the save was last changed, and when its last day of play began, in ticks.</summary>
    public long PlayedUntil { get; set; }

    public long DayBegan { get; set; }

    /// <summary>When the player was last here, to the hour or so.</summary>
    public DateTime Seen { get; set; }

    /// <summary>The hash of the one-time code that takes a sign-in from the browser to the game.</summary>
    public string? BrowserCode { get; set; }

    public DateTime BrowserCodeEnds { get; set; }
}
