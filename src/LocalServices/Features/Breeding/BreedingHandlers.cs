/*
 * Answers the player's breeding commands by handing each one to player.Breeding and reporting the
 * state that it leaves. The handlers decide nothing themselves: a refusal is an exception from the
 * called method, and then no response is built. The change has to come before the reads, and
 * inside an object initializer that order is simply the order of the members.
 */
namespace Kelvar.LocalServices.Features;

internal sealed class BreedDragonsHandler : PlayerCommandHandler<BreedDragonsRequest, BreedDragonsResponse>
{
    protected override BreedDragonsResponse Handle(BreedDragonsRequest request, Player player)
    {
        var (first, second) = (player.FindDragon(request.DragonIdA), player.FindDragon(request.DragonIdB));
        player.Breeding.Start(request.BreedSpotId, first, second);
        return new BreedDragonsResponse
        {
            DragonA = first,
            DragonB = second,
            BreedSpot = player.Breeding.FindSpot(request.BreedSpotId),
            UpdatedResources = player.Game.Resources,
        };
    }
}

internal sealed class SpeedUpBreedHandler : PlayerCommandHandler<SpeedUpBreedingRequest, SpeedUpBreedingResponse>
{
    /// <summary>
    /// SpeedUp has to stay the first member, since it takes the runes, frees the spot and moves the
    /// boost that the members below read. From a boost of 2, a child that isn't the rarest makes
    /// them report 3, if the cap allows it, and the rarest one 0.
    /// </summary>
    protected override SpeedUpBreedingResponse Handle(SpeedUpBreedingRequest request, Player player) => new()
    {
        HatchedDragon = player.Breeding.SpeedUp(request.BreedSpotId),
        BreedSpot = player.Breeding.FindSpot(request.BreedSpotId),
        UpdatedResources = player.Game.Resources,
        BreedBoostIncrement = player.Breeding.State.BreedingBoostIncrement,
        BreedBoostTimestamp = player.Breeding.State.BreedingBoostTimestamp,
        BreedBoostFirstTimeOverSeen = player.Breeding.State.BreedBoostFirstTimeOverSeen,
        BreedBoostFirstHighestRaritySeen = player.Breeding.State.BreedBoostFirstHighestRaritySeen,
    };
}

internal sealed class SpeedUpBreedVideoHandler : PlayerCommandHandler<SpeedUpBreedingVideoRequest, SpeedUpBreedingVideoResponse>
{
    /// <summary>
    /// The milliseconds of the token move start and end alike, so 60,000 brings the egg a minute
    /// closer and leaves the total length as it was. The egg still has to be collected.
    /// </summary>
    protected override SpeedUpBreedingVideoResponse Handle(SpeedUpBreedingVideoRequest request, Player player) => new()
    {
        BreedSpot = player.Breeding.Shorten(request.BreedSpotId, player.Videos.SpendTokenOnTime("BreederySpeedup")),
        UpdatedResources = player.Game.Resources,
    };
}

internal sealed class CollectEggHandler : PlayerCommandHandler<CollectEggRequest, CollectEggResponse>
{
    protected override CollectEggResponse Handle(CollectEggRequest request, Player player) => new()
    {
        Dragon = player.Breeding.Collect(request.BreedSpotId),
        BreedSpot = player.Breeding.FindSpot(request.BreedSpotId),
        BreedBoostIncrement = player.Breeding.State.BreedingBoostIncrement,
        BreedBoostTimestamp = player.Breeding.State.BreedingBoostTimestamp,
        BreedBoostFirstTimeOverSeen = player.Breeding.State.BreedBoostFirstTimeOverSeen,
        BreedBoostFirstHighestRaritySeen = player.Breeding.State.BreedBoostFirstHighestRaritySeen,
    };
}

internal sealed class SeeBoostResetInfoHandler : PlayerCommandHandler<SeeBoostResetInfoRequest, SeeBoostResetInfoResponse>
{
    protected override SeeBoostResetInfoResponse Handle(SeeBoostResetInfoRequest request, Player player)
    {
        // True marks the loss by time as seen, false the loss by highest rarity. A flag that is
        // set stays set.
        player.Breeding.See(request.SeenTimer);
        return new SeeBoostResetInfoResponse();
    }
}
