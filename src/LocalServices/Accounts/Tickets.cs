using System.Collections.Concurrent;
using System.Security.Cryptography;
using OmbrelNet.Authentication;

namespace Kelvar.LocalServices.Accounts;

/// <summary>Words that stand for something on its way from one service to another. Each is good once, and for a minute.</summary>
public sealed class Tickets<T>(TimeProvider clock)
    where T : class
{
    private const int WordLength = 48;

    private static readonly TimeSpan Life = TimeSpan.FromMinutes(1);

    private readonly ConcurrentDictionary<string, (T Value, DateTimeOffset End)> _open = new();

    public string Issue(T value)
    {
        var now = clock.GetUtcNow();
        foreach (var (old, _) in _open.Where(ticket => ticket.Value.End < now))
        {
            _open.TryRemove(old, out _);
        }

        var word = RandomNumberGenerator.GetHexString(WordLength);
        _open[word] = (value, now + Life);
        return word;
    }

    public T? Redeem(string word) => _open.TryRemove(word, out var ticket) && ticket.End >= clock.GetUtcNow() ? ticket.Value : null;
}

/// <summary>Whose credentials may be asked for, with the one of them that only his session knows.</summary>
public sealed record CredentialTicket(long AccountId, CredentialVisitor? Visitor);
