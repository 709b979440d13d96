using OmbrelNet.Framework;

namespace Kelvar.LocalServices.GameServer;

/// <summary>Base of the handlers of chat, presence and matchmaking, whose commands come on connections of their own.</summary>
public abstract class SideCommandHandler<TRequest, TResponse> : CommandHandler<TRequest, TResponse>
    where TRequest : SfcRequest<TResponse>
    where TResponse : SfcResponse
{
    public sealed override bool Serves(Session session) => session.IsSide;
}
