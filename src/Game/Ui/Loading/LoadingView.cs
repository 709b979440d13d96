/*
 * Runs the loading screen from two events: one hands it a promise to follow, the other a Payload
 * that says which parts are seen. Each frame copies the promise's progress into the navigation
 * model and then moves the slider from the model. The connections are made in OnResolveView and
 * last until the view is destroyed, so the screen can be set up while it is disabled.
 */
using System.Collections;
using Kelvar.Core;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Covers the change from one large area of the game to another, and follows the progress of a promise.</summary>
public sealed partial class LoadingView : NavigationView
{
    [Authored] private GameObject _loadingTextRoot;
    [Authored] private GameObject _loadingBarRoot;
    [Authored] private Slider _progressSlider;
    [Authored] private GameObject _genericRoot;
    [Authored] private GameObject _regionRoot;
    [Authored] private GameObject _contentRoot;
    [Authored] private RectTransform _regionImage;
    [Authored] private Label _regionNameText;
    [Authored] private Label _chapterCountText;
    [Authored] private Label _chapterNameText;

    private readonly BusConnections _connections = new();
    private PromiseBase? _currentPromiseMonitored;
    private GameObject? _shownImage;

    public enum LoadingBarType
    {
        None = 0,
        Text = 1,
        Progress = 2,
    }

    public enum LoadingScreenType
    {
        Generic = 0,
        Region = 1,
    }

    public enum ContentType
    {
        None = 0,
        Region = 1,
    }

    private static KelvarNavigationModel Model => ApplicationFacade.GetModel<KelvarNavigationModel>();

    public override IEnumerator OnResolveView()
    {
        _connections.Connect(ApplicationFacade.GetEventBus<ApplicationEventBus>().LoadingMonitorPromise, OnMonitorPromise);
        _connections.Connect(ApplicationFacade.GetEventBus<NavigationEventBus>().SetLoadingScreenType, OnSetLoadingScreenType);
        yield break;
    }

    /// <summary>Only its own picture is worth a pause: what appears behind it can take its time.</summary>
    protected override void OnFrame()
    {
        // Drawing waits as long as this screen's own sprites aren't ready, and stops waiting once
        // they are.
        Stage.Current.WaitsForDrawings = !Sprites.AreReady(GameObject);
        if (_currentPromiseMonitored is { } promise)
        {
            // Copied before the promise is let go, so the last value of a finished promise still
            // reaches the model.
            Model.LoadingProgress = promise.Progress;
            _currentPromiseMonitored = promise.IsDone ? null : promise;
        }

        // Read from the model and not from the promise, so the bar keeps its last value when no
        // promise is followed, and shows what other code writes there.
        _progressSlider.Value = Model.LoadingProgress;
    }

    protected override void OnDisabled()
    {
        _currentPromiseMonitored = null;
        // OnFrame no longer runs once the view is disabled, so the waiting it may have switched
        // off has to be restored here.
        Stage.Current.WaitsForDrawings = true;
    }

    protected override void OnDestroyed() => _connections.Dispose();

    /// <summary>
    /// A new promise replaces the one followed so far; progress isn't added up across them.
    /// </summary>
    private void OnMonitorPromise(PromiseBase promise) => _currentPromiseMonitored = promise;

    private void OnSetLoadingScreenType(Payload payload)
    {
        _genericRoot.Active = payload.ScreenType == LoadingScreenType.Generic;
        _regionRoot.Active = payload.ScreenType == LoadingScreenType.Region;
        // A generic screen leaves the region's texts and picture untouched, as their root is
        // hidden.
        if (_regionRoot.Active)
        {
            _regionNameText.Text = payload.RegionName;
            _chapterCountText.Text = payload.ChapterCount;
            _chapterNameText.Text = payload.ChapterName;
            ShowRegionImage(ApplicationFacade.GetModel<ApplicationModel>().RegionLoadingImage);
        }

        _contentRoot.Active = payload.ContentType == ContentType.Region;
        // At most one of the two is active: Progress shows the bar, Text the text, and None hides
        // both.
        _loadingBarRoot.Active = payload.LoadingBarType == LoadingBarType.Progress;
        _loadingTextRoot.Active = payload.LoadingBarType == LoadingBarType.Text;
    }

    /// <summary>Without one the open sky is seen.</summary>
    private void ShowRegionImage(GameObject? image)
    {
        // Compares the source object and not its copy, so asking for the same picture twice keeps
        // the copy that is there. A null image after a picture removes the old copy and is
        // remembered, but creates nothing.
        if (image != _shownImage)
        {
            _regionImage.DestroyChildren();
            (_shownImage = image)?.Instantiate(_regionImage);
        }
    }

    /// <summary>What the loading screen shows.</summary>
    public sealed record Payload(
        LoadingBarType LoadingBarType,
        LoadingScreenType ScreenType = LoadingScreenType.Generic,
        ContentType ContentType = ContentType.None,
        string RegionName = "",
        string ChapterCount = "",
        string ChapterName = "");
}
