/*
 * Wraps the loaded village scene and looks up its WorldMapSceneView once, when the handle is made.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The loaded village.</summary>
public sealed class HomeSceneHandle : DragonSceneHandleBase
{
    public HomeSceneHandle(Scene scene, GameObject rootObject)
        : base(scene, rootObject) => SceneView = GetView<WorldMapSceneView>();

    public WorldMapSceneView SceneView { get; }
}
