using System.Collections.Concurrent;

namespace Kelvar.LocalServices.Accounts;

/// <summary>
/// The tokens that players have got from the game server and show to the web services. Each stays good until the one after
/// its successor, for what is still under way.
/// </summary>
public sealed class SessionTokens
{
    private readonly ConcurrentDictionary<long, (string Current, string? Last)> _tokens = new();

    public void Set(long accountId, string token) => _tokens.AddOrUpdate(accountId, (token, null), (_, old) => (token, old.Current));

    public bool IsValid(long accountId, string token) =>
        _tokens.TryGetValue(accountId, out var known) && (known.Current == token || known.Last == token);
}
