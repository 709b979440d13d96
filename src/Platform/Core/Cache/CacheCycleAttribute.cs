using Ombrel.Support;

namespace OmbrelNet.Framework;

/// <summary>Marks the static method that refreshes the cached object of a type.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class CacheCycleAttribute(Type cache, int priority) : PreserveAttribute
{
    public Type Cache { get; } = cache;

    public int Priority { get; } = priority;
}
