/*
 * Moves a span from waiting through recording to completed or canceled, and reports the two ends
 * of the recording to the listener. Each change of state is made under the lock, so of several
 * competing calls to Stop, Cancel and Dispose just one reports the end. The listener is called
 * after the lock is released and gets the span itself to read.
 */
using Ombrel.Support;

namespace OmbrelNet.Telemetry;

/// <summary>A span that is recorded: it tells its listener when it starts and when it stops.</summary>
public sealed class Span : ISpan, ISpanReader
{
    private readonly Lock _lock = new();
    private readonly ISpanListener _listener;

    internal Span(string name, int spanId, int maxAttributes, ISpanListener listener, TracerInformation tracerInformation)
    {
        if (string.IsNullOrWhiteSpace(name))
        {
            throw new ArgumentException("Can't be null, empty or spaces.", nameof(name));
        }

        if (spanId < 0)
        {
            throw new ArgumentOutOfRangeException(nameof(spanId), "Can't be a negative number.");
        }

        ArgumentNullException.ThrowIfNull(listener);
        _listener = listener;
        Name = name;
        SpanId = spanId;
        // The limit must be set before SetAttribute runs below: against a limit of 0 the attribute
        // would be dropped.
        MaxAttributes = maxAttributes;
        TracerInformation = tracerInformation;
        // The library mark needs both parts and counts toward MaxAttributes like any other
        // attribute; "net" and "2.0" give "net:2.0".
        if (!string.IsNullOrWhiteSpace(tracerInformation.Name) && !string.IsNullOrWhiteSpace(tracerInformation.Version))
        {
            SetAttribute(SpanAttributes.InstrumentationLibrary, $"{tracerInformation.Name}:{tracerInformation.Version}");
        }
    }

    public string Name { get; }

    public int SpanId { get; }

    public int MaxAttributes { get; }

    public TracerInformation TracerInformation { get; }

    public AttributeCollection Attributes { get; } = new();

    public SpanState State { get; private set; }

    public MonotonicTime StartTime { get; private set; }

    public MonotonicTime EndTime { get; private set; }

    public void Start()
    {
        lock (_lock)
        {
            if (State != SpanState.WaitingForRecording)
            {
                return;
            }

            StartTime = MonotonicTime.Now;
            State = SpanState.Recording;
        }

        _listener.Start(this);
    }

    public void Stop()
    {
        lock (_lock)
        {
            // A span that never started, has stopped or was canceled stays as it is, so Dispose
            // after Stop or Cancel reports nothing more.
            if (State != SpanState.Recording)
            {
                return;
            }

            EndTime = MonotonicTime.Now;
            State = SpanState.RanToCompletion;
        }

        _listener.Stop(this);
    }

    public void Cancel()
    {
        SpanState previous;
        lock (_lock)
        {
            // Cancel applies in any state, even after completion, but the listener hears of it
            // only if it was told of a start and not yet of a stop. A span canceled while
            // recording arrives there with EndTime still at its default.
            previous = State;
            State = SpanState.Canceled;
        }

        if (previous == SpanState.Recording)
        {
            _listener.Stop(this);
        }
    }

    /// <summary>A span that is full or over takes no more attributes, nor new values of those it has.</summary>
    public void SetAttribute<T>(AttributeKey<T> key, T value)
    {
        if (string.IsNullOrWhiteSpace(key.Value) || value is null)
        {
            return;
        }

        lock (_lock)
        {
            // The comparison relies on the order of SpanState: both final states, 2 and 3, lie at
            // or above RanToCompletion.
            if (Attributes.Count >= MaxAttributes || State >= SpanState.RanToCompletion)
            {
                return;
            }
        }

        Attributes.Set(key, value);
    }

    public void Dispose() => Stop();
}
