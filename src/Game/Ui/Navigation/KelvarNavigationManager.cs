using System.Collections;
using System.Numerics;
using Kelvar.Core;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Navigation;
using Zodireru.Toolbox;

namespace Kelvar.Navigation;

/// <summary>
/// The game's navigation: every feature opens its screens, popups and banners here. Views are made from the templates named like
/// their classes.
/// </summary>
public sealed class KelvarNavigationManager : NavigationManager<KelvarNavigationModel>, IManager
{
    private const string OffsetRoot = "OffsetRoot";
    private const string ViewsManifest = "_ViewsManifest";
    private const int SortingOrder = 100;

    /// <summary>Bars and whatever lies over them. Screens have lower orders.</summary>
    private const int BarsOrder = 10;

    /// <summary>From where a screen slides over the last one: upward when the player goes on, and down when he comes back.</summary>
    private static readonly Vector2 GoesOn = new(0, -StageSpace.Size.Y);
    private static readonly Vector2 ComesBack = new(0, StageSpace.Size.Y);

    /// <summary>A screen may come somewhat later than its tab was tapped.</summary>
    private const double TabSeconds = 0.5;

    /// <summary>Behind a popup the screen dims into the blue of the night panels, since shadows are never grey here.</summary>
    private static readonly Color NightTint = new(0.35f, 0.42f, 0.58f);

    private readonly BusConnections _connections = new();
    private readonly NavigationEventBus _navigationEventBus = ApplicationFacade.GetEventBus<NavigationEventBus>();
    private (Vector2 Way, double Since) _aside = (default, double.NegativeInfinity);

    public KelvarNavigationManager()
    {
        ApplicationFacade.RegisterModel(Model);
        _connections.Connect(_navigationEventBus.SetBottomBarInteractable, SetBottomBarInteractable);
        _connections.Connect(_navigationEventBus.SetTopBarInteractable, SetTopBarInteractable);
    }

    protected override bool AdmitsTopBanners => !_navigationEventBus.EnableTopBannerNotifications.IsHeld;

    public void Dispose() => _connections.Dispose();

    /// <summary>All canvases are there from the start: errors can happen before the views are ready.</summary>
    public override void InitializeManager()
    {
        base.InitializeManager();
        SetupPopupBackground();
        Model.PopupRoot = CreatePopupCanvas(Model.PopupRoot!, SortingLayer.Popups);
        Model.TopBannerRoot = CreateTopBannerCanvas(Model.TopBannerRoot!, SortingLayer.TopBanner);
        Model.ErrorPopupRoot = CreatePopupCanvas(Model.ErrorPopupRoot!, SortingLayer.ErrorMessages);
    }

    public void SetBottomBarInteractable(bool interactable) => Model.BottomBarInteractable = interactable;

    public void SetTopBarInteractable(bool interactable) => Model.TopBarInteractable = interactable;

    /// <summary>Shows the banners that were queued.</summary>
    public NavigationPromise? DoShowAllTopBanners() => ShowAllTopBanners();

    /// <summary>Takes the banner away. One that nobody can have read yet comes again as soon as banners are welcome.</summary>
    public void PutOffTopBanner()
    {
        if (Model.CurrentTopBanner is { GameObject.Active: true } banner)
        {
            var hasBeenRead = banner.HasBeenRead;
            banner.PutOff();
            if (hasBeenRead)
            {
                CloseTopBanner(banner);
            }
            else
            {
                ShowAllTopBanners();
            }
        }
    }

    /// <summary>Closes the open popups one after the other, also those that open meanwhile. To be stepped once a frame.</summary>
    public IEnumerator CloseAllPopups()
    {
        while (Model.CurrentPopup is { } popup)
        {
            var closing = ClosePopup(popup);
            while (closing is { IsDone: false } && Model.CurrentPopup != null)
            {
                yield return closing.Progress;
            }
        }
    }

    protected override IEnumerator DoPreloadView(Type viewClass)
    {
        var manifest = AssetManager.GetAsset<AssetManifest>(ViewsManifest, AssetDatabase.BundleName);
        while (!manifest.IsDone)
        {
            yield return manifest.Progress.ToStepRange(0, 2);
        }

        // The game opens even without the manifest, with the views that it was shipped with.
        var loading = manifest.Payload is { } views && views.Contains(viewClass.Name)
            ? views.Load<NavigationView>(viewClass.Name)
            : AssetManager.GetAsset<NavigationView>(viewClass.Name);
        while (!loading.IsDone)
        {
            yield return loading.Progress.ToStepRange(1, 2);
        }

        if (loading.Payload is { } template && viewClass.IsInstanceOfType(template))
        {
            Model.PreloadedViews.TryAdd(viewClass, template);
            yield return template;
        }
    }

    /// <summary>Loads a screen and has its drawings made, which needs other cores for a while, and would hold up one that is sliding in. It opens much faster then.</summary>
    public IEnumerator PrepareView(Type viewClass)
    {
        while (Model.ScreenFade is { Glides: true })
        {
            yield return null;
        }

        for (var load = PreloadView(viewClass); load is { IsDone: false };)
        {
            yield return null;
        }

        if (Model.PreloadedViews.TryGetValue(viewClass, out var template))
        {
            Sprites.Prepare(template.GameObject);
        }
    }

