namespace Kelvar.Engine;

public enum SceneMode
{
    /// <summary>Takes the place of all loaded scenes. What stands in the permanent scene stays.</summary>
    Single,

    /// <summary>Joins the loaded scenes.</summary>
    Additive,
}

/// <summary>The loading or unloading of a scene. Content is local, so it is done when the call returns.</summary>
public sealed class SceneOperation(Scene scene) : AsyncOperation
{
    public Scene Scene { get; } = scene;

    public override bool IsDone => true;

    public override float Progress => 1;
}

public sealed partial class Stage
{
    /// <summary>The name of the scene without objects, which is always there to be loaded.</summary>
    public const string EmptyScene = "Empty";

    private readonly List<Scene> _scenes;
    private readonly List<Camera> _cameras = [];

    /// <summary>New objects without a parent stand here.</summary>
    public Scene ActiveScene
    {
        get;
        set => field = _scenes.Contains(value) ? value : throw new InvalidOperationException($"The scene {value.Name} is not loaded.");
    }

    /// <summary>Its objects stay when scenes are exchanged.</summary>
    public Scene PermanentScene { get; }

    public IReadOnlyList<Scene> Scenes => _scenes;

    /// <summary>All active cameras, in the order in which they draw.</summary>
    public IReadOnlyList<Camera> Cameras => _cameras;

    public AmbientLight Ambient { get; } = new();

    public Scene? FindScene(string name) => _scenes.Find(scene => scene.Name == name);

    /// <summary>The first active component of a class in all scenes, for the few things that there is only one of.</summary>
    public T? FindComponent<T>() where T : class
    {
        foreach (var root in _scenes.SelectMany(scene => scene.Roots))
        {
            if (root.GetComponentInChildren<T>() is { } found)
            {
                return found;
            }
        }

        return null;
    }

    /// <summary>
    /// Loads a scene: the template of that name, whose children become the scene's roots. Their created hooks run inside this call.
    /// None when there is no such template.
    /// </summary>
    public SceneOperation? LoadScene(string name, SceneMode mode = SceneMode.Single)
    {
        var template = name == EmptyScene ? null : Templates.Find(name);
        if (template is null && name != EmptyScene)
        {
            return null;
        }

        var loaded = new Scene(name);
        _scenes.Add(loaded);
        if (mode == SceneMode.Single)
        {
            ActiveScene = loaded;
            foreach (var old in _scenes.Where(scene => scene != loaded && scene != PermanentScene).ToList())
            {
                UnloadScene(old);
            }
        }

        if (template is not null)
        {
            foreach (var root in Copier.Copy(template).Transform.Children)
            {
                root.MoveTo(loaded);
            }
        }

        return new SceneOperation(loaded);
    }

    /// <summary>Destroys all objects of a scene and forgets it.</summary>
    public SceneOperation UnloadScene(Scene scene)
    {
        foreach (var root in scene.Roots.ToList())
        {
            root.Destroy();
        }

        if (scene != PermanentScene)
        {
            _scenes.Remove(scene);
        }

        if (scene == ActiveScene)
        {
            ActiveScene = _scenes.Find(other => other != PermanentScene) ?? LoadScene(EmptyScene, SceneMode.Additive)!.Scene;
        }

        return new SceneOperation(scene);
    }

    internal void AddCamera(Camera camera)
    {
        var at = _cameras.FindIndex(other => other.Depth > camera.Depth);
        _cameras.Insert(at < 0 ? _cameras.Count : at, camera);
    }

    internal void RemoveCamera(Camera camera) => _cameras.Remove(camera);
}
