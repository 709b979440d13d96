/*
 * Wraps a span and keeps named counters next to it. The counters stay in Metrics while the
 * operation runs, and Stop copies them to the span; Dispose stops a record that wasn't stopped
 * yet, so a using block is enough to deliver them. The tracer extensions build a record around a
 * new span, started or not.
 */
using OmbrelNet.Telemetry;

namespace OmbrelNet.Monitoring;

/// <summary>A span that also counts. Its numbers become attributes of the span when it stops.</summary>
public interface IRecord : ISpan
{
    void IncrementMetric(MetricKey key, int value);

    void SetMetric(MetricKey key, int value);
}

public sealed class Record : IRecord
{
    private readonly ISpan _span;
    private bool _stopped;

    public Record(ISpan span)
    {
        ArgumentNullException.ThrowIfNull(span);
        _span = span;
    }

    /// <summary>
    /// Open to callers, but only ints may go in: the casts in IncrementMetric and Stop throw on
    /// anything else.
    /// </summary>
    public AttributeCollection Metrics { get; } = new();

    /// <summary>May be called from several threads at once: no count gets lost.</summary>
    public void IncrementMetric(MetricKey key, int value)
    {
        if (string.IsNullOrWhiteSpace(key.Value))
        {
            return;
        }

        bool done;
        // Adds only on top of the value just read, and starts over if another thread was quicker.
        // When two threads read 5 and both add 1, one writes 6, and the other fails, reads 6 and
        // writes 7.
        do
        {
            done = Metrics.TryGet(key, out var current)
                ? Metrics.TryUpdate(key, (int)current! + value, current)
                : Metrics.TryAdd(key, value);
        }
        while (!done);
    }

    public void SetMetric(MetricKey key, int value)
    {
        if (!string.IsNullOrWhiteSpace(key.Value))
        {
            Metrics.Set(key, value);
        }
    }

    public void Start() => _span.Start();

    public void Stop()
    {
        // Copied before the span stops, so that the numbers are already in it when it ends.
        foreach (var (key, value) in Metrics)
        {
            _span.SetAttribute<int>(key, (int)value!);
        }

        _span.Stop();
        _stopped = true;
    }

    public void SetAttribute<T>(AttributeKey<T> key, T value) => _span.SetAttribute(key, value);

    public void Cancel() => _span.Cancel();

    public void Dispose()
    {
        if (!_stopped)
        {
            Stop();
        }

        _span.Dispose();
    }
}

public static class RecordTracerExtensions
{
    public static IRecord BuildRecord(
        this ITracer tracer,
        string name,
        IReadOnlyList<(AttributeKey Key, object? Value)>? attributes = null) =>
        new Record(tracer.Create(name, attributes));

    public static IRecord StartRecord(
        this ITracer tracer,
        string name,
        IReadOnlyList<(AttributeKey Key, object? Value)>? attributes = null)
    {
        var record = tracer.BuildRecord(name, attributes);
        record.Start();
        return record;
    }
}
