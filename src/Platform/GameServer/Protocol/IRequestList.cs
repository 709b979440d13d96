using System.Diagnostics.CodeAnalysis;

namespace OmbrelNet.Framework;

/// <summary>Requests by their sequence ids, for several threads.</summary>
public interface IRequestList : IDisposable
{
    int Count { get; }

    bool IsEmpty { get; }

    void Add(PendingRequest pending);

    bool TryGetValue(long key, [MaybeNullWhen(false)] out PendingRequest pending);

    void Remove(long key);

    bool TryRemove(long key, [MaybeNullWhen(false)] out PendingRequest pending);

    bool TryGetKeys(ref long[] keys, int size, out int length);

    /// <summary>Cancels and forgets all requests.</summary>
    void Purge();

    void Clear();

    /// <summary>Takes all requests out, the oldest first, and hands each over.</summary>
    void MoveTo(Action<PendingRequest> receiver);
}

/// <summary>The requests that wait for their replies.</summary>
public interface ISfcPendingList : IRequestList;

/// <summary>The requests that wait for their turn.</summary>
public interface ISfcLimiterList : IRequestList;

/// <summary>The requests that wait for a session.</summary>
public interface ISfcOfflineList : IRequestList;
