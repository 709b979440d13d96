/*
 * Links application events to the actions behind them: the binding event starts the boot, a rating
 * request may open a popup, and a lost server connection is passed on to the event bus. The
 * constructor makes these links, so the controller has to exist before BindingDone is invoked.
 * Dispose releases the rating and server links.
 */
using Kelvar.Core;
using Kelvar.Core.Chains;
using Kelvar.Data.OnlineOptions;
using Kelvar.Navigation;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Starts the boot chain when everything is bound, and tells the game when its session has ended.</summary>
public sealed class ApplicationController : IController
{
    private readonly BusConnections _connections = new();
    private readonly ApplicationEventBus _applicationEventBus = ApplicationFacade.GetEventBus<ApplicationEventBus>();
    private readonly IGameServer? _gameServer = ApplicationFacade.GetService<IGameServer>();

    public ApplicationController()
    {
        _applicationEventBus.BindingDone.ConnectOnce(ExecuteStartupSequence);
        _connections.Connect(_applicationEventBus.TryRateGame, TryRateGame);
        if (_gameServer != null)
        {
            _gameServer.Disconnected += OnDisconnected;
        }
    }

    public void Update()
    {
    }

    public void Dispose()
    {
        _connections.Dispose();
        if (_gameServer != null)
        {
            _gameServer.Disconnected -= OnDisconnected;
        }
    }

    /// <summary>Asks for a rating if the player has just had a reason to be pleased, and has not been asked too lately or too often.</summary>
    private static void TryRateGame(Action? onClose)
    {
        // The flag is read and cleared in one go, so a request uses up the occasion even if the
        // rules then refuse the popup. The callback is invoked on either path, because the caller
        // may be waiting to go on.
        var model = ApplicationFacade.GetModel<ApplicationModel>();
        (var isPleased, model.NeedsToRateApp) = (model.NeedsToRateApp, false);
        if (isPleased && MayAskForRating(ApplicationFacade.GetModel<AccountModel>()))
        {
            ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<RateAppPopupHandler>(out var popup);
            popup.Question.Finally(() => onClose?.Invoke());
        }
        else
        {
            onClose?.Invoke();
        }
    }

    /// <summary>
    /// Without a loaded configuration the answer is no. The yearly limit counts earlier prompts:
    /// with a maximum of 3, two prompts allow a third, and three refuse a fourth.
    /// </summary>
    private static bool MayAskForRating(AccountModel account) => OrvaneConfig.LoadedConfig?.RateConfig is { } rules
        && !account.RatedGame
        && account.GetAccountAgeInDays() >= rules.MinRateAccountAge
        && !account.GetRatePromptedInLastDays(rules.RateDaysDelay)
        && account.GetRatePromptCountInLastYear() < rules.MaxRatePerYear;

    /// <summary>
    /// The model's wait instructions and flags are hooked up before the chain is handed to the
    /// updater, so that steps find them in place and no milestone passes unnoticed.
    /// </summary>
    private void ExecuteStartupSequence()
    {
        var model = ApplicationFacade.GetModel<ApplicationModel>();
        model.LoginWaitInstruction = _applicationEventBus.LoginCompleted.GetYieldInstruction();
        model.ModelsReadyInstruction = _applicationEventBus.ModelsReady.GetYieldInstruction();
        _applicationEventBus.ModelsReady.ConnectOnce(() => model.ModelsBound = true);
        _applicationEventBus.DatabasesReady.ConnectOnce(() => model.DatabasesLoaded = true);
        ApplicationFacade.GetEventBus<NavigationEventBus>().Back.Connect(ApplicationFacade.GetManager<KelvarNavigationManager>().BackOut);

        // Two chains come back: the master is the one that is run, while the monitored one goes
        // into the model, where the splash screen reads its progress.
        var master = BootChain.Build(out var monitored);
        model.BootChain = monitored;
        ApplicationFacade.GetManager<ChainUpdater>().Add(master);
    }

    private void OnDisconnected(object sender, DisconnectionException? exception) =>
        _applicationEventBus.OnDisconnect.Invoke(sender, exception);
}
