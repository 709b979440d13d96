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
        var world = session.World;
        TResponse? response = null;
        IReadOnlyList<SfcServerEvent> news = [];
        session.ChangeAccount(account =>
        {
            account.Player ??= NewPlayers.Create(world.Content.Game, world.Now, world.Random);
            var player = new Player(account.Player, world.Content.Game, world.Now, world.Random);
            var level = player.PlayerLevel;
            response = Handle(request, player);
            player.CelebrateLevels(level);
            account.ProgressionLevel = player.PlayerLevel;
            news = player.News;
        });
        foreach (var item in news)
        {
            session.Push(item);
        }

        return response!;
    }
}
