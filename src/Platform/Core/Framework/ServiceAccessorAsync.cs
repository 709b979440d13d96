namespace OmbrelNet.Framework;

/// <summary>Gives the framework's services once all of them are there.</summary>
public interface IServiceAccessorAsync
{
    Task<IServiceProvider> GetProviderAsync();
}

/// <summary>
/// Base of a service that needs the others, or time, before it can be used. It is registered under this type, and
/// consumers await it.
/// </summary>
public abstract class ServiceAccessorAsync<T>
    where T : class
{
    private readonly Task<T> _task;

    protected ServiceAccessorAsync(IServiceAccessorAsync accessor)
    {
        ArgumentNullException.ThrowIfNull(accessor);
        _task = PrepareAsync(accessor, this as T ?? throw new InvalidCastException($"{GetType().Name} is no {typeof(T).Name}."));

        // A failure reaches those who await the service. Without any it is nobody's business.
        _task.ContinueWith(
            static task => task.Exception,
            CancellationToken.None,
            TaskContinuationOptions.OnlyOnFaulted,
            TaskScheduler.Default);
    }

    public Task<T> GetAsync() => _task;

    protected abstract Task InitializeAsync(IServiceProvider provider);

    private async Task<T> PrepareAsync(IServiceAccessorAsync accessor, T prepared)
    {
        await InitializeAsync(await accessor.GetProviderAsync());
        return prepared;
    }
}
