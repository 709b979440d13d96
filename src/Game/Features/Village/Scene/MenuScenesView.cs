using System.Collections;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Keeps the scenes that lie behind the menus loaded for as long as the menus are there.</summary>
public sealed partial class MenuScenesView : NavigationView
{
    private const string HomeScene = "HomeScene";

    private Scene? _home;

    public override bool CacheView => false;

    public override bool FullyOccludes => false;

    public override void OnOcclusionStateChanged(bool occluded)
    {
    }

    public override void OnBackOut()
    {
    }

    public override IEnumerator OnResolveView()
    {
        _home = Stage.Current.LoadScene(HomeScene, SceneMode.Additive)?.Scene;
        ApplicationFacade.GetModel<KelvarNavigationModel>().HomeScene = _home == null ? null : new HomeSceneHandle(_home) { Active = false };
        yield break;
    }

    public override IEnumerator OnLeaveView()
    {
        ApplicationFacade.GetModel<KelvarNavigationModel>().HomeScene = null;
        if (_home != null)
        {
            Stage.Current.UnloadScene(_home);
        }

        yield break;
    }
}
