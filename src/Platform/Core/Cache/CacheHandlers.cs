/*
 * Tells the cache how the entries of a key are kept and which stored ones still fit. One handler
 * is given its behaviour by its creator, the other reads it from the attributes on a type. Both
 * describe the present versions in Metadata and refuse what differs from it.
 */
using System.Reflection;

namespace OmbrelNet.Framework;

/// <summary>Keeps what a key itself describes, until the next version of the game.</summary>
public class ExplicitCacheHandler(
    IBuildInformation buildInformation,
    Persistence persistence,
    Scope scope,
    LoadCondition loadCondition,
    TimeSpan time,
    TimeSpan cycle) : ICacheHandler
{
    public Persistence Persistence => persistence;

    public Scope Scope => scope;

    public LoadCondition LoadCondition => loadCondition;

    public TimeSpan Time => time;

    public TimeSpan Cycle => cycle;

    /// <summary>
    /// Worked out once, with no data version and format 0, so here only the game version tells
    /// entries apart.
    /// </summary>
    public virtual CacheMetadata Metadata { get; } = new(buildInformation.CompositeVersion, null, 0);

    public virtual bool IsValid(CacheMetadata metadata) => metadata == Metadata;
}

/// <summary>Takes everything from the marks of a type.</summary>
public class ReflectionCacheHandler(Type type, IBuildInformation buildInformation) : ICacheHandler
{
    private const BindingFlags Static = BindingFlags.Public | BindingFlags.Static | BindingFlags.FlattenHierarchy;

    /// <summary>
    /// A type without CacheableAttribute gets the default: no persistence, scope or load condition,
    /// and zero times.
    /// </summary>
    private readonly CacheBehavior _behavior = type.GetCustomAttribute<CacheableAttribute>(inherit: false)?.Behavior ?? default;
    private readonly string _gameVersion = buildInformation.CompositeVersion;
    private readonly Func<string?>? _dataVersion = FindProperty<CacheDataVersionAttribute, string?>(type);
    private readonly Func<int>? _formatVersion = FindProperty<CacheFormatVersionAttribute, int>(type);
    private readonly Func<CacheMetadata, bool>? _validation = FindValidation(type);

    public Persistence Persistence => _behavior.Persistence;

    public Scope Scope => _behavior.Scope;

    public LoadCondition LoadCondition => _behavior.LoadCondition;

    public TimeSpan Time => _behavior.Time;

    public TimeSpan Cycle => _behavior.Cycle;

    /// <summary>
    /// Read anew on each call, so a data version that changes while the game runs makes earlier
    /// objects invalid.
    /// </summary>
    public CacheMetadata Metadata => new(_gameVersion, _dataVersion?.Invoke(), _formatVersion?.Invoke() ?? 0);

    public virtual bool IsValid(CacheMetadata metadata) => metadata == Metadata && IsAccepted(metadata);

    /// <summary>Whether the type's own check, if it has one, lets an object of these versions pass.</summary>
    protected bool IsAccepted(CacheMetadata metadata) => _validation?.Invoke(metadata) != false;

    /// <summary>
    /// A marked property of another type is passed over as if unmarked; two that fit make
    /// SingleOrDefault throw, and so the handler's construction fail.
    /// </summary>
    private static Func<TValue>? FindProperty<TMark, TValue>(Type type)
        where TMark : Attribute => type.GetProperties(Static)
            .SingleOrDefault(property => property.IsDefined(typeof(TMark)) && property.PropertyType == typeof(TValue))
            ?.GetMethod!.CreateDelegate<Func<TValue>>();

    /// <summary>
    /// Only a bool method with a single CacheMetadata parameter counts. Without one IsAccepted lets
    /// everything pass, as null != false is true.
    /// </summary>
    private static Func<CacheMetadata, bool>? FindValidation(Type type) => type.GetMethods(Static)
        .SingleOrDefault(method => method.IsDefined(typeof(CacheValidationAttribute))
            && method.ReturnType == typeof(bool)
            && method.GetParameters() is [var only]
            && only.ParameterType == typeof(CacheMetadata))
        ?.CreateDelegate<Func<CacheMetadata, bool>>();
}
