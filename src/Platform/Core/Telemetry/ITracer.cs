namespace OmbrelNet.Telemetry;

/// <summary>Makes the spans of one library.</summary>
public interface ITracer
{
    ISpan Start(string name, IReadOnlyList<(AttributeKey Key, object? Value)>? attributes = null);

    /// <summary>Makes a span that the caller starts.</summary>
    ISpan Create(string name, IReadOnlyList<(AttributeKey Key, object? Value)>? attributes = null);
}

public interface ITracerProvider : IDisposable
{
    ITracer CreateTracer(string? name, string? version, IReadOnlyList<(AttributeKey Key, object? Value)>? attributes);
}

/// <summary>Which tracer made a span.</summary>
public readonly record struct TracerInformation(string Name, string Version);
