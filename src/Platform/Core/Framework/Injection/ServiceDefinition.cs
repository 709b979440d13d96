namespace OmbrelNet.Framework;

/// <summary>Which class provides a service. Without an interface it is built all the same, but cannot be asked for.</summary>
public readonly record struct ServiceDefinition(Type? Interface, Type Implementation);

/// <summary>A definition with the instance that will serve it.</summary>
public sealed class Descriptor
{
    internal Descriptor(Type? @interface, InjectInstance instance)
    {
        Interface = @interface;
        Instance = instance;
    }

    public Type? Interface { get; }

    internal InjectInstance Instance { get; }
}
