/*
 * Loads the village and then the nurturing scene on top of what is there, hides both, and puts
 * their handles into KelvarNavigationModel. A map chapter is loaded only on the
 * ChangeExplorationScene event; its handle and its running load are kept in that model alone,
 * which lets static methods handle them. OnLeaveView disconnects the event, unloads all three
 * scenes and empties the model.
 */
using System.Collections;
using Kelvar.Core;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Keeps the scenes that lie behind the menus loaded for as long as the menus are there.</summary>
public sealed partial class MenuScenesView : NavigationView
{
    private readonly BusConnections _connections = new();

    private HomeSceneHandle? _home;
    private NurturingSceneHandle? _nurturing;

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
        // Connected before the first wait, so that a chapter asked for while the village is still
        // loading is not missed.
        _connections.Connect(ApplicationFacade.GetEventBus<ExplorationEventBus>().ChangeExplorationScene, ChangeExplorationScene);
        var loading = SceneManager.LoadSceneAsync(Scenes.HomeScreen2D, SceneMode.Additive, static (scene, root) => new HomeSceneHandle(scene, root));
        while (!loading.IsDone)
        {
            yield return loading.Progress;
        }

        _home = loading.Payload;
        // Without a payload the model gets null, and the nurturing scene is loaded all the same.
        _home?.SetActive(false);
        ApplicationFacade.GetModel<KelvarNavigationModel>().HomeScene = _home;
        yield return LoadNurturing(ApplicationFacade.GetModel<PlayerModel>().NurturingSkinBundle);
    }

    public override IEnumerator OnLeaveView()
    {
        // Goes first, so that no event can start another chapter once the scenes are being
        // unloaded.
        _connections.Dispose();
        UnloadExplorationScene();
        ApplicationFacade.GetModel<KelvarNavigationModel>().HomeScene = null;
        _home?.UnloadAsync();
        ApplicationFacade.GetModel<KelvarNavigationModel>().NurturingScene = null;
        _nurturing?.UnloadAsync();
        yield break;
    }

    protected override void OnDestroyed() => _connections.Dispose();

    /// <summary>A chapter is loaded when the map asks for it, so that the village never waits for one.</summary>
    private static void ChangeExplorationScene()
    {
        var navigation = ApplicationFacade.GetManager<KelvarNavigationManager>();
        var changed = ApplicationFacade.GetEventBus<ExplorationEventBus>().OnExplorationSceneChanged;
        var chapter = ApplicationFacade.GetModel<ExplorationModelV2>().GetCurrentChapterData()?.Id ?? "";
        // The loaded scene's name is compared with the chapter's id. On a match nothing is loaded,
        // but the event still fires, so whoever waits for it gets an answer.
        if (navigation.Model.ExplorationScene?.Scene.Name == chapter)
        {
            changed.Invoke();
            return;
        }

        // Must come before the new load is stored: it cancels the load found in the model and sets
        // both exploration properties to null.
        UnloadExplorationScene();
        var loading = navigation.Model.ExplorationSceneLoading = SceneManager.LoadSceneAsync(
            Scenes.GetExplorationScene(chapter), SceneMode.Additive, static (scene, root) => new ExplorationSceneHandle(scene, root));
        loading.AddFulfilled(handle =>
        {
            // Stored before the event fires, so that listeners already find the new scene in the
            // model.
            navigation.Model.ExplorationScene = handle;
            changed.Invoke();
        });
        loading.AddFailed(reason =>
        {
            // The changed event does not fire here; the player is taken to the home view instead.
            Log.Error($"The chapter {chapter} of the map cannot be shown: {reason}");
            navigation.LoadMenuViewsWith<HomeView>(removeLoadScreen: true);
        });
    }

    private static void UnloadExplorationScene()
    {
        var model = ApplicationFacade.GetModel<KelvarNavigationModel>();
        // Only a load still under way is cancelled. The scene of a finished one is unloaded
        // through its handle below.
        if (model.ExplorationSceneLoading is { IsDone: false } loading)
        {
            loading.Cancel();
        }

        model.ExplorationScene?.UnloadAsync();
        (model.ExplorationScene, model.ExplorationSceneLoading) = (null, null);
    }

    /// <summary>When a season's scene can't be had, the usual one stands in.</summary>
    private IEnumerator LoadNurturing(string? bundle)
    {
        var scene = string.IsNullOrEmpty(bundle) ? Scenes.SharedNurturing : Scenes.MakeNurturing(bundle);
        var loading = SceneManager.LoadSceneAsync(scene, SceneMode.Additive, static (scene, root) => new NurturingSceneHandle(scene, root));
        while (!loading.IsDone)
        {
            yield return null;
        }

        ApplicationFacade.GetModel<KelvarNavigationModel>().NurturingScene = _nurturing = loading.Payload;
        _nurturing?.SetActive(false);
        // The retry passes null and so picks SharedNurturing, which this condition excludes: there
        // is one retry at most. If that fails too, the model's NurturingScene stays null.
        if (_nurturing == null && scene != Scenes.SharedNurturing)
        {
            yield return LoadNurturing(null);
        }
    }
}
