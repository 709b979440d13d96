using OmbrelNet.Framework;

namespace Kelvar.LocalServices.GameServer;

/// <summary>
/// Base of the handlers that play with what is kept of the player. What they change is kept as a whole, or not at all when they throw.
/// </summary>
public abstract class PlayerCommandHandler<TRequest, TResponse> : CommandHandler<TRequest, TResponse>
    where TRequest : SfcRequest<TResponse>
    where TResponse : SfcResponse
{
    protected abstract TResponse Handle(TRequest request, Player player);

    protected sealed override TResponse Handle(TRequest request, Session session)
    {
        TResponse? response = null;
        session.World.ChangePlayer(session.AccountId!.Value, player => response = Handle(request, player));
        return response!;
    }
}
