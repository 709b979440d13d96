using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace Kelvar.LocalServices.Features;

/// <summary>Tells the time.</summary>
internal sealed class TimeHandler : CommandHandler<TimeRequest, TimeResponse>
{
    public override bool Serves(Session session) => true;

    protected override TimeResponse Handle(TimeRequest request, Session session) => new() { Time = session.World.ClockTime };
}

/// <summary>Shows a silent client that the server is there.</summary>
internal sealed class KeepAliveHandler : CommandHandler<KeepAliveRequest, KeepAliveResponse>
{
    public override bool Serves(Session session) => true;

    protected override KeepAliveResponse Handle(KeepAliveRequest request, Session session) => new();
}

/// <summary>Puts no command off: each may be sent as soon as the one before it is answered.</summary>
internal sealed class RateLimiterHandler : CommandHandler<RateLimiterRequest, RateLimiterResponse>
{
    public override bool Serves(Session session) => true;

    protected override RateLimiterResponse Handle(RateLimiterRequest request, Session session) => new() { Limits = [] };
}

/// <summary>Opens a connection for chat, presence or matchmaking to whoever has the token of a game's session.</summary>
internal sealed class TokenLoginHandler : CommandHandler<LoginWithTokenRequest, LoginWithTokenResponse>
{
    public override bool Serves(Session session) => session.AccountId == null;

    protected override LoginWithTokenResponse Handle(LoginWithTokenRequest request, Session session)
    {
        if (!session.World.Tokens.IsValid(request.AccountId, request.Token ?? "") || string.IsNullOrEmpty(request.Token))
        {
            return new LoginWithTokenResponse { Result = ResultKind.InvalidToken };
        }

        session.LogInAside(request.AccountId);
        return new LoginWithTokenResponse { Salt = session.Salt };
    }
}