    /// <summary>The canvas manager takes care of its size. Gives the node below which the popups go.</summary>
    public static RectTransform CreatePopupCanvas(RectTransform popupRoot, SortingLayer sortingLayer)
    {
        var canvas = popupRoot.GameObject.AddComponent<Canvas>();
        (canvas.SortingLayer, canvas.SortingOrder) = (sortingLayer, SortingOrder);
        var offsetRoot = new GameObject(OffsetRoot, popupRoot) { Layer = popupRoot.GameObject.Layer };
        offsetRoot.Transform.Stretch();
        popupRoot.GameObject.AddComponent<ManagedCanvas>().IPhoneXRoot = offsetRoot.Transform;
        return offsetRoot.Transform;
    }

    public static RectTransform CreateTopBannerCanvas(RectTransform topBannerRoot, SortingLayer sortingLayer) =>
        CreatePopupCanvas(topBannerRoot, sortingLayer);

    /// <summary>Bars and the tutorial's hints, which leave the focus where it is, have motions of their own.</summary>
    protected override void OnWillChangeScreen(NavigationView view, bool isComing)
    {
        if (view.TakesFocus)
        {
            // Where one screen makes room for another that doesn't glide, such as the night of a draw, that one would be pushed in with it.
            if (isComing && view.FullyOccludes && !view.ChangesPicture)
            {
                Model.ScreenFade?.Arrive();
            }

            var glides = view.ChangesPicture && Model.LoadingView is not { GameObject.Active: true };
            Model.ScreenFade?.Begin(glides ? FindWayTo(isComing ? view.GetType() : typeof(HomeView)) : default);
        }
    }

    /// <summary>The village and the list of dragons are where the player comes back to, unless he has tapped their tabs.</summary>
    private Vector2 FindWayTo(Type viewClass) => FrameTime.GameTime - _aside.Since < TabSeconds ? _aside.Way
        : viewClass == typeof(HomeView) || viewClass == typeof(BookOfDragonsView) ? ComesBack
        : GoesOn;

    /// <summary>Lets the screen that comes glide in from the side on which its tab lies.</summary>
    public void GlideAside(bool toRight)
    {
        _aside = (new Vector2(toRight ? StageSpace.Size.X : -StageSpace.Size.X, 0), FrameTime.GameTime);
        Model.ScreenFade?.Turn(_aside.Way);
    }

    /// <summary>Banners wait until the popup has gone.</summary>
    protected override void OnWillShowPopup(bool showBlur)
    {
        _navigationEventBus.EnableTopBannerNotifications.HoldBy(Model.CurrentPopup!);
        SetPopupBlur(showBlur);
    }

    protected override void OnWillClosePopup(bool showBlur) => SetPopupBlur(showBlur);

    private void SetPopupBlur(bool isShown)
    {
        if (isShown)
        {
            Model.PopupBlur?.Show(this);
        }
        else
        {
            Model.PopupBlur?.Hide(this);
        }
    }

    /// <summary>Made before the popup root becomes a canvas, so that it covers all of the canvas and lies below the popups.</summary>
    private void SetupPopupBackground()
    {
        var blur = new GameObject("GaussianBlur", Model.PopupRoot);
        blur.Transform.Stretch();
        Model.PopupBlur = blur.AddComponent<BlurView>();
        blur.GetOrAddComponent<Backdrop>().Color = NightTint;
        blur.Active = false;

        // Over the blur, which would keep what it sees of a fade.
        var fade = new GameObject("ScreenFade", Model.PopupRoot) { Active = false };
        fade.Transform.Stretch();
        Model.ScreenFade = fade.AddComponent<ScreenFade>();
        Model.ScreenFade.SteadyFrom = BarsOrder;
    }

    public void ShowLoadingScreen(bool show)
    {
        if (Model.LoadingView is { } loading && loading.GameObject.Active != show)
        {
            Model.ScreenFade?.Arrive();
            Model.ScreenFade?.Begin();
            loading.GameObject.Active = show;
        }
    }

    /// <summary>
    /// Goes to a screen of the menus from anywhere, with the bars and the scenes that belong to it. Each screen on the way may ask the
    /// player first, and when he declines he stays and the promise fails.
    /// </summary>
    /// <param name="removeLoadScreen">Whether the loading screen that covers the way out of a battle goes when the screen is there.</param>
    /// <param name="coversWay">Whether the loading screen covers any way that takes a while, from when the player has agreed to leave. The caller takes it away.</param>
    public AggregatePromise LoadMenuViewsWith<T>(bool removeLoadScreen, bool coversWay = false) where T : NavigationView
    {
        AggregatePromise? journey = null;
        var arrival = new Promise<object?, string>();
        ScreenGate.AskToLeave(Model.ViewStack.TakeWhile(static view => view is not (T or MenuScenesView or ZazAvadadTopBar or ZazAvadadBottomBar)))
            .Then(() =>
            {
                journey = Leave<T>(removeLoadScreen);
                if (coversWay && !journey.IsDone)
                {
                    ShowLoadingScreen(true);
                }

                journey.AddFulfilled(arrival.Fulfill).AddFailed(arrival.Fail);
            })
            .Otherwise(() =>
            {
                // Whoever has sent him may have covered the way already.
                ShowLoadingScreen(false);
                arrival.Fail("The player stays where he is");
            });
        return journey ?? new AggregatePromise([arrival], canFail: false);
    }

