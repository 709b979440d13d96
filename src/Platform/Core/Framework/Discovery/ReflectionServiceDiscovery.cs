/*
 * Reads service marks from a list of types and picks the implementation that serves each
 * interface. Types pass through GetCandidates, which checks pool and filter, then through a sort,
 * and KeepHighest takes the first of each group. The result depends on that sort, since
 * KeepHighest compares a candidate only with the one it kept last.
 */
using System.Reflection;
using Ombrel.Support;

namespace OmbrelNet.Framework;

/// <summary>Turns the service marks of types into definitions: one class for each interface.</summary>
public static class ReflectionServiceDiscovery
{
    /// <summary>The framework's own services.</summary>
    public static async Task<IReadOnlyList<ServiceDefinition>> GetServiceDefinitionsAsync() =>
        GetServiceDefinitions(await Reflector.GetInterestingTypesAsync().ConfigureAwait(false));

    /// <summary>
    /// Blocks until the search for types is done.
    /// </summary>
    public static IReadOnlyList<ServiceDefinition> GetServiceDefinitions() => GetServiceDefinitions(Reflector.GetInterestingTypes());

    /// <summary>
    /// Filters run on a pool thread here, and their failures come out through the task.
    /// </summary>
    public static Task<IReadOnlyList<ServiceDefinition>> GetServiceDefinitionsAsync(IReadOnlyList<Type> types, object? pool) =>
        Task.Run(() => GetServiceDefinitions(types, pool));

    /// <param name="pool">The set whose services are wanted: none for the framework's own.</param>
    public static IReadOnlyList<ServiceDefinition> GetServiceDefinitions(IReadOnlyList<Type> types, object? pool = null)
    {
        ArgumentNullException.ThrowIfNull(types);
        // The two names bring candidates of one interface together, and falling priority puts the
        // winner first. The implementation's name only makes the order the same on every run.
        // Nothing is evaluated until KeepHighest walks the sequence.
        var candidates = types
            .SelectMany(type => GetCandidates(type ?? throw new InvalidOperationException("Invalid type list."), pool))
            .OrderBy(candidate => candidate.Interface?.FullName, StringComparer.Ordinal)
            .ThenBy(candidate => candidate.Interface?.AssemblyQualifiedName, StringComparer.Ordinal)
            .ThenByDescending(candidate => candidate.Priority)
            .ThenBy(candidate => candidate.Implementation.AssemblyQualifiedName, StringComparer.Ordinal);
        return KeepHighest(candidates);
    }

    private static IEnumerable<Candidate> GetCandidates(Type type, object? pool)
    {
        // Equals also accepts null on both sides, so a null pool selects just the marks without
        // one. A type with several marks yields a candidate for each.
        var marks = type.GetCustomAttributes<ServiceAttribute>(inherit: false).Where(mark => Equals(mark.Pool, pool)).ToArray();
        return marks.Length > 0 && IsWanted(type)
            ? marks.Select(mark => new Candidate(mark.Interface, mark.Priority, type))
            : [];
    }

    /// <summary>
    /// A type without a filter is wanted. With one filter, its method is called here and decides.
    /// </summary>
    private static bool IsWanted(Type type) =>
        type.GetCustomAttributes<FilterAttribute>(inherit: false).ToArray() is not [var filter] || FindPredicate(type, filter)();

    private static Func<bool> FindPredicate(Type type, FilterAttribute filter)
    {
        const BindingFlags Any = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;
        // A filter without a type of its own means a method on the service class itself, which may
        // be private.
        var target = filter.Type ?? type;
        var method = target.GetMethod(filter.Method, Any, []);
        // The method must be static, take no parameters and return bool. Anything else stops the
        // discovery, rather than quietly leaving the service out.
        return method?.ReturnType == typeof(bool)
            ? method.CreateDelegate<Func<bool>>()
            : throw new InvalidOperationException(
                $"Service filter method \"{filter.Method}\" on type \"{target.Name}\" (referenced from type \"{type.Name}\") "
                + "does not exist or has the wrong signature.");
    }

    /// <summary>
    /// Expects its input grouped by interface with the highest priority first. Priorities 5, 3, 3
    /// keep the 5 and pass over both others, as each is compared with the 5; priorities 5, 5 throw.
    /// </summary>
    private static List<ServiceDefinition> KeepHighest(IEnumerable<Candidate> sorted)
    {
        var kept = new List<ServiceDefinition>();
        Candidate? last = null;
        foreach (var candidate in sorted)
        {
            // Candidates without an interface are all kept, since they do not compete with one
            // another.
            if (candidate.Interface is null || candidate.Interface != last?.Interface)
            {
                kept.Add(new ServiceDefinition(candidate.Interface, candidate.Implementation));
                last = candidate;
            }
            else if (candidate.Priority == last.Priority)
            {
                throw new InvalidOperationException(
                    $"Duplicate implementations of interface \"{candidate.Interface.Name}\" with same priority {candidate.Priority} "
                    + $"(\"{last.Implementation.Name}\" and \"{candidate.Implementation.Name}\").");
            }
        }

        return kept;
    }

    private sealed record Candidate(Type? Interface, int Priority, Type Implementation);
}
