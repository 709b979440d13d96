using System.Collections.Concurrent;
using System.Diagnostics.CodeAnalysis;

namespace OmbrelNet.Framework.Implementation;

/// <summary>
/// Answers requests from the framework's cache where the class of the reply allows it. What belongs to the login is always
/// asked of the server.
/// </summary>
internal sealed class SfcResponseCache(ICacheController cache)
{
    private readonly ConcurrentDictionary<Type, CacheKey> _keys = new();

    public bool TryAnswer(SfcRequest request, LoadCondition condition, [NotNullWhen(true)] out Task<SfcResponse>? answer)
    {
        answer = null;
        if (!request.RequiresLogin || !cache.TryGetPayload(KeyOf(request), condition, request.BodyObject, out var found))
        {
            return false;
        }

        if (request.IsCritical)
        {
            request.Error = new InvalidOperationException("A critical request should never be cached.");
            answer = Task.FromException<SfcResponse>(request.Error!);
            return true;
        }

        request.SetResponse(found);
        request.SendingState = SendingState.Cached;
        answer = Task.FromResult((SfcResponse)found);
        return true;
    }

    /// <summary>Shows the cache a good reply.</summary>
    public void Save(SfcRequest request, SfcResponse response)
    {
        if (request.RequiresLogin && !request.IsError)
        {
            cache.SavePayload(KeyOf(request), request.BodyObject, response);
        }
    }

    private CacheKey KeyOf(SfcRequest request) => _keys.GetOrAdd(request.RawResponseType, static type => new TypeCacheKey(type));
}
