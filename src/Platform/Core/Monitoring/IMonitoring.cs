using OmbrelNet.Telemetry;

namespace OmbrelNet.Monitoring;

/// <summary>The framework's own tracer, and the tracers of the libraries by name.</summary>
public interface IMonitoring : ITracer, ITracerProvider
{
    ITracer GetTracer(string name, string version);
}

/// <summary>Decides who listens to the spans of this build.</summary>
public interface IMonitoringConfiguration
{
    void Configure(IMonitoringOptionsBuilder builder);
}

public interface IMonitoringOptionsBuilder
{
    IMonitoringOptionsBuilder AddListener(ISpanListener listener);

    IMonitoringOptionsBuilder SetConfiguration(MonitoringConfiguration configuration);

    MonitoringOptions Build();
}

public readonly record struct MonitoringOptions(ISpanListener? SpanListener, MonitoringConfiguration Configuration);

public static class MonitoringExtensions
{
    public static ITracer GetTracer(this IMonitoring monitoring, string name) => monitoring.GetTracer(name, "");

    public static ITracer GetTracer(this IMonitoring monitoring, TracerKey key) => monitoring.GetTracer(key.Name, key.Version);
}
