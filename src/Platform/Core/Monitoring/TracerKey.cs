using System.Reflection;

namespace OmbrelNet.Monitoring;

/// <summary>Names the tracer of one version of a library.</summary>
public readonly record struct TracerKey(string Name, string Version)
{
    /// <summary>The key of the library to which the type belongs.</summary>
    public static TracerKey Make(Type type)
    {
        ArgumentNullException.ThrowIfNull(type);
        var name = type.Assembly.GetName().Name!;
        var version = type.Assembly.GetCustomAttribute<AssemblyInformationalVersionAttribute>()?.InformationalVersion
            ?? throw new InvalidOperationException(
                $"The attribute \"{nameof(AssemblyInformationalVersionAttribute)}\" was not found, "
                + $"unable to find the version for: \"{name}\".");
        return new TracerKey(name, version);
    }

    public static TracerKey Make<T>() => Make(typeof(T));
}
