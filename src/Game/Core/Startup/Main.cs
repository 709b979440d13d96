using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The object of the first scene that prepares the screen as soon as everything is bound.</summary>
public sealed partial class Main : Component
{
    protected override void OnCreated()
    {
        GameObject.SurviveSceneLoads();
        if (Startup.AppIsBound)
        {
            AppBindingDone();
        }
        else
        {
            ApplicationFacade.GetEventBus<ApplicationEventBus>().BindingDone.ConnectOnce(AppBindingDone);
        }
    }

    private static void AppBindingDone()
    {
        FramerateAnalyzer.ApplyRecommendedSettings();
        Stage.Current.TargetFrameRate = 0;
    }
}
