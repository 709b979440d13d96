namespace OmbrelNet.Telemetry;

/// <summary>A measured operation. Disposing stops it.</summary>
public interface ISpan : IDisposable
{
    void Start();

    void Stop();

    void SetAttribute<T>(AttributeKey<T> key, T value);

    void Cancel();
}

/// <summary>What a listener may read of a span.</summary>
public interface ISpanReader
{
    AttributeCollection Attributes { get; }
}

/// <summary>Is told when spans start and stop: the only way they leave the process.</summary>
public interface ISpanListener : IDisposable
{
    void Start(ISpanReader span);

    void Stop(ISpanReader span);
}

public enum SpanState
{
    WaitingForRecording = 0,
    Recording = 1,
    RanToCompletion = 2,
    Canceled = 3,
}
