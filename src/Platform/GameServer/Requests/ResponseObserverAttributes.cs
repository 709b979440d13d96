namespace OmbrelNet.Framework;

/// <summary>Marks a method that takes part in answering requests from the cache, for one reply type and one cache entry.</summary>
[AttributeUsage(AttributeTargets.Method)]
public abstract class ResponseObserverAttribute(Type response, Type cache, int priority) : Attribute
{
    public Type Response { get; } = response;

    /// <summary>The type that names the cache entry.</summary>
    public Type Cache { get; } = cache;

    public int Priority { get; } = priority;
}

/// <summary>The method makes a reply from (request, cache entry), or none.</summary>
public sealed class ResponseReadAttribute(Type response, Type cache, int priority) : ResponseObserverAttribute(response, cache, priority)
{
    public ResponseReadAttribute(Type response, int priority)
        : this(response, response, priority)
    {
    }
}

/// <summary>The method stores what it wants of (request, reply, cache entry) and tells whether it did.</summary>
public sealed class ResponseWriteAttribute(Type response, Type cache, int priority) : ResponseObserverAttribute(response, cache, priority)
{
    public ResponseWriteAttribute(Type response, int priority)
        : this(response, response, priority)
    {
    }
}
