/*
 * Holds the events through which the parts of the application signal each other without direct
 * references. ApplicationController listens for the end of binding, turns the login and model
 * milestones into state on ApplicationModel, and forwards disconnections here.
 */
using Kelvar.Core;
using OmbrelNet.Framework;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The milestones of the start and the concerns of the whole application.</summary>
public sealed class ApplicationEventBus : EventBus
{
    public readonly BusEvent BindingDone = new();
    public readonly BusEvent InitOnlineOptions = new();
    public readonly BusEvent InitOnlineOptionsComplete = new();
    public readonly BusEvent InitSession = new();
    public readonly BusEvent ServerExtensionReceived = new();
    /// <summary>
    /// Throttled, unlike its neighbours, so listeners shouldn't count on one call per invocation.
    /// </summary>
    public readonly ThrottledBusEvent PlayerGameUpdated = new(0.01f);
    public readonly BusEvent GameDatabaseLoaded = new();
    public readonly BusEvent InitializeGlobalPools = new();
    public readonly BusEvent GlobalPoolsInitialized = new();
    public readonly BusEvent<PromiseBase> LoadingMonitorPromise = new();
    public readonly BusEvent AppInitDone = new();
    public readonly BusEvent NavigationReady = new();
    public readonly BusEvent LoginCompleted = new();
    public readonly BusEvent ModelsReady = new();
    public readonly BusEvent DatabasesReady = new();
    /// <summary>
    /// Payload: the localization that was loaded; the splash screen reacts to the main one only.
    /// </summary>
    public readonly BusEvent<string> LocalizationLoaded = new();
    public readonly BusEvent GetLiveOpsLocalization = new();
    public readonly BusEvent LiveOpsLocalizationLoaded = new();
    public readonly BusEvent OpenSupport = new();
    public readonly BusEvent OpenSupportDeleteAccount = new();
    public readonly BusEvent OpenFaq = new();
    public readonly BusEvent OpenQuitPopup = new();
    public readonly BusEvent CloseQuitPopup = new();
    /// <summary>
    /// Payload: the sender and the exception, which may be null.
    /// </summary>
    public readonly BusEvent<object, DisconnectionException?> OnDisconnect = new();
    /// <summary>
    /// Payload: what to do once the popup is closed, or at once if none is shown.
    /// </summary>
    public readonly BusEvent<Action?> TryRateGame = new();
}
