using Kelvar.Engine;

namespace Kelvar;

/// <summary>The loaded village, to be shown and hidden as a whole.</summary>
public sealed class HomeSceneHandle(Scene scene)
{
    private readonly GameObject _root = scene.Roots[0];

    public WorldMapSceneView SceneView { get; } = scene.Roots[0].GetComponentInChildren<WorldMapSceneView>(includeInactive: true)
        ?? throw new InvalidOperationException($"The scene {scene.Name} shows no village.");

    public bool Active
    {
        set => _root.Active = value;
    }
}
