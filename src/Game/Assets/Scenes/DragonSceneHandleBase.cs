using Kelvar.Engine;

namespace Kelvar;

/// <summary>A loaded scene with dragons in it. While it is shown, new objects stand in it and the fog has its colour.</summary>
public abstract class DragonSceneHandleBase : SceneManager.SceneHandle
{
    private readonly FogController? _fogController;

    protected DragonSceneHandleBase(Scene scene, GameObject rootObject)
        : base(scene, rootObject) => _fogController = GetRootComponent<FogController>();

    protected override void OnActiveStateChanged(bool isActive)
    {
        if (isActive)
        {
            Stage.Current.ActiveScene = Scene;
            _fogController?.Apply();
        }
    }

    /// <summary>What the scene is there for.</summary>
    protected TView GetView<TView>()
        where TView : Component => GetRootComponent<TView>() ?? throw new InvalidOperationException($"The scene {Scene.Name} has no {typeof(TView).Name}.");
}
