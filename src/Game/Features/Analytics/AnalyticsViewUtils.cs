using Zodireru.Mvc;

namespace Kelvar;

/// <summary>How screens tell that the player has come to them.</summary>
public static class AnalyticsViewUtils
{
    public static void SendHudViewEvent(TrackingFeature feature, HudEntryPoint hud, ViewType type)
    {
        var model = ApplicationFacade.GetModel<AnalyticsModel>();
        (model.CurrentFeature, model.CurrentHudEntryPoint) = (feature, hud);
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().HudView.Invoke(type, null);
    }
}
