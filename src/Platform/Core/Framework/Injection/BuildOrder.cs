using Kelvar.Engine;

namespace OmbrelNet.Framework;

/// <summary>What was built so far, in order: services are ticked in this order and disposed in the reverse one.</summary>
internal sealed class BuildOrder
{
    private readonly List<IDisposable> _disposables = [];
    private readonly List<ITickable> _tickables = [];

    public IReadOnlyList<ITickable> Tickables => _tickables;

    public void Add(object service)
    {
        if (service is ITickable tickable)
        {
            _tickables.Add(tickable);
        }

        if (service is IDisposable disposable)
        {
            _disposables.Add(disposable);
        }
    }

    public IReadOnlyList<IDisposable> LatestFirst() => [.. Enumerable.Reverse(_disposables)];

    public void DisposeBuilt() => DisposeAll(LatestFirst());

    /// <summary>A service that fails to close must not keep the others open.</summary>
    public static void DisposeAll(IReadOnlyList<IDisposable> disposables)
    {
        foreach (var disposable in disposables)
        {
            try
            {
                disposable.Dispose();
            }
            catch (Exception error)
            {
                Log.Error($"Closing {disposable.GetType().Name} failed", error);
            }
        }
    }
}
