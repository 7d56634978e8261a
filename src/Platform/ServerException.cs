namespace Gridwise.Platform;

/// <summary>The server couldn't be asked, or has refused.</summary>
/// <param name="reason">What it said, such as "PasswordTooShort"; empty when it is out of reach.</param>
public sealed class ServerException(string reason, Exception? cause = null) : Exception(reason.Length > 0 ? $"The server refuses: {reason}" : "The server is out of reach.", cause)
{
    public string Reason { get; } = reason;

    public bool OutOfReach => Reason.Length == 0;
}
