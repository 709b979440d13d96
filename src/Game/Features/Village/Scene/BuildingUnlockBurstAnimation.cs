using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The burst with which a building opens. A tutorial may wait for its end.</summary>
public sealed partial class BuildingUnlockBurstAnimation : Component, IAnimationListener
{
    public void OnAnimationEvent(AnimationEvent reached) => OnEvent();

    public void OnEvent()
    {
        ApplicationFacade.GetEventBus<TutorialsEventBus>().AnimationDone.Invoke();
        GameObject.Destroy();
    }
}
