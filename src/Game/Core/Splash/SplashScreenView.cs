/*
 * Draws the boot's progress on a bar, fills in version and account texts as events bring them, and
 * takes itself away when the game can be seen. OnCreated connects the handlers and, if a boot
 * chain exists, builds the watch over it. From then on OnFrame moves the bar and passes what the
 * watch finds to the wait panel. When a first screen reports that it has loaded, ViewLoaded starts
 * the routine that waits for that screen's pictures and destroys the whole root object, upon which
 * OnDestroyed releases the connections.
 */
using System.Collections;
using Kelvar.Core;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.Localization;
using Social;
using Social.GamerId;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Covers the stage from the start until the first screen has loaded, and shows how far the boot is.</summary>
public sealed partial class SplashScreenView : Component
{
    /// <summary>
    /// From this progress on the bar jumps to full instead of creeping over the last steps.
    /// </summary>
    private const float ThresholdToSetMaxProgress = 0.97f;
    private const float MaxProgress = 1f;
    /// <summary>
    /// Added per frame, not per second: from empty, the bar needs about fifty frames to fill by
    /// steps alone, however fast the boot is.
    /// </summary>
    private const float Increment = 0.02f;

    /// <summary>Seconds that the first screen has for its first frames.</summary>
    private const float TimeToLeave = 0.1f;

    /// <summary>Seconds that its drawings may take.</summary>
    private const float LongestCover = 1;

    /// <summary>
    /// Compared with the name of the loaded view's type. A view missing here leaves the splash
    /// screen up.
    /// </summary>
    private static readonly string[] FirstScreens = [nameof(HomeView), nameof(BattleView)];

    [Authored] private Slider _progressBar;
    [Authored] private Label _loadingText;
    [Authored] private GameObject _loadingDots;
    [Authored] private Label _gameVersionText;
    [Authored] private Label _userIdText;
    [Authored] private Label _serverExtensionText;
    [Authored] private Label _devRevisionText;
    [Authored] private Label _serverUrlText;
    [Authored] private Label _environmentText;
    [Authored] private BootWaitPanel _waitPanel;

    private readonly BusConnections _connections = new();
    private BootWatch? _bootWatch;

    /// <summary>
    /// Static, so that other code can ask without holding the view; it is true from OnCreated to
    /// OnDestroyed.
    /// </summary>
    public static bool IsShown { get; private set; }

    private static ApplicationModel Model => ApplicationFacade.GetModel<ApplicationModel>();

    /// <summary>Developers are told which build it is and what it talks to.</summary>
    private static bool IsDevelopment => ApplicationFacade.GetService<IBuildInformation>()!.IsDevelopment;

    protected override void OnCreated()
    {
        IsShown = true;
        // The root is kept, not just this object, because scenes change during the boot and the
        // picture has to outlast them. DestroySplashScreen must therefore remove the same root
        // itself.
        Transform.Root.GameObject.SurviveSceneLoads();
        var application = ApplicationFacade.GetEventBus<ApplicationEventBus>();
        _connections.Connect(application.LocalizationLoaded, OnLocalizationLoaded);
        _connections.Connect(application.ServerExtensionReceived, UpdateServerExtension);
        _connections.Connect(ApplicationFacade.GetEventBus<LoginEventBus>().LoginSuccess, OnLoginSuccess);
        _connections.Connect(ApplicationFacade.GetEventBus<NavigationEventBus>().ViewLoaded, ViewLoaded);
        _connections.Connect(SocialManager.Instance.GetEventBus<GamerIdEventBus>().RetrieveCompleted, OnRetrieveGamerIdCompleted);
        _devRevisionText.Text = GetRevision();
        _progressBar.Value = 0f;
        if (Model.BootChain is { } bootChain)
        {
            _bootWatch = new BootWatch(bootChain);
        }
    }

    protected override void OnFrame()
    {
        // Without a chain there is nothing to wait for, so the bar counts as complete.
        var progress = Model.BootChain?.Progress ?? MaxProgress;
        // The bar climbs by at most one increment and never passes the real progress. At 0.40 with
        // a progress of 0.90 it goes to 0.42; with a progress of 0.41 it stops at 0.41.
        _progressBar.Value = progress >= ThresholdToSetMaxProgress
            ? MaxProgress
            : Math.Min(_progressBar.Value + Increment, progress);
        // The watch has to be updated before the panel reads its result, and once a frame, since
        // it adds up frame times. Without a watch the panel gets null and stays hidden.
        _bootWatch?.Update();
        _waitPanel.Show(_bootWatch?.WaitingFor);
    }

