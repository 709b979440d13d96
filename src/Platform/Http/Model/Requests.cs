using Ombrel.Support;

namespace OmbrelNet.Framework;

/// <summary>The part of the services to which a request goes. Each object is a route of its own, whatever its path.</summary>
public interface IRoute
{
    IRoute? Parent { get; }

    string? Path { get; }

    string? FullPath { get; }

    /// <summary>The name under which the services can be switched off.</summary>
    string? Key { get; }
}

public sealed class Route(IRoute? parent = null, string? path = null, string? key = null) : IRoute
{
    public IRoute? Parent { get; } = parent;

    public string? Path { get; } = path ?? parent?.Path;

    public string? FullPath { get; } = parent?.FullPath is { } above ? (path == null ? above : $"{above}/{path}") : path;

    public string? Key { get; } = key ?? parent?.Key;
}

/// <summary>How a request behaves when it cannot go at once.</summary>
[Flags]
public enum RequestFlags
{
    None = 0,
    CancelInsteadOfQueue = 1,
    Critical = 2,
    ConnectedSend = 32,
    DisconnectedRefreshableSend = 64,
    DisconnectedSend = 128,
    ModifyToken = 256,
}

public interface IRequest
{
    IRoute Route { get; }
}

/// <summary>Ties a request to the kind of its answer.</summary>
public interface IRequest<TResponse> : IRequest;

public interface IHttpRequest : IRequest
{
    HttpMethod Method { get; }

    string Command { get; }

    IReadOnlyDictionary<string, string> Headers { get; }

    object? Body { get; }

    RequestFlags Flags { get; }
}

/// <summary>A command of the web services with its content.</summary>
public sealed class HttpRequest<TInput, TOutput>(
    IRoute route, HttpMethod method, string command, IReadOnlyDictionary<string, string>? headers, TInput body, RequestFlags flags)
    : IHttpRequest, IRequest<HttpResponse<TOutput>>
{
    public IRoute Route { get; } = route ?? throw new ArgumentNullException(nameof(route));

    public HttpMethod Method { get; } = method;

    public string Command { get; } = command;

    public IReadOnlyDictionary<string, string> Headers { get; } = headers ?? new Dictionary<string, string>();

    public TInput Body { get; } = body;

    public RequestFlags Flags { get; } = flags;

    object? IHttpRequest.Body => Body;
}

public interface IHttpResponse
{
    IReadOnlyDictionary<string, string> Headers { get; set; }

    Type BodyType { get; }

    object? Body { get; set; }
}

public sealed class HttpResponse<TBody> : IHttpResponse
{
    public IReadOnlyDictionary<string, string> Headers { get; set; } = new Dictionary<string, string>();

    public TBody? Body { get; set; }

    Type IHttpResponse.BodyType => typeof(TBody);

    object? IHttpResponse.Body
    {
        get => Body;
        set => Body = (TBody?)value;
    }
}
