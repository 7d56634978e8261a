using System.Collections.Concurrent;
using Microsoft.AspNetCore.Authentication;

namespace Gridwise.Server.Accounts;

/// <summary>Caches decrypted tokens, as a game sends the same one with each request for an hour. The expiry time is still checked for each request.</summary>
internal sealed class TokenCache(ISecureDataFormat<AuthenticationTicket> tokens) : ISecureDataFormat<AuthenticationTicket>
{
    private const int Most = 4_000;

    private ConcurrentDictionary<string, AuthenticationTicket> known = [];

    public string Protect(AuthenticationTicket data) => tokens.Protect(data);

    public string Protect(AuthenticationTicket data, string? purpose) => tokens.Protect(data, purpose);

    public AuthenticationTicket? Unprotect(string? protectedText)
    {
        if (protectedText is null)
            return null;
        if (known.TryGetValue(protectedText, out var ticket))
            return ticket;
        if (tokens.Unprotect(protectedText) is not { } fresh)
            return null;
        // Clear the whole cache if it is full. Each token is then decrypted once more.
        if (known.Count >= Most)
            known = [];
        return known[protectedText] = fresh;
    }

    public AuthenticationTicket? Unprotect(string? protectedText, string? purpose) => tokens.Unprotect(protectedText, purpose);
}
