/*
 * Throws on construction when the scene's root has no ExplorationView, so whoever holds a handle
 * can use SceneView without a null check.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A loaded chapter of the map.</summary>
public sealed class ExplorationSceneHandle : SceneManager.SceneHandle
{
    public ExplorationSceneHandle(Scene scene, GameObject rootObject)
        : base(scene, rootObject) =>
        SceneView = GetRootComponent<ExplorationView>() ?? throw new InvalidOperationException($"The scene {scene.Name} shows no chapter of the map.");

    public ExplorationView SceneView { get; }
}
