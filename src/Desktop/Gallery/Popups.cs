/*
 * Starts the navigation and the services around it when the component is created, and takes them
 * down when it is destroyed. Pages add it before anything that opens a popup, and read Navigation
 * only after that, as the field is null until OnCreated has run.
 */
using Kelvar.Engine;
using Kelvar.Navigation;
using Kelvar.Tweens;
using OmbrelNet.Framework.Implementation;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar.Desktop.Gallery;

/// <summary>The navigation of the game for the time in which a page is seen, so that popups can be opened for real.</summary>
internal sealed class Popups : Component
{
    private KelvarNavigationManager? _navigation;

    public KelvarNavigationManager Navigation => _navigation!;

    protected override void OnCreated()
    {
        // Loads only the text files whose names end in the suffix of the chosen language.
        foreach (var file in TextAsset.Names.Where(name => name.EndsWith(SampleText.Say("_en", "_de"), StringComparison.Ordinal)))
        {
            LocalizationManager.Load(new MemoryStream(AssetManager.GetAssetSync<TextAsset>(file)!.Bytes));
        }

        Startup.BootstrapBeforeLoad();
        RuntimeHook.OnUpdate += ApplicationFacade.Update;
        ApplicationFacade.RegisterManager<CanvasManager>();
        ApplicationFacade.RegisterManager<TweenManager>();
        _navigation = ApplicationFacade.RegisterManager<KelvarNavigationManager>();
        _navigation.InitializeManager();
        _navigation.InitializeViews();
        ApplicationFacade.RegisterModel<ApplicationModel>();
        ApplicationFacade.RegisterModel<ErrorModel>();
        ApplicationFacade.RegisterModel<FloatingNotificationModel>();
        var serverTime = new NetworkTime(FrameTime.Provider);
        // The time model is fed from the local frame clock, so no server is needed.
        serverTime.Update(FrameTime.Provider.GetUtcNow());
        ApplicationFacade.RegisterModel(new TimeModel(serverTime));
        // ShowError in PopupPages takes its popups from this pool.
        ApplicationFacade.RegisterResource(new ErrorPopupPool(Templates.Get<ErrorPopupHandler>(nameof(ErrorPopupHandler)), initialCapacity: 1));
    }

    protected override void OnDestroyed()
    {
        // The scene and the context root are reached through the navigation model, so they go
        // before the hook and the startup are taken down.
        _navigation!.Model.HomeScene?.UnloadAsync();
        _navigation.Model.ContextRoot!.GameObject.Destroy();
        RuntimeHook.Deinitialize();
        Startup.Deinitialize();
    }
}
