using OmbrelNet.Telemetry;

namespace OmbrelNet.Monitoring;

/// <summary>Names a number that is counted while an operation runs.</summary>
public readonly record struct MetricKey(string Value)
{
    public static implicit operator MetricKey(string name) => new(name);

    public static implicit operator AttributeKey(MetricKey key) => new(key.Value, typeof(MetricKey));
}

public static class SpanExtensions
{
    public static void SetAttribute(this ISpan span, MetricKey key, int value) => span.SetAttribute<int>((AttributeKey)key, value);

    /// <summary>False, and 0, when the span holds no such number.</summary>
    public static bool TryGetAttribute(this ISpanReader reader, MetricKey key, out int value)
    {
        reader.Attributes.TryGet(key, out var found);
        value = found as int? ?? 0;
        return found is int;
    }
}
