using OmbrelNet.Telemetry;
using Attributes = System.Collections.Generic.IReadOnlyList<(OmbrelNet.Telemetry.AttributeKey Key, object? Value)>;

namespace OmbrelNet.Monitoring;

/// <summary>Makes the spans of web requests.</summary>
public static class HttpTracerExtensions
{
    /// <summary>Makes a span that the caller starts.</summary>
    public static IHttpSpan BuildHttp(this ITracer tracer, string name, Attributes? attributes = null) =>
        new HttpSpan(tracer.Create(name, attributes));

    /// <summary>The same with a name such as "post_api/command/x".</summary>
    public static IHttpSpan BuildHttp(this ITracer tracer, string url, string method, Attributes? attributes = null) =>
        tracer.BuildHttp($"{method.ToLowerInvariant()}_{new Uri(url, UriKind.Absolute).AbsolutePath.TrimStart('/')}", attributes);

    public static IHttpSpan StartHttp(this ITracer tracer, string url, string method, long? payloadSize, Attributes? attributes = null)
    {
        var span = tracer.BuildHttp(url, method, attributes);
        span.Start(url, method, payloadSize);
        return span;
    }
}
