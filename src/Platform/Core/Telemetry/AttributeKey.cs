namespace OmbrelNet.Telemetry;

/// <summary>Names an attribute of a span. Keys of the same name are different when different classes declare them.</summary>
public readonly record struct AttributeKey(string? Value, Type? Kind = null);

/// <summary>A key that also says of what type the attribute is.</summary>
public readonly record struct AttributeKey<T>(AttributeKey Key)
{
    public AttributeKey(string name, Type? kind = null)
        : this(new AttributeKey(name, kind))
    {
    }

    public string? Value => Key.Value;

    public static implicit operator AttributeKey(AttributeKey<T> key) => key.Key;

    public static implicit operator AttributeKey<T>(AttributeKey key) => new(key);
}

public static class SpanAttributes
{
    public static readonly AttributeKey<string> InstrumentationLibrary = new("instrumentation_library", typeof(SpanAttributes));
}
