using System.Collections;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Keeps the scenes that lie behind the menus loaded for as long as the menus are there.</summary>
public sealed partial class MenuScenesView : NavigationView
{
    private HomeSceneHandle? _home;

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
        var loading = SceneManager.LoadSceneAsync(Scenes.HomeScreen2D, SceneMode.Additive, static (scene, root) => new HomeSceneHandle(scene, root));
        while (!loading.IsDone)
        {
            yield return loading.Progress;
        }

        _home = loading.Payload;
        _home?.SetActive(false);
        ApplicationFacade.GetModel<KelvarNavigationModel>().HomeScene = _home;
    }

    public override IEnumerator OnLeaveView()
    {
        ApplicationFacade.GetModel<KelvarNavigationModel>().HomeScene = null;
        _home?.UnloadAsync();
        yield break;
    }
}
