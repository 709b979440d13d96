/*
 * Lets the network settings be changed while the program runs. Each method assigns one property
 * and leaves announcing the change to that property's setter. No method checks its value or
 * adjusts a related setting, so callers that want several settings to agree must update each of
 * them.
 */
namespace OmbrelNet.Framework.Implementation;

public sealed partial class NetworkBehaviorInformation : INetworkBehaviorInformationUpdater
{
    /// <summary>
    /// SfcWaitForTokenTimeout may have started as a copy of this value and does not follow it.
    /// </summary>
    public void UpdateSfcTimeout(TimeSpan? value) => SfcTimeout = value;

    public void UpdateSfcKeepAliveFrequency(TimeSpan? value) => SfcKeepAliveFrequency = value;

    public void UpdateSfcKeepAliveTimeout(TimeSpan? value) => SfcKeepAliveTimeout = value;

    public void UpdateSfcWaitForTokenTimeout(TimeSpan? value) => SfcWaitForTokenTimeout = value;

    public void UpdateSfcRateLimitOffset(TimeSpan? value) => SfcRateLimitOffset = value;

    /// <summary>
    /// Raising the count from 0 does not switch SfcErrorHandling to recovery.
    /// </summary>
    public void UpdateSfcNbRetries(int value) => SfcNbRetries = value;

    public void UpdateSfcConnectionBehavior(SfcConnectionBehavior value) => SfcConnection = value;

    public void UpdateSfcDisconnectionBehavior(SfcDisconnectionBehavior value) => SfcDisconnection = value;

    public void UpdateSfcErrorHandlingBehavior(SfcErrorHandlingBehavior value) => SfcErrorHandling = value;

    public void UpdateSfcOfflineQueueingBehavior(SfcOfflineQueueingBehavior value) => SfcOfflineQueueing = value;

    public void UpdateHttpTimeout(TimeSpan? value) => HttpTimeout = value;

    public void UpdateHttpTimeToLive(TimeSpan? value) => HttpTimeToLive = value;

    /// <summary>
    /// Null becomes 3, whatever the configuration said.
    /// </summary>
    public void UpdateHttpNbPingRetries(int? value) => HttpNbPingRetries = value ?? DefaultNumberOfHttpPingRetries;

    public void UpdateWsConnectTimeout(TimeSpan? value) => WsConnectTimeout = value;

    public void UpdateWsHandshakeTimeout(TimeSpan? value) => WsHandshakeTimeout = value;

    public void UpdateWsKeepAliveTimeout(TimeSpan? value) => WsKeepAliveTimeout = value;

    public void UpdateWsCloseTimeout(TimeSpan? value) => WsCloseTimeout = value;

    /// <summary>
    /// Null is stored as it is and does not restore the default of 10 seconds.
    /// </summary>
    public void UpdateWsReconnectDelay(TimeSpan? value) => WsReconnectDelay = value;
}
