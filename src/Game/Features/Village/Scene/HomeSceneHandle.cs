using Kelvar.Engine;

namespace Kelvar;

/// <summary>The loaded village.</summary>
public sealed class HomeSceneHandle : SceneManager.SceneHandle
{
    public HomeSceneHandle(Scene scene, GameObject rootObject)
        : base(scene, rootObject) =>
        SceneView = GetRootComponent<WorldMapSceneView>() ?? throw new InvalidOperationException($"The scene {scene.Name} shows no village.");

    public WorldMapSceneView SceneView { get; }
}
