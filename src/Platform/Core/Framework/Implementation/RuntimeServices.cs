/*
 * Requests for the provider, the async accessor and the object manager are answered here before
 * the parent is asked, so a host cannot replace those three.
 */
using Kelvar.Engine;

namespace OmbrelNet.Framework.Implementation;

/// <summary>What the framework's services may ask for besides each other. The host's own answers come first.</summary>
internal sealed class RuntimeServices(IServiceProvider? parent) : IServiceProvider
{
    public ServiceAccessor Accessor { get; } = new();

    public EngineObjectManager Objects { get; } = new();

    public object? GetService(Type serviceType)
    {
        if (serviceType == typeof(IServiceProvider) || serviceType == typeof(IServiceAccessorAsync))
        {
            return Accessor;
        }

        if (serviceType == typeof(IEngineObjectManager))
        {
            return Objects;
        }

        // The defaults count only when there is no parent or it answers null; IHostInformation
        // then gets a new object on each request.
        return parent?.GetService(serviceType) ?? GetDefault(serviceType);
    }

    private static object? GetDefault(Type serviceType) =>
        serviceType == typeof(IHostInformation) ? new HostInformation()
        : serviceType == typeof(TimeProvider) ? FrameTime.Provider
        : null;
}
