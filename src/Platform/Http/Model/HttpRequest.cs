using System.Collections.ObjectModel;

namespace OmbrelNet.Framework;

/// <summary>A command for a web service with its content. It never changes.</summary>
public sealed class HttpRequest<TInput, TOutput>(
    IRoute route,
    HttpMethod method,
    string? command,
    string? query,
    IReadOnlyDictionary<string, string>? headers,
    TInput body,
    RequestFlags flags) : IHttpRequest, IHttpWithBody, IRequest<HttpResponse<TOutput>>
{
    public HttpRequest(
        IRoute route, HttpMethod method, string? command, IReadOnlyDictionary<string, string>? headers, TInput body, RequestFlags flags)
        : this(route, method, command, null, headers, body, flags)
    {
    }

    public IRoute Route { get; } = route ?? throw new ArgumentNullException(nameof(route));

    public HttpMethod Method => method;

    public string? Command => command;

    public string? Query => query;

    public IReadOnlyDictionary<string, string> Headers { get; } = headers ?? ReadOnlyDictionary<string, string>.Empty;

    public TInput Body => body;

    public RequestFlags Flags => flags;

    Type IHttpWithBody.Type => typeof(TInput);

    object? IHttpWithBody.Body
    {
        get => body;
        set => throw new NotSupportedException("A request cannot be changed once it is made.");
    }
}

/// <summary>Stands for the content of a request or an answer that has none.</summary>
public readonly struct HttpVoid;
