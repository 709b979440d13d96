namespace Ombrel.Support;

/// <summary>
/// Registers a class as a service under an interface, or under none: such a class is built at the start and kept
/// alive, but nobody can ask for it. Among several classes for one interface the highest priority wins.
/// </summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true, Inherited = false)]
public class ServiceAttribute : InterestingAttribute
{
    public ServiceAttribute()
    {
    }

    public ServiceAttribute(Type? @interface) => Interface = @interface;

    public ServiceAttribute(Type? @interface, int priority)
        : this(@interface) => Priority = priority;

    public ServiceAttribute(Type? @interface, object pool)
        : this(@interface) => Pool = pool;

    public Type? Interface { get; }

    /// <summary>The set of services to which the class belongs: none for the framework's own.</summary>
    public object? Pool { get; protected init; }

    public int Priority { get; }
}

/// <summary>Lets a service take part only where a static predicate without parameters says so.</summary>
/// <param name="type">The class of the predicate: the service itself when there is none.</param>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true, Inherited = false)]
public sealed class FilterAttribute(Type? type, string method = "Filter") : Attribute
{
    public Type? Type { get; } = type;

    public string Method { get; } = method;
}
