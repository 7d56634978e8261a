namespace Gridwise.Server.Data;

/// <summary>A place from which an account is used, with the number of wrong passwords there.</summary>
public sealed class SignInPlace
{
    /// <summary>The common number for all places where the account was never used before.</summary>
    public const int Unknown = -1;

    public string Owner { get; set; } = "";

    /// <summary>A few bits of the address's hash. They are enough to recognise it, but not to find out the address.</summary>
    public int Place { get; set; }

    public int Tries { get; set; }

    /// <summary>The time of the last attempt in ticks.</summary>
    public long Last { get; set; }
}