    private AggregatePromise Leave<T>(bool removeLoadScreen) where T : NavigationView
    {
        var (comesFromBattle, isOpen) = (Model.IsViewLoaded<BattleView>(), Model.IsViewLoaded<T>());
        var promise = GoToMenu<T>();
        if (!isOpen)
        {
            // The screen that had to go first looked like a way back.
            Model.ScreenFade?.Turn(FindWayTo(typeof(T)));
        }

        if (removeLoadScreen && comesFromBattle)
        {
            promise.AddFulfilled(_ => ShowLoadingScreen(false));
        }

        // Behind a loading screen that stays, nobody could do anything.
        promise.AddFailed(_ => ShowLoadingScreen(false));

        // Needed soon after any menu, and unasked.
        PreloadView<DialogueView>();
        PreloadView<RewardSequenceView>();
        return promise;
    }

    /// <summary>Goes to the screen of a feature, or tells the player at which level the quests open.</summary>
    public void TryGoToFeature<T>() where T : NavigationView
    {
        if (typeof(T) != typeof(TieredQuestView) || ApplicationFacade.GetModel<PlayerModel>().IsFeatureUnlocked(Feature.Quests))
        {
            LoadMenuViewsWith<T>(removeLoadScreen: true);
            return;
        }

        BuildingLockedPopupHandler.Show(Feature.Quests, PlayerModel.GetUnlockLevelForFeature(Feature.Quests));
    }

    /// <summary>Goes to the battle. Whoever started it takes the loading screen away.</summary>
    public AggregatePromise LoadBattleViews()
    {
        ShowLoadingScreen(true);
        Startup.KeepNotes();
        return Model.IsViewLoaded<MenuScenesView>()
            ? Together(RemoveView<MenuScenesView>(), AddView<BattleView>())
            : Together(AddView<ZazAvadadTopBar>(), AddView<ZazAvadadBottomBar>(), AddView<BattleView>());
    }

    private AggregatePromise GoToMenu<T>() where T : NavigationView
    {
        if (Model.IsViewLoaded<BattleView>())
        {
            ShowLoadingScreen(true);
            Startup.KeepNotes();
            return Together(RemoveView<BattleView>(), AddView<MenuScenesView>(), AddView<T>());
        }

        return Model.IsViewLoaded<MenuScenesView>()
            ? GoToViewFrom<MenuScenesView, T>()
            : Together(ClearContext(), AddView<ZazAvadadTopBar>(), AddView<ZazAvadadBottomBar>(), AddView<MenuScenesView>(), AddView<HomeView>());
    }

    private static AggregatePromise Together(params PromiseBase?[] members) => new([.. members], canFail: false);

    protected override IEnumerator DoInitializeViews()
    {
        yield return LoadLoadingScreen();
        yield return LoadTooltipView();

        yield return AssetDatabase.LateBindPopupElementManifest();
        if (AssetDatabase.PopupElementManifest is not { } popupBlocks || AssetDatabase.InterstitialPopupElementManifest is not { } interstitialBlocks
            || AssetDatabase.DragonCardElementManifest is not { } cardBlocks)
        {
            yield return "The blocks of the popups could not be loaded; the warning before this says why.";
            yield break;
        }

        var pool = new GameObject("RUNTIME-PopupElementPool");
        ApplicationFacade.RegisterResource(new PopupElementPoolRegistry([popupBlocks, interstitialBlocks, cardBlocks], pool.Transform));
        yield return InitializePopupPool<GenericPopupView>(1);
        yield return InitializePopupPool<InterstitialGenericPopupView>(1);
    }

    private IEnumerator LoadLoadingScreen()
    {
        yield return LoadPermanentView<LoadingView>(view => Model.LoadingView = view);
        Model.LoadingView!.GameObject.Active = false;
    }

    private IEnumerator LoadTooltipView() => LoadPermanentView<TooltipView>(view => Model.TooltipView = view);

    /// <summary>Makes a view that never comes on the stack.</summary>
    private IEnumerator LoadPermanentView<TView>(Action<TView> keep) where TView : NavigationView
    {
        var load = PreloadView<TView>()!;
        while (!load.IsDone)
        {
            yield return load.Progress;
        }

        if (load.Payload is not TView template)
        {
            yield return $"The view <{typeof(TView).Name}> could not be loaded";
            yield break;
        }

        var view = template.Instantiate(Model.ContextRoot, active: true);
        keep(view);
        yield return view.OnResolveView();
    }
}
