using System.Collections.Specialized;
using System.Diagnostics.CodeAnalysis;
using Ombrel.Polyfill;

namespace OmbrelNet.Framework;

/// <summary>Anything that the dispatcher can send.</summary>
public interface IRequest
{
    IRoute Route { get; }
}

/// <summary>Ties a request to the kind of its answer.</summary>
public interface IRequest<TResponse> : IRequest;

/// <summary>A request that travels as HTTP.</summary>
public interface IHttpRequest : IRequest
{
    HttpMethod Method { get; }

    string? Command { get; }

    string? Query { get; }

    IReadOnlyDictionary<string, string> Headers { get; }

    RequestFlags Flags { get; }
}

/// <summary>A request or an answer with content, for those who don't know its type.</summary>
public interface IHttpWithBody
{
    Type Type { get; }

    object? Body { get; set; }
}

public static class HttpRequestExtensions
{
    public static bool TryGetQueryParameters(this IHttpRequest request, [NotNullWhen(true)] out NameValueCollection? parameters)
    {
        parameters = string.IsNullOrWhiteSpace(request.Query) ? null : UrlUtility.ParseQueryString(request.Query);
        return parameters != null;
    }
}
