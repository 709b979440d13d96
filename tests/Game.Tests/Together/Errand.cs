using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.Json;

namespace Kelvar.Game.Tests.Together;

/// <summary>
/// A piece of a test that another process of the same program carries out. What it uses of the variables around it goes along, if those
/// are plain values; the test itself stays behind.
/// </summary>
internal sealed record Errand(string Class, string Method, Dictionary<string, JsonElement> Variables)
{
    private const BindingFlags OfInstance = BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public;

    public static Errand Of(Delegate work) => new(
        work.Target!.GetType().FullName!,
        work.Method.Name,
        VariablesOf(work.Target.GetType()).ToDictionary(field => field.Name, field => JsonSerializer.SerializeToElement(field.GetValue(work.Target), field.FieldType)));

    /// <returns>The answer as JSON; "null" for work that has none.</returns>
    public string Run(Tourist tourist)
    {
        var type = typeof(Errand).Assembly.GetType(Class, throwOnError: true)!;
        var target = RuntimeHelpers.GetUninitializedObject(type);
        foreach (var field in VariablesOf(type))
        {
            field.SetValue(target, Variables[field.Name].Deserialize(field.FieldType));
        }

        return JsonSerializer.Serialize(type.GetMethod(Method, OfInstance)!.Invoke(target, BindingFlags.DoNotWrapExceptions, null, [tourist], null));
    }

    /// <summary>The compiler keeps them as fields of a class, and adds its own with names that no variable can have.</summary>
    private static IEnumerable<FieldInfo> VariablesOf(Type type) => type.GetFields(OfInstance).Where(field => !field.Name.Contains('<'));
}
