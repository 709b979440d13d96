/*
 * Answers the telemetry interfaces with three shared objects: CreateTracer returns the one tracer,
 * whose Start and Create both return the one span. Names and attributes are neither checked nor
 * kept, so a name that Tracer rejects with an exception passes here. The objects hold no state and
 * Dispose is empty, so the same instances go on working after a caller has disposed them.
 */
namespace OmbrelNet.Telemetry;

/// <summary>Where nobody listens, measured code gets these: they cost nothing and do nothing.</summary>
public sealed class NoOpSpan : ISpan
{
    public static readonly NoOpSpan Instance = new();

    private NoOpSpan()
    {
    }

    public void Start()
    {
    }

    public void Stop()
    {
    }

    public void SetAttribute<T>(AttributeKey<T> key, T value)
    {
    }

    public void Cancel()
    {
    }

    public void Dispose()
    {
    }
}

public sealed class NoOpTracer : ITracer
{
    public static readonly NoOpTracer Instance = new();

    private NoOpTracer()
    {
    }

    public ISpan Start(string name, IReadOnlyList<(AttributeKey Key, object? Value)>? attributes = null) => NoOpSpan.Instance;

    public ISpan Create(string name, IReadOnlyList<(AttributeKey Key, object? Value)>? attributes = null) => NoOpSpan.Instance;
}

public sealed class NoOpTracerProvider : ITracerProvider
{
    public static readonly NoOpTracerProvider Instance = new();

    private NoOpTracerProvider()
    {
    }

    public ITracer CreateTracer(string? name, string? version, IReadOnlyList<(AttributeKey Key, object? Value)>? attributes) =>
        NoOpTracer.Instance;

    public void Dispose()
    {
    }
}
