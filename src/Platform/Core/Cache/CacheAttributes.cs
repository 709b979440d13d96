using Ombrel.Support;

namespace OmbrelNet.Framework;

/// <summary>Says how objects of a type are cached. Times are whole minutes.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct, Inherited = false)]
public sealed class CacheableAttribute(Persistence persistence, Scope scope, LoadCondition loadCondition, int time, int cycle)
    : PreserveAttribute
{
    public CacheBehavior Behavior { get; } =
        new(persistence, scope, loadCondition, TimeSpan.FromMinutes(time), TimeSpan.FromMinutes(cycle));
}

/// <summary>Marks the static number of the type that tells its present layout.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class CacheFormatVersionAttribute : PreserveAttribute;

/// <summary>Marks the static text of the type that tells the present version of its data.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class CacheDataVersionAttribute : PreserveAttribute;

/// <summary>Marks a static method of the type that may refuse an object by its <see cref="CacheMetadata"/>.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class CacheValidationAttribute : PreserveAttribute;
