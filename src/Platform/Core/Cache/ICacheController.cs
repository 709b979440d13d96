/*
 * Sets out the contract between requests and the cache: observers are registered under a trigger
 * key, SavePayload hands in a request with its response, and TryGetPayload asks for a response to
 * a request. Read and write observers also name the cache whose entry they work on, while a cycle
 * observer is registered with its trigger alone.
 */
using System.Diagnostics.CodeAnalysis;

namespace OmbrelNet.Framework;

/// <summary>Lets cached responses stand in for requests, and takes in every response that arrives.</summary>
public interface ICacheController
{
    void RegisterReadObserver(CacheKey trigger, CacheKey cache, ReadObserver observer);

    void RegisterReadObserver<TRequest>(CacheKey trigger, CacheKey cache, ReadObserver<TRequest> observer);

    void UnregisterReadObserver(CacheKey trigger);

    void RegisterWriteObserver(CacheKey trigger, CacheKey cache, WriteObserver observer);

    void RegisterWriteObserver<TRequest, TResponse>(CacheKey trigger, CacheKey cache, WriteObserver<TRequest, TResponse> observer);

    void UnregisterWriteObserver(CacheKey trigger);

    void RegisterCycleObserver(CacheKey trigger, CycleObserver observer);

    void UnregisterCycleObserver(CacheKey trigger);

    void SavePayload(CacheKey key, object? request, object? response, ICacheContext? context = null);

    bool TryGetPayload(
        CacheKey key,
        LoadCondition condition,
        object? request,
        ICacheContext? context,
        [NotNullWhen(true)] out object? response);
}

public static class CacheControllerExtensions
{
    /// <summary>
    /// Spares callers without a context the null argument, which the interface method cannot make
    /// optional because a required out parameter follows it.
    /// </summary>
    public static bool TryGetPayload(
        this ICacheController controller,
        CacheKey key,
        LoadCondition condition,
        object? request,
        [NotNullWhen(true)] out object? response) => controller.TryGetPayload(key, condition, request, null, out response);
}
