/*
 * Passes the commands for raising dragons to player.Care and reports what they changed. Except for
 * petting, ids are first turned into the player's own dragons. Rules and costs are checked in
 * DragonCare, which throws when it refuses.
 */
namespace Kelvar.LocalServices.Features;

internal sealed class ReleaseDragonsHandler : PlayerCommandHandler<ReleaseDragonsRequest, ReleaseDragonsResponse>
{
    /// <summary>
    /// Release runs before the lists are read, so the released dragons are already missing from
    /// UpdatedDragons. Its result comes from a random roll and is true only if the ability rank
    /// rose.
    /// </summary>
    protected override ReleaseDragonsResponse Handle(ReleaseDragonsRequest request, Player player) => new()
    {
        AbilityRankedUp = player.Care.Release(player.FindDragon(request.Dragon), request.ConsumedDragons.ConvertAll(player.FindDragon)),
        UpdatedDragons = player.Game.Dragons,
        UpdatedResources = player.Game.Resources,
    };
}

internal sealed class LevelUpDragonHandler : PlayerCommandHandler<LevelUpDragonRequest, LevelUpDragonResponse>
{
    protected override LevelUpDragonResponse Handle(LevelUpDragonRequest request, Player player)
    {
        var dragon = player.FindDragon(request.Dragon);
        player.Care.LevelUp(dragon);
        return new LevelUpDragonResponse { Dragon = dragon, UpdatedResources = player.Game.Resources, ShopState = player.Game.ShopState };
    }
}

internal sealed class RankUpDragonHandler : PlayerCommandHandler<RankUpDragonRequest, RankUpDragonResponse>
{
    protected override RankUpDragonResponse Handle(RankUpDragonRequest request, Player player)
    {
        // True only if the tier demanded copies. Those have also left the teams and the defenders,
        // so both are sent again; otherwise they stay null.
        var tookCopies = player.Care.Train(player.FindDragon(request.Dragon));
        return new RankUpDragonResponse
        {
            Dragon = player.Game.Dragons,
            UpdatedResources = player.Game.Resources,
            Teams = tookCopies ? player.Game.TeamState.Teams : null,
            DefenseTeam = tookCopies ? player.Care.Defenders : null,
        };
    }
}

internal sealed class EndNurturingHandler : PlayerCommandHandler<EndNurturingRequest, BackendResponse>
{
    protected override BackendResponse Handle(EndNurturingRequest request, Player player)
    {
        // Counts owned dragons whose uid is listed, so a uid sent twice counts once and a dragon
        // that is gone adds nothing.
        player.Care.Pet(request.Dragons);
        return new BackendResponse();
    }
}
