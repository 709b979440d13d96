using Kelvar.Core;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The back button on the screen. Taps within a second of the last one are taken for the same.</summary>
public sealed partial class UIBackButton : Component, IPointerClickHandler
{
    private readonly ThrottledBusEvent _throttled = new(1f);

    public void OnPointerClick(PointerEvent pointer) => _throttled.Invoke();

    protected override void OnStart() => _throttled.Connect(ApplicationFacade.GetEventBus<NavigationEventBus>().Back.Invoke);
}
