namespace OmbrelNet.Framework;

/// <summary>Builds a private set of services from an explicit list.</summary>
public static class ServiceProviderFactory
{
    /// <summary>
    /// Services of the set that ask for the <see cref="IServiceProvider"/> can resolve through it once this has returned,
    /// not while they are being built.
    /// </summary>
    public static MasterServiceProvider Make(IReadOnlyDictionary<Type, Type> serviceTypes, IServiceProvider? parent)
    {
        ArgumentNullException.ThrowIfNull(serviceTypes);
        var definitions = serviceTypes
            .Select(pair => new ServiceDefinition(pair.Key, pair.Value))
            .Append(new ServiceDefinition(typeof(IServiceProvider), typeof(Accessor)))
            .ToArray();
        Injector.Instantiate(
            Injector.CreateDescriptors(definitions, parent),
            out var services,
            out var tickables,
            out var disposables);
        var provider = new MasterServiceProvider(parent, services, tickables, disposables);
        ((Accessor)services[typeof(IServiceProvider)]).Provider = provider;
        return provider;
    }

    public sealed class Accessor : IServiceProvider
    {
        public IServiceProvider? Provider { get; set; }

        public object? GetService(Type serviceType) => Provider?.GetService(serviceType);
    }
}
