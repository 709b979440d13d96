using System.Reflection;

namespace Ombrel.Support;

/// <summary>Looks through the libraries that let themselves be looked into.</summary>
internal static class ReflectorScanner
{
    /// <summary>The generated class of a library that lists its marked types, which saves searching all of them.</summary>
    private const string Table = "Ombrel.Support.Generated.InterestingTypes";

    private static readonly string Program = FirstWord(typeof(ReflectorScanner).Assembly.GetName());

    /// <summary>The reflectable libraries of the program, each after those on which it builds.</summary>
    public static IReadOnlyList<Assembly> FindAssemblies()
    {
        var found = new List<Assembly>();
        var seen = new HashSet<string>();
        foreach (var assembly in AppDomain.CurrentDomain.GetAssemblies())
        {
            Visit(assembly);
        }

        return found;

        void Visit(Assembly assembly)
        {
            if (!seen.Add(assembly.FullName ?? "") || !IsOurs(assembly.GetName()))
            {
                return;
            }

            // A library is loaded when its first method runs: its types count even before that.
            foreach (var reference in assembly.GetReferencedAssemblies().Where(IsOurs))
            {
                Visit(Assembly.Load(reference));
            }

            if (assembly.IsDefined(typeof(ReflectableAttribute)))
            {
                found.Add(assembly);
            }
        }
    }

    public static IReadOnlyList<Type> FindInterestingTypes(Assembly assembly) =>
        assembly.GetType(Table)?.GetMethod("Get")?.Invoke(null, null) as Type[]
            ?? [.. FindAllTypes(assembly).Where(type => type.IsDefined(typeof(InterestingAttribute), inherit: false))];

    public static IReadOnlyList<Type> FindAllTypes(Assembly assembly) => assembly.GetTypes();

    private static bool IsOurs(AssemblyName name) => FirstWord(name).Equals(Program, StringComparison.OrdinalIgnoreCase);

    private static string FirstWord(AssemblyName name) => name.Name!.Split('.')[0];
}
