/*
 * Wraps a general span and records on it what is known of a web request. Start writes the
 * request's attributes and then starts the wrapped span; Stop writes those of the response and
 * then stops it. Values that are unknown are left out instead of being recorded as empty.
 */
using OmbrelNet.Framework;
using OmbrelNet.Telemetry;

namespace OmbrelNet.Monitoring;

/// <summary>What a measured web request tells of itself.</summary>
public static class HttpSpanAttributes
{
    public static readonly AttributeKey<string> Url = new("http.url", typeof(HttpSpanAttributes));
    public static readonly AttributeKey<string> Method = new("http.method", typeof(HttpSpanAttributes));
    public static readonly AttributeKey<long> StatusCode = new("http.status_code", typeof(HttpSpanAttributes));
    public static readonly AttributeKey<long?> RequestContentLength = new("http.request_content_length", typeof(HttpSpanAttributes));
    public static readonly AttributeKey<long?> ResponseContentLength = new("http.response_content_length", typeof(HttpSpanAttributes));

    /// <summary>That of the answer, whatever its name says.</summary>
    public static readonly AttributeKey<string> ContentType = new("http.request.header.content_type", typeof(HttpSpanAttributes));
}

/// <summary>Measures one web request from its sending to its answer.</summary>
public interface IHttpSpan : ISpan
{
    /// <summary>Does nothing without an address.</summary>
    void Start(string? url, string method, long? payloadSize);

    void Stop(long statusCode, string? contentType, long? payloadSize);
}

/// <inheritdoc cref="IHttpSpan"/>
public sealed class HttpSpan(ISpan span) : IHttpSpan
{
    /// <summary>
    /// Checked once here, so the forwarding methods below can rely on it.
    /// </summary>
    private readonly ISpan _span = span ?? throw new ArgumentNullException(nameof(span));

    public void Start(string? url, string method, long? payloadSize)
    {
        // Leaves before any attribute is set and before the wrapped span is started.
        if (string.IsNullOrWhiteSpace(url))
        {
            return;
        }

        // The address goes through Secrets first, since attributes leave with the telemetry.
        SetAttribute(HttpSpanAttributes.Url, Secrets.HideInAddress(url));
        SetAttribute(HttpSpanAttributes.Method, method);
        SetSize(HttpSpanAttributes.RequestContentLength, payloadSize);
        Start();
    }

    public void Stop(long statusCode, string? contentType, long? payloadSize)
    {
        // Attributes are set before the span is stopped, so that they belong to it when it ends.
        SetAttribute(HttpSpanAttributes.StatusCode, statusCode);
        if (!string.IsNullOrWhiteSpace(contentType))
        {
            SetAttribute(HttpSpanAttributes.ContentType, contentType);
        }

        SetSize(HttpSpanAttributes.ResponseContentLength, payloadSize);
        Stop();
    }

    public void Start() => _span.Start();

    public void Stop() => _span.Stop();

    public void SetAttribute<T>(AttributeKey<T> key, T value) => _span.SetAttribute(key, value);

    public void Cancel() => _span.Cancel();

    /// <summary>
    /// The wrapped span is disposed along with this one, so a caller need only keep hold of this
    /// object.
    /// </summary>
    public void Dispose() => _span.Dispose();

    private void SetSize(AttributeKey<long?> key, long? size)
    {
        // The comparison is false for null as well as for negative sizes, so both are skipped,
        // while an empty body is recorded as 0.
        if (size >= 0)
        {
            SetAttribute(key, size);
        }
    }
}
