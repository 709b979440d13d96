/*
 * Turns a library's name, version and attributes into a tracer, and each tracer call into a Span
 * bound to the provider's listener. TracerProvider passes its listener and attribute limit to the
 * tracers it creates. Create checks the name, numbers the span and fills in attributes; Start does
 * the same and then starts it.
 */
namespace OmbrelNet.Telemetry;

/// <summary>Makes recorded spans and gives each of them its own attributes first.</summary>
public sealed class Tracer(
    string? name,
    string? version,
    int maxAttributes,
    ISpanListener listener,
    IReadOnlyList<(AttributeKey Key, object? Value)>? attributes) : ITracer
{
    private const int LongestName = 100;

    /// <summary>
    /// Shared by all tracers, so ids do not repeat between libraries; the first span gets 1.
    /// </summary>
    private static int _spanId;

    private readonly TracerInformation _information = new(name ?? "", version ?? "");

    public ISpan Start(string name, IReadOnlyList<(AttributeKey Key, object? Value)>? attributes = null)
    {
        // Here attributes means those of this call and hides the tracer's own, which Create adds.
        var span = Create(name, attributes);
        span.Start();
        return span;
    }

    public ISpan Create(string name, IReadOnlyList<(AttributeKey Key, object? Value)>? callAttributes = null)
    {
        if (WhatIsWrongWith(name) is { } fault)
        {
            throw new ArgumentException(fault, nameof(name));
        }

        var span = new Span(name, GetSpanId(), maxAttributes, listener, _information);
        // The order decides who loses when the span is full: with a limit of 3, a library mark and
        // two tracer attributes leave no room for the call's.
        foreach (var (key, value) in (attributes ?? []).Concat(callAttributes ?? []))
        {
            span.SetAttribute<object?>(key, value);
        }

        return span;
    }

    private static int GetSpanId() => Interlocked.Increment(ref _spanId);

    /// <summary>
    /// The first arm must stay first, since the later ones index into the name and need at least
    /// one character. A name of 100 characters passes, one of 101 does not.
    /// </summary>
    private static string? WhatIsWrongWith(string? name) => name switch
    {
        _ when string.IsNullOrWhiteSpace(name) => "Can't be null, empty or a whitespace.",
        { Length: > LongestName } => $"Span name \"{name}\" is too long.",
        [' ', ..] or [.., ' '] => $"Span name \"{name}\" starts or ends with an invalid whitespace character.",
        _ when char.IsControl(name[0]) || char.IsControl(name[^1]) =>
            $"Span name \"{name}\" starts or ends with an invalid control character.",
        ['_', ..] => $"Span name \"{name}\" starts with an underscore.",
        _ => null,
    };
}

public sealed class TracerProvider(ISpanListener listener, int maxAttributes) : ITracerProvider
{
    private bool _disposed;

    public ITracer CreateTracer(string? name, string? version, IReadOnlyList<(AttributeKey Key, object? Value)>? attributes)
    {
        ObjectDisposedException.ThrowIf(_disposed, this);
        return new Tracer(name, version, maxAttributes, listener, attributes);
    }

    public void Dispose()
    {
        // The provider owns the listener and disposes it once, however often it is disposed itself
        // in sequence.
        if (!_disposed)
        {
            _disposed = true;
            listener.Dispose();
        }
    }
}
