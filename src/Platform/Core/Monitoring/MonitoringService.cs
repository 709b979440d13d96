/*
 * Builds one tracer provider at construction and serves the framework's own spans and the
 * libraries' tracers from it. The constructor loads the configuration, lets
 * IMonitoringConfiguration add listeners or replace the settings, and then chooses a recording or
 * an idle provider for good. Start and Create go to the default tracer, GetTracer shares tracers
 * by name and version, and CreateTracer asks the provider anew each time. After Dispose, these
 * calls throw.
 */
using System.Collections.Concurrent;
using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.Telemetry;

namespace OmbrelNet.Monitoring;

/// <summary>Records spans only where somebody listens. Elsewhere every tracer is the one that does nothing.</summary>
[Service(typeof(IMonitoring))]
public sealed class MonitoringService : IMonitoring
{
    private readonly ConcurrentDictionary<TracerKey, ITracer> _tracers = new();
    private readonly ITracerProvider _tracerProvider;
    private readonly ITracer _default;
    private bool _disposed;

    [Inject]
    public MonitoringService(IMonitoringConfiguration monitoring, IConfiguration configuration)
    {
        var builder = new MonitoringOptionsBuilder().SetConfiguration(configuration.GetObjectOrDefault<MonitoringConfiguration>());
        monitoring.Configure(builder);
        var options = builder.Build();
        _tracerProvider = options.SpanListener is { } listener
            ? new TracerProvider(listener, options.Configuration.MaxAttributes)
            : NoOpTracerProvider.Instance;
        // Requested from the provider directly, because Check would refuse the blank name.
        _default = _tracerProvider.CreateTracer("", "", null);
    }

    public ITracer GetTracer(string name, string version)
    {
        Check(name);
        // Two threads that ask for a new key at once may both run the factory, but both get the
        // one tracer that was stored.
        return _tracers.GetOrAdd(new TracerKey(name, version), key => _tracerProvider.CreateTracer(key.Name, key.Version, null));
    }

    public ITracer CreateTracer(string? name, string? version, IReadOnlyList<(AttributeKey Key, object? Value)>? attributes)
    {
        Check(name);
        return _tracerProvider.CreateTracer(name, version, attributes);
    }

    public ISpan Start(string name, IReadOnlyList<(AttributeKey Key, object? Value)>? attributes = null)
    {
        ObjectDisposedException.ThrowIf(_disposed, this);
        return _default.Start(name, attributes);
    }

    public ISpan Create(string name, IReadOnlyList<(AttributeKey Key, object? Value)>? attributes = null)
    {
        ObjectDisposedException.ThrowIf(_disposed, this);
        return _default.Create(name, attributes);
    }

    public void Dispose()
    {
        if (!_disposed)
        {
            _disposed = true;
            _tracerProvider.Dispose();
        }
    }

    /// <summary>
    /// Looks at the name only: a version may be empty, as in the GetTracer extension that takes a
    /// name alone.
    /// </summary>
    private void Check(string? name)
    {
        ObjectDisposedException.ThrowIf(_disposed, this);
        if (string.IsNullOrWhiteSpace(name))
        {
            throw new ArgumentException("Can't be null, empty or whitespace.", nameof(name));
        }
    }
}

/// <summary>Nobody listens.</summary>
[Service(typeof(IMonitoringConfiguration))]
public sealed class DefaultMonitoringConfiguration : IMonitoringConfiguration
{
    public void Configure(IMonitoringOptionsBuilder builder)
    {
    }
}
