using System.Collections.Concurrent;
using OmbrelNet.Framework;

namespace Kelvar.LocalServices.GameServer;

/// <summary>The one game session of each account that has one.</summary>
public sealed class OnlinePlayers(DocumentStore documents)
{
    private readonly ConcurrentDictionary<long, Session> _sessions = new();

    public ICollection<long> AccountIds => _sessions.Keys;

    public bool Has(long accountId) => _sessions.ContainsKey(accountId);

    /// <summary>Tells a player something once the running command is kept. One who is away hears nothing.</summary>
    public void Push(long accountId, SfcServerEvent news) => documents.Afterwards(() => _sessions.GetValueOrDefault(accountId)?.Push(news));

    /// <summary>Makes this the one session of the account. The player hears of it in the other one.</summary>
    internal void TakeOver(long accountId, Session session)
    {
        _sessions.TryGetValue(accountId, out var earlier);
        _sessions[accountId] = session;
        if (earlier != null && earlier != session)
        {
            earlier.Push(new BumpResponse());
            earlier.Close();
        }
    }

    internal void Forget(Session session)
    {
        if (session.AccountId is { } accountId)
        {
            _sessions.TryRemove(KeyValuePair.Create(accountId, session));
        }
    }
}
