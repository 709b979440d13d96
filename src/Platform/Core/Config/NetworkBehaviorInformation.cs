/*
 * Holds the settings of the network clients, read from the raw configuration at construction and
 * changed one by one through the Update methods. All writes, those of the constructor included, go
 * through the private setters, which pass the backing field and the property's name to Change of
 * the base class. Fallbacks between settings are worked out only in the constructor, so a later
 * update of one setting leaves those that copied it as they were.
 */
using System.Text.Json.Nodes;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

[Service(typeof(INetworkBehaviorInformation))]
[Service(typeof(INetworkBehaviorInformationUpdater))]
public sealed class NetworkBehaviorInformation : NotifyPropertyChanged, INetworkBehaviorInformation, INetworkBehaviorInformationUpdater
{
    /// <summary>
    /// Used both for a missing configuration entry and for a null given to UpdateHttpNbPingRetries.
    /// </summary>
    private const int DefaultNumberOfHttpPingRetries = 3;

    /// <summary>
    /// These three durations have a fixed default; the connect and handshake time-outs have none
    /// and stay null when not configured.
    /// </summary>
    private static readonly TimeSpan DefaultWsKeepAliveTimeout = TimeSpan.FromSeconds(30);
    private static readonly TimeSpan DefaultWsCloseTimeout = TimeSpan.FromSeconds(10);
    private static readonly TimeSpan DefaultWsReconnectDelay = TimeSpan.FromSeconds(10);

    /// <summary>Several values stand in for others that are missing.</summary>
    [Inject]
    public NetworkBehaviorInformation(IConfigurationLoader loader)
    {
        var config = loader.GetRequiredConfiguration();
        // Stands in for two settings, one of which passes it on: with "Timeout" at 5000 and
        // nothing else, SfcTimeout, SfcWaitForTokenTimeout and HttpTimeout all become 5 seconds.
        var general = config.ToTimeSpan("Timeout");
        SfcTimeout = config.ToTimeSpan("SfcTimeout") ?? general;
        // Reads the property set on the line before, so this order must stay.
        SfcWaitForTokenTimeout = config.ToTimeSpan("SfcWaitForTokenTimeout") ?? SfcTimeout;
        // The general "Timeout" plays no part here; without either key the value is null.
        SfcKeepAliveTimeout = config.ToTimeSpan("SfcKeepAliveTimeout") ?? config.ToTimeSpan("KeepAliveTimeout");
        // Copies the time-out just assigned: with only "KeepAliveTimeout" at 30000, both are 30
        // seconds.
        SfcKeepAliveFrequency = config.ToTimeSpan("SfcKeepAliveFrequency") ?? SfcKeepAliveTimeout;
        SfcRateLimitOffset = config.ToTimeSpan("SfcRateLimitOffset");
        // A missing or unreadable count becomes 0, which the choice of SfcErrorHandling below
        // treats as no retries, so it must be read first.
        SfcNbRetries = config.ToInteger("SfcNbRetries");
        // Behaviours are configured by number. A missing entry, or a member's name written as
        // text, gives member 0, and a number without a member is kept.
        SfcConnection = config.ToEnum<SfcConnectionBehavior>("SfcConnectionBehavior");
        SfcDisconnection = config.ToEnum<SfcDisconnectionBehavior>("SfcDisconnectionBehavior");
        // A key that is present decides, even if its value is null, which reads as 0. Without the
        // key, 0 retries give DisconnectionUponError and 2 retries give AttemptToRecover.
        SfcErrorHandling = SfcNbRetries < 1 || config.ContainsKey("SfcErrorHandling")
            ? config.ToEnum<SfcErrorHandlingBehavior>("SfcErrorHandling")
            : SfcErrorHandlingBehavior.AttemptToRecover;
        SfcOfflineQueueing = config.ToEnum<SfcOfflineQueueingBehavior>("SfcOfflineQueueing");
        HttpTimeout = config.ToTimeSpan("HttpTimeout") ?? general;
        HttpTimeToLive = config.ToTimeSpan("HttpTimeToLive");
        HttpNbPingRetries = ReadPingRetries(config);
        WsConnectTimeout = config.ToTimeSpan("WsConnectTimeout");
        WsHandshakeTimeout = config.ToTimeSpan("WsHandshakeTimeout");
        // Only a missing or unreadable value brings the default; a configured 0 stays a zero
        // duration.
        WsKeepAliveTimeout = config.ToTimeSpan("WsKeepAliveTimeout") ?? DefaultWsKeepAliveTimeout;
        WsCloseTimeout = config.ToTimeSpan("WsCloseTimeout") ?? DefaultWsCloseTimeout;
        WsReconnectDelay = config.ToTimeSpan("WsReconnectDelay") ?? DefaultWsReconnectDelay;
    }

    public TimeSpan? SfcTimeout
    {
        get;
        // The name must be that of this property, as observers tell the settings apart by it.
        private set => Change(ref field, value, nameof(SfcTimeout));
    }

    public TimeSpan? SfcKeepAliveFrequency
    {
        get;
        private set => Change(ref field, value, nameof(SfcKeepAliveFrequency));
    }

    public TimeSpan? SfcKeepAliveTimeout
    {
        get;
        private set => Change(ref field, value, nameof(SfcKeepAliveTimeout));
    }

