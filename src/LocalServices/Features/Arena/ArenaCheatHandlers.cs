/*
 * Lets cheats set a player's arena state directly: trophies, streak, protection, history, defence,
 * the next opponent and the time of unavailability. The handlers change player.Arena, whose Own
 * and Shared parts go back to the game in the answers. In the first handler, a value that is null
 * in the request leaves the stored one as it is, and both checks come before the first change.
 */
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>Trophies that are named win over a standing.</summary>
internal sealed class CheatSetArenaDataHandler : PlayerCommandHandler<CheatSetArenaDataRequest, CheatSetArenaDataResponse>
{
    protected override CheatSetArenaDataResponse Handle(CheatSetArenaDataRequest request, Player player)
    {
        var (seat, own, shared) = (player.Arena, player.Arena.Own, player.Arena.Shared);
        // Null when no standing was asked for, but also when the number is unknown or means None.
        // The check below tells the two cases apart.
        var step = player.Content.Arena.GetStandings()?.Find(step => (int)step.Standing == request.ArenaStanding && step.Standing != ArenaStanding.None);
        CheatGate.Require(request.ArenaStanding == null || step != null, $"There is no standing {request.ArenaStanding}.");
        // A number that was not sent is null and does not match "< 0", so only those that were
        // sent can be refused. Zero passes.
        CheatGate.Require(request is not ({ TrophyCount: < 0 } or { CurrentWinStreak: < 0 }), "Trophies and streaks cannot be negative.");
        own.ClaimedSeasonRewards = request.ResetClaimedRewards ? [] : own.ClaimedSeasonRewards;
        own.CurrentWinStreak = request.CurrentWinStreak ?? own.CurrentWinStreak;
        own.ProtectionUpsellTimestamp = request.ProtectionUpsellSeenTimestamp ?? own.ProtectionUpsellTimestamp;
        shared.ProtectionTimestamp = request.ProtectionTimestamp ?? shared.ProtectionTimestamp;
        shared.BattleHistory = request.BattleHistory ?? shared.BattleHistory;

        // The places of the defence follow from the high score, so they go back with it.
        shared.HighScoreSeason = request.ResetHighestScoreSeason || request.ResetDefenseSlots ? 0 : shared.HighScoreSeason;
        // With neither trophies nor a standing in the request, the present count is set again.
        seat.SetTrophies(request.TrophyCount ?? step?.TrophyCount ?? seat.Trophies);
        if (request.OverwriteDefenseTeam)
        {
            // Comes after the possible reset above, so the places are those of the new high score
            // and not of the old one.
            seat.DefendWithBest(seat.SlotsAt(shared.HighScoreSeason));
        }

        return new() { ArenaPrivateData = own, ArenaRemoteData = shared, UpdatedResource = player.Game.Resources };
    }
}

/// <summary>Makes somebody the next opponent, or without one drops the opponent. A battle that is not to stay active is given up.</summary>
internal sealed class CheatArenaMatchmakingHandler : PlayerCommandHandler<CheatArenaMatchmakingRequest, CheatArenaMatchmakingResponse>
{
    protected override CheatArenaMatchmakingResponse Handle(CheatArenaMatchmakingRequest request, Player player)
    {
        var seat = player.Arena;
        // Only false gives the battle up; any other value leaves it alone.
        if (request.ActiveBattle == false)
        {
            seat.Duels.Abandon();
        }

        // Cleared in either case, so without an account the answer shows no opponent.
        seat.Own.MatchmakingData = null;
        if (request.AccountId is { } accountId)
        {
            seat.Matchmaker.Set(seat.Matchmaker.Load(accountId));
        }

        return new() { PrivateArenaData = seat.Own };
    }
}

internal sealed class CheatArenaUnavailabilityHandler : PlayerCommandHandler<CheatGetArenaUnavailabilityRequest, BackendResponse>
{
    protected override BackendResponse Handle(CheatGetArenaUnavailabilityRequest request, Player player)
    {
        // The later time counts: protection at 2000 and rest until 5000 tell the game 5000. It
        // travels as an event, since the answer itself is empty.
        player.Tell(new CheatGetArenaUnavailabilityEvent { Time = Math.Max(player.Arena.Shared.ProtectionTimestamp, player.State.Arena.RestsUntil) });
        return new();
    }
}
