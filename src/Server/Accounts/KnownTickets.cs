using System.Collections.Concurrent;
using Microsoft.AspNetCore.Authentication;

namespace Gridwise.Server.Accounts;

/// <summary>A game shows the same token for an hour, with each question. Here it is deciphered once; whether its time is over is asked each time all the same.</summary>
internal sealed class KnownTickets(ISecureDataFormat<AuthenticationTicket> tokens) : ISecureDataFormat<AuthenticationTicket>
{
    private const int Most = 4_000;

    private ConcurrentDictionary<string, AuthenticationTicket> known = [];

    public string Protect(AuthenticationTicket data) => tokens.Protect(data);

    public string Protect(AuthenticationTicket data, string? purpose) => tokens.Protect(data, purpose);

    public AuthenticationTicket? Unprotect(string? protectedText)
    {
        if (protectedText is null) return null;
        if (known.TryGetValue(protectedText, out var ticket)) return ticket;
        if (tokens.Unprotect(protectedText) is not { } fresh) return null;
        // All begin anew, which costs each of them one look.
        if (known.Count >= Most) known = [];
        return known[protectedText] = fresh;
    }

    public AuthenticationTicket? Unprotect(string? protectedText, string? purpose) => tokens.Unprotect(protectedText, purpose);
}
