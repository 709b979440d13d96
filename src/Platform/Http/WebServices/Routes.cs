using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

/// <summary>The routes of the web services.</summary>
public static class Routes
{
    public static readonly IRoute OutsideServices = new Route(Framework.Routes.Pirro1, "outsideservices", "OUTSIDESERVICES");
    public static readonly IRoute Geoloc = new Route(Framework.Routes.Pirro1, "geoloc", "GEOLOC");
    public static readonly IRoute Matchmaking = new Route(Framework.Routes.Pirro1, "matchmaking", "MATCHMAKING");
    public static readonly IRoute Status = new Route(Framework.Routes.Pirro1, "status", "STATUS");
}

/// <summary>The same routes, as the services name them.</summary>
public enum ServiceType
{
    OutsideServices = 0,
    Matchmaking = 1,
    Geoloc = 2,
    Status = 3,
}

public static class RouteExtensions
{
    private static readonly Dictionary<IRoute, ServiceType> ServiceTypes = new()
    {
        [Routes.OutsideServices] = ServiceType.OutsideServices,
        [Routes.Matchmaking] = ServiceType.Matchmaking,
        [Routes.Geoloc] = ServiceType.Geoloc,
        [Routes.Status] = ServiceType.Status,
    };

    public static ServiceType ToServiceType(this IRoute route) =>
        ServiceTypes.TryGetValue(route, out var type) ? type : throw new ArgumentOutOfRangeException(nameof(route));
}
