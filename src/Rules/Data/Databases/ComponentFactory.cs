/*
 * Makes components that have their guid, the given one or a random one, before SetupFields runs on
 * them.
 */
namespace Kelvar.Data;

/// <summary>Makes new components.</summary>
public static class ComponentFactory
{
    public static T Get<T>(string? guid = null) where T : IComponent, new()
    {
        var component = new T { Guid = string.IsNullOrEmpty(guid) ? NewGuid() : guid };
        component.SetupFields();
        return component;
    }

    internal static string NewGuid() => Guid.NewGuid().ToString();
}
