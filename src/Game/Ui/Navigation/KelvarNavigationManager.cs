using System.Collections;
using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Navigation;
using Zodireru.Toolbox;

namespace Kelvar.Navigation;

/// <summary>
/// The game's navigation: every feature opens its screens, popups and banners here. Views are made from the templates named like
/// their classes.
/// </summary>
public sealed partial class KelvarNavigationManager : NavigationManager<KelvarNavigationModel>, IManager
{
    private const string OffsetRoot = "OffsetRoot";
    private const string ViewsManifest = "_ViewsManifest";

    private readonly NavigationEventBus _navigationEventBus = ApplicationFacade.GetEventBus<NavigationEventBus>();

    public KelvarNavigationManager()
    {
        ApplicationFacade.RegisterModel(Model);
        _navigationEventBus.SetBottomBarInteractable.Connect(SetBottomBarInteractable);
        _navigationEventBus.SetTopBarInteractable.Connect(SetTopBarInteractable);
    }

    public void Dispose()
    {
        _navigationEventBus.SetBottomBarInteractable.Disconnect(SetBottomBarInteractable);
        _navigationEventBus.SetTopBarInteractable.Disconnect(SetTopBarInteractable);
    }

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
}
