/*
 * Splits the network settings into a side that clients read and observe through PropertyChanged,
 * and a side that changes them one at a time. NetworkBehaviorInformation implements both.
 * Durations may be null, while counts and behaviours always have a value.
 */
using System.ComponentModel;

namespace OmbrelNet.Framework;

/// <summary>Time-outs, retries and reactions of the network clients. No duration means that the client decides.</summary>
public interface INetworkBehaviorInformation : INotifyPropertyChanged
{
    TimeSpan? SfcTimeout { get; }

    TimeSpan? SfcKeepAliveFrequency { get; }

    TimeSpan? SfcKeepAliveTimeout { get; }

    TimeSpan? SfcWaitForTokenTimeout { get; }

    TimeSpan? SfcRateLimitOffset { get; }

    /// <summary>
    /// Zero where the configuration gives no whole number. A count of one or more also affects the
    /// start value of SfcErrorHandling.
    /// </summary>
    int SfcNbRetries { get; }

    SfcConnectionBehavior SfcConnection { get; }

    SfcDisconnectionBehavior SfcDisconnection { get; }

    SfcErrorHandlingBehavior SfcErrorHandling { get; }

    SfcOfflineQueueingBehavior SfcOfflineQueueing { get; }

    TimeSpan? HttpTimeout { get; }

    TimeSpan? HttpTimeToLive { get; }

    /// <summary>
    /// Starts at 3 where the configuration has no entry.
    /// </summary>
    int HttpNbPingRetries { get; }

    TimeSpan? WsConnectTimeout { get; }

    TimeSpan? WsHandshakeTimeout { get; }

    TimeSpan? WsKeepAliveTimeout { get; }

    TimeSpan? WsCloseTimeout { get; }

    TimeSpan? WsReconnectDelay { get; }
}

/// <summary>Changes a setting while the program runs, and announces it.</summary>
public interface INetworkBehaviorInformationUpdater
{
    /// <summary>
    /// Null clears the duration and does not bring the configured one back.
    /// </summary>
    void UpdateSfcTimeout(TimeSpan? value);

    void UpdateSfcKeepAliveFrequency(TimeSpan? value);

    void UpdateSfcKeepAliveTimeout(TimeSpan? value);

    void UpdateSfcWaitForTokenTimeout(TimeSpan? value);

    void UpdateSfcRateLimitOffset(TimeSpan? value);

    /// <summary>
    /// SfcErrorHandling keeps its value, as it is derived from the count only at construction.
    /// </summary>
    void UpdateSfcNbRetries(int value);

    void UpdateSfcConnectionBehavior(SfcConnectionBehavior value);

    void UpdateSfcDisconnectionBehavior(SfcDisconnectionBehavior value);

    void UpdateSfcErrorHandlingBehavior(SfcErrorHandlingBehavior value);

    void UpdateSfcOfflineQueueingBehavior(SfcOfflineQueueingBehavior value);

    void UpdateHttpTimeout(TimeSpan? value);

    void UpdateHttpTimeToLive(TimeSpan? value);

    /// <summary>
    /// Null sets the default count here, since the property itself cannot be null.
    /// </summary>
    void UpdateHttpNbPingRetries(int? value);

    void UpdateWsConnectTimeout(TimeSpan? value);

    void UpdateWsHandshakeTimeout(TimeSpan? value);

    void UpdateWsKeepAliveTimeout(TimeSpan? value);

    void UpdateWsCloseTimeout(TimeSpan? value);

    void UpdateWsReconnectDelay(TimeSpan? value);
}