    protected override void OnDestroyed()
    {
        IsShown = false;
        _connections.Dispose();
    }

    /// <summary>
    /// Gives an empty text outside development, which leaves the label blank for players.
    /// </summary>
    private static string GetRevision()
    {
        var revision = ApplicationFacade.GetService<IBuildInformation>()!.DevelopmentVersion;
        revision = string.IsNullOrEmpty(revision) ? "local build" : revision;
        return IsDevelopment ? $"Dev revision : {revision}" : "";
    }

    private static string Localize(string key, string value) => Numbers.Fill(LocalizationManager.GetLocalizedValue(key), value);

    private void OnLocalizationLoaded(string localization)
    {
        // The event also comes for other localizations, whose arrival doesn't mean that the keys
        // used below can be looked up.
        if (localization != LocalizationLoader.MainLocalization)
        {
            return;
        }

        _loadingText.Text = LocalizationManager.GetLocalizedValue("global_loading");
        _loadingDots.Active = true;
        _gameVersionText.Text = Localize("global_version_number", ApplicationFacade.GetService<IBuildInformation>()!.GameVersion);
    }

    private void UpdateServerExtension() =>
        _serverExtensionText.Text = Localize("global_server_number", Model.ServerExtensionVersion);

    private void OnLoginSuccess()
    {
        _userIdText.Text = Localize("global_csc_label", ApplicationFacade.GetService<ISessionInformation>()?.CustomerId ?? "");
        if (IsDevelopment)
        {
            _serverUrlText.Text = $"Build Url : {ApplicationFacade.GetService<INetworkInformation>()!.BuildKey}";
            _environmentText.Text = $"Environment : <color={SystemUtil.GetEnvironmentColor()}>{SystemUtil.GetEnvironmentString()}</color>";
        }
    }

    private void OnRetrieveGamerIdCompleted()
    {
        if (IsDevelopment)
        {
            var info = SocialManager.Instance.GetModel<GamerIdModel>().GamerInfo;
            // Builds the line anew from GetRevision instead of appending to the label, so a
            // repeated event doesn't add a second id. While the id is empty, the state is shown in
            // its place.
            _devRevisionText.Text = $"{GetRevision()}    Gamer id : {(info.GamerId.Length > 0 ? info.GamerId : info.State)}";
        }
    }

    private void ViewLoaded(Type view)
    {
        if (FirstScreens.Contains(view.Name))
        {
            StartRoutine(DestroySplashScreen());
        }
    }

    /// <summary>
    /// Runs over several frames. The order matters: the first screen gets its first frames, its
    /// loading screen goes, its pictures are prepared, and only then is the cover removed.
    /// </summary>
    private IEnumerator DestroySplashScreen()
    {
        yield return new WaitForSeconds(TimeToLeave);
        var screen = ApplicationFacade.GetModel<KelvarNavigationModel>();

        // One loading screen after another would look like two waits.
        while (screen.LoadingView is { GameObject.Active: true })
        {
            yield return null;
        }

        // Nothing is drawn behind this picture, so what comes would lack its own for a while on a busy machine.
        var views = screen.ViewStack.Select(static view => view.GameObject).ToList();
        // The list is a snapshot of the view stack, so a view pushed during the wait below isn't
        // waited for.
        views.ForEach(Sprites.Prepare);
        // Ends as soon as no sprites are being made or all listed views are ready, and at the
        // latest when the time is used up: frames of 0.25 seconds allow four passes.
        for (var left = LongestCover; left > 0 && Sprites.AreBeingMade && !views.TrueForAll(Sprites.AreReady); left -= FrameTime.DeltaTime)
        {
            yield return null;
        }

        // Begun before the root is destroyed, so that the fade is already under way when the cover
        // disappears.
        screen.ScreenFade?.Begin();
        Transform.Root.GameObject.Destroy();

        // A popup that opened during the boot has the splash screen in its backdrop.
        screen.PopupBlur?.Refresh();
    }
}
