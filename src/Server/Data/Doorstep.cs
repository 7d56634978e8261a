namespace Gridwise.Server.Data;

/// <summary>Where an account is signed in to, and how often somebody has guessed its password there.</summary>
public sealed class Doorstep
{
    /// <summary>For all places that the account was never used from.</summary>
    public const int Strange = -1;

    public string Owner { get; set; } = "";

    /// <summary>A few bits of the address: enough to know it again, too few to tell whose it is.</summary>
    public int Place { get; set; }

    public int Tries { get; set; }

    /// <summary>When that was, in ticks.</summary>
    public long Last { get; set; }
}
