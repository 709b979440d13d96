using Kelvar.Engine;

namespace Kelvar;

/// <summary>The loaded place of dragon care.</summary>
public sealed class NurturingSceneHandle : SceneManager.SceneHandle
{
    public NurturingSceneHandle(Scene scene, GameObject rootObject)
        : base(scene, rootObject) =>
        Environment = GetRootComponent<NurturingEnvironmentView>() ?? throw new InvalidOperationException($"The scene {scene.Name} has no place for a dragon.");

    public NurturingEnvironmentView Environment { get; }
}
