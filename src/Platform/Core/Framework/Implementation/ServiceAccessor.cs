namespace OmbrelNet.Framework.Implementation;

/// <summary>Stands for the provider while its services are still being built: it knows none of them until all are there.</summary>
internal sealed class ServiceAccessor : IServiceProvider, IServiceAccessorAsync
{
    private readonly TaskCompletionSource<IServiceProvider> _ready = new();
    private volatile IServiceProvider? _provider;

    public object? GetService(Type serviceType) => _provider?.GetService(serviceType);

    public Task<IServiceProvider> GetProviderAsync() => _ready.Task;

    public void Initialize(IServiceProvider provider)
    {
        _provider = provider;
        _ready.SetResult(this);
    }

    public void Initialize(Exception error)
    {
        _provider = null;
        _ready.TrySetException(error);

        // Whoever started the framework has the error already.
        _ = _ready.Task.Exception;
    }
}
