/*
 * Runs the map screen from entering to leaving and keeps the separately loaded chapter scene in
 * step with it. OnResolveView makes the buttons, OnEnterView asks for the scene, waits until it is
 * loaded and connects to the events, and SetupSceneAndUi joins the two; it runs again when a
 * change of scene is announced. OnLeaveView stops the scene and disconnects. The scene is read
 * from the navigation model on each use and can be null.
 */
using System.Collections;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>The map screen. It brings the scene of the current chapter and the buttons over it together, and stays while the chapters change.</summary>
public sealed partial class RootExplorationView : NavigationView, IShow
{
    /// <summary>
    /// Filled in OnEnterView and emptied in OnLeaveView; OnDestroyed does it too, for a screen that
    /// goes without being left.
    /// </summary>
    private readonly BusConnections _whileEntered = new();

    [Authored] private ExplorationUI _explorationUi;

    private ExplorationUI _uiInstance = null!;

    public override bool FullyOccludes => false;

    /// <summary>On the way to the next battle.</summary>
    public bool IsOnlyWatched => Model.ExplorationState is { CurrentNodeState: not NodeState.PreBattleDialogueSeen };

    private static ExplorationEventBus Events => ApplicationFacade.GetEventBus<ExplorationEventBus>();

    private static NavigationEventBus NavigationEvents => ApplicationFacade.GetEventBus<NavigationEventBus>();

    private static ExplorationModelV2 Model => ApplicationFacade.GetModel<ExplorationModelV2>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    private static ExplorationSceneHandle? Scene => Navigation.Model.ExplorationScene;

    /// <summary>A button of the screen that was above the map can still be there for a moment.</summary>
    public override void OnBackOut() => Navigation.LoadMenuViewsWith<HomeView>(removeLoadScreen: true);

    public override IEnumerator OnResolveView()
    {
        _uiInstance = _explorationUi.Instantiate(Transform);
        yield break;
    }

    public override IEnumerator OnEnterView()
    {
        Events.ChangeExplorationScene.Invoke();
        // Without a loading operation the loop ends at once.
        while (Navigation.Model.ExplorationSceneLoading is { IsDone: false } loading)
        {
            yield return loading.Progress;
        }

        ApplicationFacade.GetModel<AnalyticsModel>().CurrentFeature = TrackingFeature.Exploration;
        Model.IsInExplorationView = Scene != null;
        _whileEntered.Connect(Events.ExplorationVisualEvent, OnVisualEvent);
        _whileEntered.Connect(Events.OnExplorationSceneChanged, SetupSceneAndUi);
        ApplicationFacade.GetModel<BattleModel>().SetupInfo.Type = BattleType.Exploration;
        _uiInstance.ResetFade();
        // Called directly because the connection above was made only after loading; the event
        // brings the chapters that come later.
        SetupSceneAndUi();
        NavigationEvents.ForceBottomBarTab.Invoke(Tabs.None, EnergiesLayout.ContextualEnergy, OthersLayout.None, false);
        ApplicationFacade.GetEventBus<TutorialsEventBus>().EnterView.Invoke(TutorialView.Exploration);
        Navigation.PreloadView<BattleInfoView>();
        NavigationEvents.ViewLoaded.Invoke(typeof(RootExplorationView));
    }

    /// <summary>Whoever has just spoken before a battle has had his say.</summary>
    public override IEnumerator OnGainFocus()
    {
        // InCurrentChapter is the state in which the camera flies out, and then the fade and the
        // bars are left as they are.
        if (Model.SceneTransitionState != ChapterTransitionState.InCurrentChapter)
        {
            Navigation.Model.ScreenFade?.Begin();
            // Before the battle is won the bars come back even if a talk is ahead; a missing state
            // counts as not won.
            SetBars(isStoryGoingOn: Model is { ExplorationState.CurrentNodeState: >= NodeState.BattleWon } && Model.IsTalkAhead());
        }

        yield break;
    }

    public override void OnOcclusionStateChanged(bool occluded)
    {
        // The scene is switched by hand along with the screen.
        Scene?.SetActive(!occluded);
        base.OnOcclusionStateChanged(occluded);
    }

    public override IEnumerator OnLeaveView()
    {
        Model.IsInExplorationView = false;
        // Without this the view would keep its half-done animation and could go on with it when
        // the scene is switched on again.
        Scene?.SceneView.Reset();
        Scene?.SetActive(false);
        Events.Exit.Invoke();
        Events.ExplorationVisualEvent.Invoke(ExplorationVisualEventType.StartLeaveExplorationFadeToBlack);
        _whileEntered.Dispose();
        Events.ResetDifficultyGraphicSettings.Invoke();
        yield break;
    }

    protected override void OnDestroyed() => _whileEntered.Dispose();

    /// <summary>Between two talks the way is free for a moment only, and who taps a tab there would turn a page of the next one.</summary>
    private static void SetBars(bool isStoryGoingOn)
    {
        if (isStoryGoingOn)
        {
            HideBars();
            return;
        }

        NavigationEvents.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.AllBasic);
        NavigationEvents.SetBottomBarLayout.Invoke(ButtonLayout.TabsLayout, EnergiesLayout.ContextualEnergy, OthersLayout.None);
        NavigationEvents.RefreshContextualEnergy.Invoke(new ContextualEnergyAttributes(ResourceType.PuzzleEnergy));
    }

    private static void HideBars()
    {
        NavigationEvents.SetTopBarLayout.Invoke(default);
        NavigationEvents.SetBottomBarLayout.Invoke(ButtonLayout.None, EnergiesLayout.None, OthersLayout.None);
    }

    private void SetupSceneAndUi()
    {
        if (Scene is not { SceneView: var view } scene)
        {
            return;
        }

        Navigation.Model.ScreenFade?.Begin();
        scene.SetActive(true);
        // The order matters: ParseNodes fills the Nodes and QuestNode that the next call passes
        // on, and Initialize needs them to lay the path.
        view.ParseNodes();
        _uiInstance.SetupNodes(view.Nodes, view.QuestNode);
        view.Initialize();
        Events.SetDifficultyGraphicSettings.Invoke(ExplorationUtil.GetGraphicSetting(Model.ExplorationState!));
        SetBars(Model.IsTalkAhead());
        // Switched on for the setup, the scene now takes the screen's own state, so a hidden
        // screen doesn't leave it showing.
        scene.SetActive(GameObject.Active);
    }

    private void OnVisualEvent(ExplorationVisualEventType type)
    {
        if (type == ExplorationVisualEventType.CameraOutAnimationStart)
        {
            Navigation.Model.ScreenFade?.Begin();
            _uiInstance.Clear();
            // The event is sent by the scene's own view, in FlyOut, so the scene is there.
            _uiInstance.KeepClouds(Scene!.SceneView.Clouds);
            NavigationEvents.SetBottomBarLayout.Invoke(ButtonLayout.None, EnergiesLayout.None, OthersLayout.None);
        }
    }
}
