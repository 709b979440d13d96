/*
 * Pairs a loaded scene with its ExplorationView, looked up once on construction and kept for
 * callers.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A loaded chapter of the map.</summary>
public sealed class ExplorationSceneHandle : DragonSceneHandleBase
{
    public ExplorationSceneHandle(Scene scene, GameObject rootObject)
        : base(scene, rootObject) => SceneView = GetView<ExplorationView>();

    public ExplorationView SceneView { get; }
}
