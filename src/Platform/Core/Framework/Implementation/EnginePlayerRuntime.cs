/*
 * Gives the framework a game object and links the lifetimes of the two. The constructor makes the
 * object and publishes it through EngineObjectManager; Hook then adds the components that forward
 * frames and destruction. The end can come from either side: the engine destroys the object, or
 * Dispose is called.
 */
using Kelvar.Engine;

namespace OmbrelNet.Framework.Implementation;

internal sealed class EngineObjectManager : IEngineObjectManager
{
    private GameObject? _object;

    /// <summary>
    /// Throws until the runtime has been constructed, which is why that happens before services are
    /// made.
    /// </summary>
    public GameObject Object => _object ?? throw new InvalidOperationException("The framework has no object on the stage yet.");

    public void Initialize(GameObject gameObject) => _object = gameObject;
}

/// <summary>Ties the framework to the engine: an object that stays when scenes change, ticks the services and ends them.</summary>
internal sealed class EnginePlayerRuntime : IDisposable
{
    private readonly GameObject _object = new("OmbrelNet");

    public EnginePlayerRuntime(EngineObjectManager objects)
    {
        _object.SurviveSceneLoads();
        objects.Initialize(_object);
    }

    /// <summary>
    /// A null tickable leaves the frames without effect, for a host that ticks by itself.
    /// </summary>
    public void Hook(ITickable? tickable, IDisposable disposable)
    {
        _object.AddComponent<TickComponent>().Tickable = tickable;
        _object.AddComponent<DisposeComponent>().Disposable = disposable;
    }

    public void Dispose()
    {
        // Detached first, because destroying the object would otherwise call Dispose on it from
        // here. There is no component if Hook was never reached.
        if (_object.GetComponent<DisposeComponent>() is { } component)
        {
            component.Disposable = null;
        }

        // The engine may have destroyed the object already.
        if (_object.IsAlive)
        {
            _object.Destroy();
        }
    }
}

internal sealed class TickComponent : Component
{
    public ITickable? Tickable { get; set; }

    protected override void OnFrame() => Tickable?.Tick(TimeSpan.FromSeconds(FrameTime.UnscaledDeltaTime));
}

internal sealed class DisposeComponent : Component
{
    public IDisposable? Disposable { get; set; }

    protected override void OnDestroyed() => Disposable?.Dispose();
}
