/*
 * Runs a member's attack on the guild's raid alpha as a battle. Plan demands a seat in the raid's
 * loop and sets the energy cost and the alpha's health. End hands the dealt damage to the raid
 * through Strike, counts the mission and pays the keys for taking part. The bonus for a finished
 * raid is claimed separately, but goes through GiveKeys too, so those keys also count for the
 * mission.
 */
using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>A member's attack on the guild's alpha. Its damage is what the checked moves have dealt, and counts when the battle ends.</summary>
internal sealed class RaidBattles : BattleKind
{
    public static RewardPayload GiveKeys(Player player, int keys)
    {
        player.Missions.Count(MissionType.EarnAlphaKeys, keys);
        return player.Rewards.Give(new Gift { Resource = ResourceType.AlphaKeys, Amount = keys });
    }

    public override bool Covers(BattleType type) => type == BattleType.WorldAlpha;

    public override BattlePlan Plan(Player player, GetBattleRequest request)
    {
        if (player.World.RaidLoops.FindLoop(player.Account.Id) == null)
        {
            throw new CommandException("The player is not in the loop of a raid.", ErrorType.GuildAlphaEventLoopJoinFailed);
        }

        // The answer to a start may have been lost, and the alpha have fallen since.
        var isBegun = player.Battles.IsWaitingForResend(request.BattleId);
        // A raid that is no longer in progress is still accepted for a resent start, but one that
        // the guild's raids don't hold is refused even then.
        if (GuildRaids.Of(player)?.Find(request.BattleId) is not { } raid || (raid.State != WorldAlphaState.InProgress && !isBegun))
        {
            throw new CommandException($"The raid {request.BattleId} is not running.", ErrorType.GuildAlphaEventValidationFailed);
        }

        var energy = new BattleModel.BattleEnergyCost(ResourceType.GuildEnergy, player.Content.Options.AlphaConfig!.WorldAlphaBattleCost);
        // The dealt damage stops one short of the health, so that the battle starts with at least
        // 1 left: with 1000 health and 1200 dealt, it is 999.
        return new BattlePlan(BattleType.WorldAlpha, "", request.BattleId, player.Content.Battles.GetBattleById(raid.AlphaId)!, energy)
        {
            AlphaHp = (int)raid.AlphaHp,
            AlphaDamageDealt = (int)Math.Min(raid.TotalDamage, raid.AlphaHp - 1),
        };
    }

    public override void PayContinue(Player player, StartedBattle battle, ContinueBattleResponse answer) =>
        throw new CommandException("An attack on a raid's alpha has been counted, and can't be taken up again.", CommandException.ServerError);

    public override RewardPayload End(Player player, StartedBattle battle, BattleEndData result)
    {
        // Whoever has left the guild meanwhile gets an empty payload, and neither keys nor mission
        // progress.
        if (GuildRaids.Of(player) is not { } raids || raids.Find(battle.BattleId) is not { } raid)
        {
            return new RewardPayload();
        }

        // The last argument is the health left by the battle's own figures, not the raid's present
        // ones: 1000 with 400 dealt gives 600.
        raids.Strike(raid, player.Account.Id, result.AlphaDealtDamage, battle.AlphaHp - battle.AlphaDamageDealt);
        player.Missions.Count(MissionType.WorldAlphaParticipate);
        return GiveKeys(player, player.Content.Options.AlphaConfig!.NumParticipationKeys);
    }
}