    public TimeSpan? SfcWaitForTokenTimeout
    {
        get;
        private set => Change(ref field, value, nameof(SfcWaitForTokenTimeout));
    }

    public TimeSpan? SfcRateLimitOffset
    {
        get;
        private set => Change(ref field, value, nameof(SfcRateLimitOffset));
    }

    public int SfcNbRetries
    {
        get;
        private set => Change(ref field, value, nameof(SfcNbRetries));
    }

    public SfcConnectionBehavior SfcConnection
    {
        get;
        private set => Change(ref field, value, nameof(SfcConnection));
    }

    public SfcDisconnectionBehavior SfcDisconnection
    {
        get;
        private set => Change(ref field, value, nameof(SfcDisconnection));
    }

    public SfcErrorHandlingBehavior SfcErrorHandling
    {
        get;
        private set => Change(ref field, value, nameof(SfcErrorHandling));
    }

    public SfcOfflineQueueingBehavior SfcOfflineQueueing
    {
        get;
        private set => Change(ref field, value, nameof(SfcOfflineQueueing));
    }

    public TimeSpan? HttpTimeout
    {
        get;
        private set => Change(ref field, value, nameof(HttpTimeout));
    }

    public TimeSpan? HttpTimeToLive
    {
        get;
        private set => Change(ref field, value, nameof(HttpTimeToLive));
    }

    public int HttpNbPingRetries
    {
        get;
        private set => Change(ref field, value, nameof(HttpNbPingRetries));
    }

    public TimeSpan? WsConnectTimeout
    {
        get;
        private set => Change(ref field, value, nameof(WsConnectTimeout));
    }

    public TimeSpan? WsHandshakeTimeout
    {
        get;
        private set => Change(ref field, value, nameof(WsHandshakeTimeout));
    }

    public TimeSpan? WsKeepAliveTimeout
    {
        get;
        private set => Change(ref field, value, nameof(WsKeepAliveTimeout));
    }

    public TimeSpan? WsCloseTimeout
    {
        get;
        private set => Change(ref field, value, nameof(WsCloseTimeout));
    }

    public TimeSpan? WsReconnectDelay
    {
        get;
        private set => Change(ref field, value, nameof(WsReconnectDelay));
    }

    /// <summary>
    /// Stricter than the other settings: a missing or null entry gives 3 and "5" gives 5, but "abc"
    /// throws instead of passing for a default.
    /// </summary>
    private static int ReadPingRetries(JsonObject config) => config["HttpPingRetries"] is null
        ? DefaultNumberOfHttpPingRetries
        : config.ToNullableInteger("HttpPingRetries")
            ?? throw new FormatException("\"HttpPingRetries\" in the configuration must be a whole number.");

    public void UpdateSfcTimeout(TimeSpan? value) => SfcTimeout = value;

    public void UpdateSfcKeepAliveFrequency(TimeSpan? value) => SfcKeepAliveFrequency = value;

    /// <summary>
    /// SfcKeepAliveFrequency does not follow, even if it was copied from this time-out at the
    /// start.
    /// </summary>
    public void UpdateSfcKeepAliveTimeout(TimeSpan? value) => SfcKeepAliveTimeout = value;

    public void UpdateSfcWaitForTokenTimeout(TimeSpan? value) => SfcWaitForTokenTimeout = value;

    public void UpdateSfcRateLimitOffset(TimeSpan? value) => SfcRateLimitOffset = value;

    /// <summary>
    /// Does not repeat the constructor's choice of SfcErrorHandling.
    /// </summary>
    public void UpdateSfcNbRetries(int value) => SfcNbRetries = value;

    public void UpdateSfcConnectionBehavior(SfcConnectionBehavior value) => SfcConnection = value;

    public void UpdateSfcDisconnectionBehavior(SfcDisconnectionBehavior value) => SfcDisconnection = value;

    public void UpdateSfcErrorHandlingBehavior(SfcErrorHandlingBehavior value) => SfcErrorHandling = value;

    public void UpdateSfcOfflineQueueingBehavior(SfcOfflineQueueingBehavior value) => SfcOfflineQueueing = value;

    public void UpdateHttpTimeout(TimeSpan? value) => HttpTimeout = value;

    public void UpdateHttpTimeToLive(TimeSpan? value) => HttpTimeToLive = value;

    /// <summary>
    /// Null brings back 3, not the count from the configuration.
    /// </summary>
    public void UpdateHttpNbPingRetries(int? value) => HttpNbPingRetries = value ?? DefaultNumberOfHttpPingRetries;

    public void UpdateWsConnectTimeout(TimeSpan? value) => WsConnectTimeout = value;

    public void UpdateWsHandshakeTimeout(TimeSpan? value) => WsHandshakeTimeout = value;

    /// <summary>
    /// Null clears the value here; the default of 30 seconds applies only at construction.
    /// </summary>
    public void UpdateWsKeepAliveTimeout(TimeSpan? value) => WsKeepAliveTimeout = value;

    public void UpdateWsCloseTimeout(TimeSpan? value) => WsCloseTimeout = value;

    public void UpdateWsReconnectDelay(TimeSpan? value) => WsReconnectDelay = value;
}
