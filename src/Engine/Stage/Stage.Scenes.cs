namespace Kelvar.Engine;

public sealed partial class Stage
{
    private readonly List<Scene> _scenes;
    private readonly List<Camera> _cameras = [];

    /// <summary>New objects without a parent stand here.</summary>
    public Scene ActiveScene { get; private set; }

    /// <summary>Its objects stay when scenes are exchanged.</summary>
    public Scene PermanentScene { get; }

    public IReadOnlyList<Scene> Scenes => _scenes;

    /// <summary>All active cameras, in the order in which they draw.</summary>
    public IReadOnlyList<Camera> Cameras => _cameras;

    internal void AddCamera(Camera camera)
    {
        var at = _cameras.FindIndex(other => other.Depth > camera.Depth);
        _cameras.Insert(at < 0 ? _cameras.Count : at, camera);
    }

    internal void RemoveCamera(Camera camera) => _cameras.Remove(camera);
}
