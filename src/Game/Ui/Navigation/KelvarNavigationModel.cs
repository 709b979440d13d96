using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar.Navigation;

/// <summary>The game's own part of what is on screen.</summary>
public sealed class KelvarNavigationModel : NavigationModel, IModel
{
    /// <summary>Inactive unless something is loading.</summary>
    public LoadingView? LoadingView { get; set; }

    /// <summary>The village, while the menus are open.</summary>
    public HomeSceneHandle? HomeScene { get; set; }

    /// <summary>The chapter of the map that was shown last, while the menus are open.</summary>
    public ExplorationSceneHandle? ExplorationScene { get; set; }

    public ScenePromise<ExplorationSceneHandle>? ExplorationSceneLoading { get; set; }

    /// <summary>Where dragons are cared for, while the menus are open.</summary>
    public NurturingSceneHandle? NurturingScene { get; set; }

    /// <summary>Always active; its tooltips are not.</summary>
    public TooltipView? TooltipView { get; set; }

    /// <summary>From 0 to 1, as the loading screen shows it.</summary>
    public float LoadingProgress { get; set; }

    /// <summary>The blurred still behind popups.</summary>
    public BlurView? PopupBlur { get; set; }

    /// <summary>Lets screens fade into each other.</summary>
    public ScreenFade? ScreenFade { get; set; }

    /// <summary>The question whether bundles may be downloaded, while it is open.</summary>
    public DownloadBundlePopupHandler? DownloadBundleView { get; set; }

    /// <summary>The page, the support desk or the video that lies over the game.</summary>
    public OutsideScreen? OutsideScreen { get; set; }

    public WebviewPopupHandler? WebViewView => OutsideScreen as WebviewPopupHandler;

    public bool BottomBarInteractable { get; set; } = true;

    public bool TopBarInteractable { get; set; } = true;

    /// <summary>What the player looks at: the topmost popup, or else the screen. Lessons and bars count as part of that.</summary>
    public object? Foreground => CorePopup.Topmost ?? (object?)CurrentPopup?.CurrentHandler ?? FindScreen();

    /// <summary>The player has something to read above the screen, which waits for him where time matters.</summary>
    public bool IsPlayerReading => CurrentPopup != null || IsToolTipDisplayed();

    public static bool IsPopupDisplayed() => ApplicationFacade.GetModel<KelvarNavigationModel>().CurrentPopup != null;

    public bool IsToolTipDisplayed() => TooltipView?.IsVisible() == true;

    private NavigationView? FindScreen()
    {
        foreach (var view in ViewStack)
        {
            if (view.TakesFocus)
            {
                return view;
            }
        }

        return null;
    }

    protected override void DoClear()
    {
        LoadingProgress = 0;
        (PopupBlur, ScreenFade) = (null, null);
        DownloadBundleView = null;
        OutsideScreen = null;
        HomeScene = null;
        (ExplorationScene, ExplorationSceneLoading) = (null, null);
        NurturingScene = null;
        LoadingView = null;
        TooltipView = null;
    }
}
