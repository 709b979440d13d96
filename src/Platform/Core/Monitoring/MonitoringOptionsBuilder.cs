/*
 * Gathers span listeners and a configuration through chained calls, which Build turns into
 * MonitoringOptions. A later SetConfiguration replaces an earlier one, and without any the
 * defaults apply.
 */
using OmbrelNet.Telemetry;

namespace OmbrelNet.Monitoring;

public sealed class MonitoringOptionsBuilder : IMonitoringOptionsBuilder
{
    private readonly List<ISpanListener> _listeners = [];
    private MonitoringConfiguration? _configuration;

    public IMonitoringOptionsBuilder AddListener(ISpanListener listener)
    {
        ArgumentNullException.ThrowIfNull(listener);
        _listeners.Add(listener);
        return this;
    }

    public IMonitoringOptionsBuilder SetConfiguration(MonitoringConfiguration configuration)
    {
        ArgumentNullException.ThrowIfNull(configuration);
        _configuration = configuration;
        return this;
    }

    public MonitoringOptions Build()
    {
        // Null tells MonitoringService that nobody listens; one listener is passed on as it is,
        // and an AggregateListener is made only for two or more.
        var listener = _listeners switch
        {
            [] => null,
            [var only] => only,
            _ => new AggregateListener(_listeners),
        };
        return new MonitoringOptions(listener, _configuration ?? new MonitoringConfiguration());
    }
}
