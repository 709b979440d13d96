using System.Reflection;
using System.Runtime.CompilerServices;

namespace Kelvar.Engine;

/// <summary>All component classes of the program by name. Each assembly adds its table when it is first used.</summary>
public static class ComponentTypes
{
    private static readonly List<IComponentTable> Tables = [];
    private static readonly Dictionary<string, ComponentType?> Known = [];
    private static readonly Lazy<bool> IsComplete = new(UseAllAssemblies);

    public static void Add(IComponentTable table)
    {
        Tables.Add(table);
        Known.Clear();
    }

    public static ComponentType? Find(string name)
    {
        if (!Known.TryGetValue(name, out var type) && IsComplete.Value)
        {
            type = Tables.Select(table => table.Find(name)).FirstOrDefault(found => found is not null);
            Known[name] = type;
        }

        return type;
    }

    /// <summary>The type of a living component; none for classes that no template can name.</summary>
    public static ComponentType? Of(Component component)
    {
        var type = component.GetType();
        return Find(type.Name) is { } found && found.Type == type ? found : Find(type.FullName ?? type.Name);
    }

    /// <summary>What an element stands for, the main component first; empty for an unknown element.</summary>
    public static ComponentType[] FindElement(string element) =>
        IsComplete.Value ? [.. Tables.SelectMany(table => table.FindElement(element)).Select(name => Find(name)!)] : [];

    internal static string Hint(string name) => Spelling.Hint(name, Tables.SelectMany(table => table.Names));

    internal static string HintElement(string name) => Spelling.Hint(name, Tables.SelectMany(table => table.Elements).Append("object"));

    /// <summary>A template may name a component before any code of its assembly has run.</summary>
    private static bool UseAllAssemblies()
    {
        UseReferencesOf(Assembly.GetEntryAssembly(), []);
        return true;
    }

    private static void UseReferencesOf(Assembly? assembly, HashSet<string> seen)
    {
        foreach (var name in assembly?.GetReferencedAssemblies() ?? [])
        {
            if (name.Name?.StartsWith("Kelvar", StringComparison.OrdinalIgnoreCase) == true && seen.Add(name.Name))
            {
                var referenced = Assembly.Load(name);
                RuntimeHelpers.RunModuleConstructor(referenced.ManifestModule.ModuleHandle);
                UseReferencesOf(referenced, seen);
            }
        }
    }
}
