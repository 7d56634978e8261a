namespace Gridwise.Platform;

/// <summary>Thrown if the server can't be reached or refuses a request.</summary>
/// <param name="reason">The server's reason, such as "PasswordTooShort"; empty if it can't be reached.</param>
public sealed class ServerException(string reason, Exception? cause = null)
    : Exception(reason.Length > 0 ? $"The server refuses: {reason}" : "The server is out of reach.", cause)
{
    public string Reason { get; } = reason;

    public bool OutOfReach => Reason.Length == 0;
}
