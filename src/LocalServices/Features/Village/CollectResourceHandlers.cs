/*
 * Moves what has gathered in a producing building to the player's wallet. Each sealed handler
 * fixes the resource in its constructor call, so the request has no say in it.
 */
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>Hands over what a building has produced.</summary>
internal abstract class CollectResourceHandler<TRequest>(ResourceType resource) : PlayerCommandHandler<TRequest, CollectResourceResponse>
    where TRequest : CollectResourceRequest
{
    protected override CollectResourceResponse Handle(TRequest request, Player player)
    {
        player.Village.Collect(resource);
        // Read after Collect, so the balance and the producer's timestamp are the new ones.
        return new CollectResourceResponse { UpdatedResources = player.Game.Resources, BuildingParameters = player.Village.FindProducer(resource) };
    }
}

internal sealed class CollectCoinHandler() : CollectResourceHandler<CollectCoinRequest>(ResourceType.Coin);

internal sealed class CollectFishHandler() : CollectResourceHandler<CollectFishRequest>(ResourceType.Fish);
