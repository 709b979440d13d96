namespace OmbrelNet.Framework.Implementation;

/// <summary>The running framework.</summary>
internal sealed class FrameworkInstance(EnginePlayerRuntime runtime, MasterServiceProvider provider, bool tickable) : IFramework
{
    private bool _disposed;

    public object? GetService(Type serviceType) => _disposed ? null : provider.GetService(serviceType);

    /// <summary>For a host that does not leave the ticking to the engine.</summary>
    public void Tick(TimeSpan elapsed)
    {
        if (tickable)
        {
            provider.Tick(elapsed);
        }
    }

    public void Dispose()
    {
        if (!_disposed)
        {
            _disposed = true;
            provider.Dispose();
            runtime.Dispose();
            Initializer.ClearCurrentFramework(this);
        }
    }
}
