/*
 * Looks up the environment view once, on construction, so that the stage can reach it through the
 * navigation model.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The loaded place of dragon care.</summary>
public sealed class NurturingSceneHandle : DragonSceneHandleBase
{
    public NurturingSceneHandle(Scene scene, GameObject rootObject)
        : base(scene, rootObject) => Environment = GetView<NurturingEnvironmentView>();

    public NurturingEnvironmentView Environment { get; }
}
