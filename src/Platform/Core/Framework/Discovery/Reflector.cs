using System.Reflection;

namespace Ombrel.Support;

/// <summary>
/// Knows the marked types of the program. It looks for them once, in the background, from the moment it is first asked
/// for anything.
/// </summary>
public static class Reflector
{
    private static readonly Task<IReadOnlyList<Assembly>> Assemblies = Task.Run(ReflectorScanner.FindAssemblies);

    private static readonly Task<IReadOnlyList<Type>> InterestingTypes =
        Continue(ReflectorScanner.FindInterestingTypes);

    // Hardly anybody wants these, and there are thousands.
    private static readonly Lazy<Task<IReadOnlyList<Type>>> AllTypes = new(() => Continue(ReflectorScanner.FindAllTypes));

    /// <summary>Makes sure that the search has begun.</summary>
    public static void Initialize()
    {
    }

    public static IReadOnlyList<Assembly> GetReflectableAssemblies() => GetReflectableAssembliesAsync().GetAwaiter().GetResult();

    public static IReadOnlyList<Type> GetAllTypes() => GetAllTypesAsync().GetAwaiter().GetResult();

    public static IReadOnlyList<Type> GetInterestingTypes() => GetInterestingTypesAsync().GetAwaiter().GetResult();

    public static Task<IReadOnlyList<Assembly>> GetReflectableAssembliesAsync() => Assemblies;

    public static Task<IReadOnlyList<Type>> GetAllTypesAsync() => AllTypes.Value;

    /// <summary>Every type with a mark derived from <see cref="InterestingAttribute"/>, library by library.</summary>
    public static Task<IReadOnlyList<Type>> GetInterestingTypesAsync() => InterestingTypes;

    private static async Task<IReadOnlyList<Type>> Continue(Func<Assembly, IReadOnlyList<Type>> find)
    {
        var assemblies = await Assemblies.ConfigureAwait(false);
        return [.. assemblies.SelectMany(find)];
    }
}
