using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace Kelvar.LocalServices.Features;

/// <summary>Tells the time.</summary>
internal sealed class TimeHandler : CommandHandler<TimeRequest, TimeResponse>
{
    protected override TimeResponse Handle(TimeRequest request, Session session) => new() { Time = session.World.ClockTime };
}

/// <summary>Shows a silent client that the server is there.</summary>
internal sealed class KeepAliveHandler : CommandHandler<KeepAliveRequest, KeepAliveResponse>
{
    protected override KeepAliveResponse Handle(KeepAliveRequest request, Session session) => new();
}

/// <summary>Puts no command off: each may be sent as soon as the one before it is answered.</summary>
internal sealed class RateLimiterHandler : CommandHandler<RateLimiterRequest, RateLimiterResponse>
{
    protected override RateLimiterResponse Handle(RateLimiterRequest request, Session session) => new() { Limits = [] };
}
