using Ombrel.Support;

namespace OmbrelNet.Store;

/// <summary>Marks a service that only the store's own container builds.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true, Inherited = false)]
public sealed class StoreServiceAttribute(Type @interface) : ServiceAttribute(@interface, typeof(StoreServiceAttribute));

/// <summary>Ties a service of the store to one back end.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class BackendAttribute(Type backend) : Attribute
{
    public Type Backend { get; } = backend;
}
