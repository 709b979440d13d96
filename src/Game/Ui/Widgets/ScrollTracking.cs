using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Reports how long the player drags the scroll view beside it.</summary>
public sealed partial class ScrollTracking : Component, IBeginDragHandler, IEndDragHandler
{
    private double _start;

    public void OnBeginDrag(PointerEvent pointer) => _start = FrameTime.RealtimeSinceStartup;

    public void OnEndDrag(PointerEvent pointer) =>
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().HudScroll.Invoke((float)(FrameTime.RealtimeSinceStartup - _start));
}
