using OmbrelNet.Telemetry;

namespace OmbrelNet.Monitoring;

/// <summary>What a measured game-server command tells of itself.</summary>
public static class SfcSpanAttributes
{
    public static readonly AttributeKey<string> Command = new("sfc.command", typeof(SfcSpanAttributes));
    public static readonly AttributeKey<bool> Ok = new("sfc.ok", typeof(SfcSpanAttributes));
    public static readonly AttributeKey<string> HostName = new("sfc.hostname", typeof(SfcSpanAttributes));
    public static readonly MetricKey RequestPayload = new("sfc.request_content_length");
    public static readonly MetricKey ResponsePayload = new("sfc.response_content_length");
}

/// <summary>Measures one command from its sending to its reply.</summary>
public interface ISfcSpan : ISpan
{
    /// <summary>Does nothing without a command or host.</summary>
    void Start(string? command, string? hostName, int? payloadSize);

    void Stop(bool? ok, int? payloadSize);
}

public sealed class SfcSpan(IRecord record) : ISfcSpan
{
    private readonly IRecord _record = record ?? throw new ArgumentNullException(nameof(record));

    public void Start(string? command, string? hostName, int? payloadSize)
    {
        if (string.IsNullOrWhiteSpace(command) || string.IsNullOrWhiteSpace(hostName))
        {
            return;
        }

        _record.SetAttribute(SfcSpanAttributes.Command, command);
        _record.SetAttribute(SfcSpanAttributes.HostName, hostName);
        SetMetric(SfcSpanAttributes.RequestPayload, payloadSize);
        _record.Start();
    }

    public void Stop(bool? ok, int? payloadSize)
    {
        if (ok is { } succeeded)
        {
            _record.SetAttribute(SfcSpanAttributes.Ok, succeeded);
        }

        SetMetric(SfcSpanAttributes.ResponsePayload, payloadSize);
        _record.Stop();
    }

    public void Start() => _record.Start();

    public void Stop() => _record.Stop();

    public void SetAttribute<T>(AttributeKey<T> key, T value) => _record.SetAttribute(key, value);

    public void Cancel() => _record.Cancel();

    public void Dispose() => _record.Dispose();

    private void SetMetric(MetricKey key, int? value)
    {
        if (value is { } size)
        {
            _record.SetMetric(key, size);
        }
    }
}

public static class SfcTracerExtensions
{
    /// <summary>Makes a span that the caller starts.</summary>
    public static ISfcSpan BuildSfc(
        this ITracer tracer, string name, IReadOnlyList<(AttributeKey Key, object? Value)>? attributes = null) =>
        new SfcSpan(tracer.BuildRecord(name, attributes));

    public static ISfcSpan StartSfc(
        this ITracer tracer,
        string name,
        string command,
        string hostName,
        int? payloadSize,
        IReadOnlyList<(AttributeKey Key, object? Value)>? attributes = null)
    {
        var span = tracer.BuildSfc(name, attributes);
        span.Start(command, hostName, payloadSize);
        return span;
    }

    public static ISfcSpan StartSfc(
        this ITracer tracer,
        string command,
        string hostName,
        int? payloadSize,
        IReadOnlyList<(AttributeKey Key, object? Value)>? attributes = null) =>
        tracer.StartSfc(command, command, hostName, payloadSize, attributes);
}
