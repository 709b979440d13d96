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

/// <summary>A route that takes from its parent what it does not say itself.</summary>
public sealed class Route(IRoute? parent = null, string? path = null, string? key = null) : IRoute
{
    public IRoute? Parent { get; } = parent;

    public string? Path { get; } = path ?? parent?.Path;

    public string? FullPath { get; } = parent?.FullPath is { } above ? (path == null ? above : $"{above}/{path}") : path;

    public string? Key { get; } = key ?? parent?.Key;
}

/// <summary>The routes of the families of services, below which each library has its own.</summary>
public static class Routes
{
    public static readonly IRoute Pirro1 = new Route();
    public static readonly IRoute Pirro2 = new Route(path: "public/gateway/command");
    public static readonly IRoute Dozeve = new Route(path: "api");
    public static readonly IRoute DozeveHybrid = new Route(Dozeve);
    public static readonly IRoute DozeveAuth = new Route(path: "auth");

    /// <summary>The route itself, then its parent, and so on up to the root.</summary>
    internal static IEnumerable<IRoute> AndAncestors(this IRoute route)
    {
        for (var current = route; current != null; current = current.Parent)
        {
            yield return current;
        }
    }
}
