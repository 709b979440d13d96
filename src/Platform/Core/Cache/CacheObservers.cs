namespace OmbrelNet.Framework;

/// <summary>Makes a response to the request from a cached object, or none.</summary>
public delegate object? ReadObserver(object? request, CacheEntry entry);

/// <inheritdoc cref="ReadObserver"/>
public delegate object? ReadObserver<in TRequest>(TRequest? request, CacheEntry entry, ICacheContext? context);

/// <summary>Takes what it wants of a response into a cached object, and tells whether it changed it.</summary>
public delegate bool WriteObserver(object? request, object? response, CacheEntry entry);

/// <inheritdoc cref="WriteObserver"/>
public delegate bool WriteObserver<in TRequest, in TResponse>(
    TRequest? request,
    TResponse? response,
    CacheEntry entry,
    ICacheContext? context);

/// <summary>Refreshes a cached object, and tells whether it changed it.</summary>
public delegate bool CycleObserver(CacheEntry entry);
