using System.Collections.Concurrent;
using OmbrelNet.Framework;

namespace Kelvar.LocalServices.GameServer;

/// <summary>The one game session of each account that has one, and the connections beside it.</summary>
public sealed class OnlinePlayers(DocumentStore documents)
{
    private readonly ConcurrentDictionary<long, Session> _sessions = new();
    private readonly ConcurrentDictionary<Session, bool> _sideSessions = new();

    public ICollection<long> AccountIds => _sessions.Keys;

    public bool Has(long accountId) => _sessions.ContainsKey(accountId);

    /// <summary>Whether the player was already there then. What fell due while he was away is only done after his login.</summary>
    public bool HadAt(long time, long accountId) => _sessions.GetValueOrDefault(accountId)?.Since <= time;

    /// <summary>Whether the player has logged in anew since, on this device or another.</summary>
    public bool HasReplaced(Session session) =>
        session is { AccountId: { } accountId, IsSide: false } && _sessions.TryGetValue(accountId, out var current) && current != session;

    /// <summary>Tells a player something once the running command is kept. One who is away hears nothing.</summary>
    public void Push(long accountId, SfcServerEvent news) => documents.Afterwards(() => _sessions.GetValueOrDefault(accountId)?.Push(news));

    /// <summary>The connections beside the games on which a feature has noted something.</summary>
    public IEnumerable<(Session Session, T Note)> SidesWith<T>() where T : class =>
        from session in _sideSessions.Keys let note = session.FindNote<T>() where note != null select (session, note);

    /// <summary>Sends on one connection once the running command is kept.</summary>
    public void Push(Session session, SfcServerEvent news) => documents.Afterwards(() => session.Push(news));

    internal void AddSide(Session session) => _sideSessions[session] = true;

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
        _sideSessions.TryRemove(session, out _);
        if (session.AccountId is { } accountId)
        {
            _sessions.TryRemove(KeyValuePair.Create(accountId, session));
        }
    }
}
