/*
 * Connects battles with the map: Plan checks the request against the player's place and sets up
 * the battle, End hands the result to MapRoad, and Describe adds the new place to the answer.
 */
using System.Globalization;
using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>The battle of the node where the player stands.</summary>
internal class MapBattles : BattleKind
{
    public override bool Covers(BattleType type) => type.IsExploration();

    public override BattlePlan Plan(Player player, GetBattleRequest request)
    {
        var place = player.State.Exploration;
        // GetBattleCost also guards the rest: it throws when the region is still closed or the
        // player stands at another node.
        var energy = new BattleModel.BattleEnergyCost(ResourceType.PuzzleEnergy, player.Map.GetBattleCost(request.BattleId));
        var enemies = player.Content.Battles.GetBattleByNodeIdAndMode(request.BattleId, place.CurrentExplorationMode);
        // MapRoad stores hit points above 0 only where an alpha waits. The requested type must
        // agree with that, and a node already won can't be fought again.
        var isAlpha = place.AlphaStoredHp > 0;
        if (enemies == null || place.CurrentNodeState >= NodeState.BattleWon || isAlpha != ((BattleType)request.BattleType).IsAlpha())
        {
            throw new CommandException($"No such battle waits at the node {request.BattleId}.", CommandException.ServerError);
        }

        // Who sets out has heard what there was to say, also when he never comes back from the battle.
        place.CurrentNodeState = NodeState.PreBattleDialogueSeen;
        var region = place.CurrentRegionNumber.ToString(CultureInfo.InvariantCulture);
        return new BattlePlan((BattleType)request.BattleType, region, request.BattleId, enemies, energy)
        {
            AlphaHp = place.AlphaStoredHp,
            AlphaDamageDealt = place.AlphaDamageDealt,
            ValidTiles = BattleUtil.GetExplorationTiles(place),
            Promised = player.Content.Rewards.GetEntityByName(RewardsDatabase.NameOfVisible(request.BattleId, place.CurrentExplorationMode)),
        };
    }

    /// <summary>
    /// EndBattle gives an empty payload if the player has left this node or won it meanwhile, so a
    /// late result pays nothing twice.
    /// </summary>
    public override RewardPayload End(Player player, StartedBattle battle, BattleEndData result) =>
        player.Map.EndBattle(battle.BattleId, result.IsPlayerVictory, result.AlphaDealtDamage);

    public override void Describe(Player player, BattleEndResponse answer) => answer.ExplorationState = player.State.Exploration;
}
