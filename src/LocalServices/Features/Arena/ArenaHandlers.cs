/*
 * Turns the game's arena requests into calls on player.Arena and packs the resulting state into
 * the answers. The rules themselves lie behind player.Arena and its Duels; what matters here is
 * the order of calls, since state is read after the call that may change it. A battle is joined or
 * rejoined, kept alive and ended by its loop id. At the end of a season, one request asks whether
 * it is over and another carries the end out.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;

namespace Kelvar.LocalServices.Features;

internal sealed class GetArenaStorageHandler : PlayerCommandHandler<GetArenaStorageRequest, GetArenaStorageResponse>
{
    protected override GetArenaStorageResponse Handle(GetArenaStorageRequest request, Player player)
    {
        // Runs before the answer is put together, so the game gets the state that KeepUp leaves
        // behind.
        player.Arena.KeepUp();
        return new() { Private = player.Arena.Own, Remote = player.Arena.Shared, UpdatedResources = player.Game.Resources };
    }
}

internal sealed class SetDefenseTeamHandler : PlayerCommandHandler<SetDefenseTeamRequest, SetDefenseTeamResponse>
{
    protected override SetDefenseTeamResponse Handle(SetDefenseTeamRequest request, Player player)
    {
        player.Arena.SetDefence(request.Team);
        // Moves a rest that is over up to now, but never shortens one that still runs: at 1000, a
        // rest until 400 becomes 1000, and one until 3000 stays.
        player.State.Arena.RestsUntil = Math.Max(player.State.Arena.RestsUntil, player.Now);
        return new();
    }
}

internal sealed class ProtectionUpsellHandler : PlayerCommandHandler<ProtectionUpsellRequest, ProtectionUpsellResponse>
{
    protected override ProtectionUpsellResponse Handle(ProtectionUpsellRequest request, Player player)
    {
        player.Arena.BuyProtection();
        return new() { Private = player.Arena.Own, Remote = player.Arena.Shared, UpdatedResources = player.Game.Resources };
    }
}

internal sealed class ProtectionUpsellSeenHandler : PlayerCommandHandler<ProtectionUpsellSeenRequest, ProtectionUpsellSeenResponse>
{
    protected override ProtectionUpsellSeenResponse Handle(ProtectionUpsellSeenRequest request, Player player)
    {
        // Taken from the server's time, not from the request.
        player.Arena.Own.ProtectionUpsellTimestamp = player.Now;
        return new() { Private = player.Arena.Own };
    }
}

internal sealed class ContinueWinStreakHandler : PlayerCommandHandler<ContinueWinStreakRequest, ContinueWinStreakResponse>
{
    protected override ContinueWinStreakResponse Handle(ContinueWinStreakRequest request, Player player)
    {
        player.Arena.RestoreStreak();
        return new() { PrivateArenaData = player.Arena.Own, UpdateResources = player.Game.Resources };
    }
}

internal sealed class ClaimArenaRewardHandler : PlayerCommandHandler<ClaimArenaRewardRequest, ClaimArenaRewardResponse>
{
    /// <summary>
    /// Initialisers run in the order in which they are written, so the step is claimed before the
    /// resources are read. Keep Rewards first.
    /// </summary>
    protected override ClaimArenaRewardResponse Handle(ClaimArenaRewardRequest request, Player player) =>
        new() { Rewards = player.Arena.ClaimStep(request.TrophyCount), UpdatedResource = player.Game.Resources };
}

internal sealed class JoinArenaLoopHandler : PlayerCommandHandler<JoinArenaLoopRequest, JoinArenaLoopResponse>
{
    /// <summary>
    /// An empty loop id asks for a new battle with the chosen team. Any other leads back into the
    /// battle of that id, and the team index of the request is then ignored. The id must not be
    /// null.
    /// </summary>
    protected override JoinArenaLoopResponse Handle(JoinArenaLoopRequest request, Player player) => request.LoopId.Length == 0
        ? player.Arena.Duels.Join(request.TeamIndex, (ArenaBattleType)request.ArenaBattleType)
        : player.Arena.Duels.Rejoin(request.LoopId, (ArenaBattleType)request.ArenaBattleType);
}

internal sealed class KeepAliveArenaBattleHandler : PlayerCommandHandler<KeepAliveArenaBattleLoopRequest, KeepAliveArenaBattleLoopResponse>
{
    protected override KeepAliveArenaBattleLoopResponse Handle(KeepAliveArenaBattleLoopRequest request, Player player)
    {
        player.Arena.Duels.KeepAlive(request.LoopUuid);
        return new();
    }
}

internal sealed class EndArenaBattleHandler : PlayerCommandHandler<EndArenaBattleLoopRequest, EndArenaBattleLoopResponse>
{
    protected override EndArenaBattleLoopResponse Handle(EndArenaBattleLoopRequest request, Player player) => player.Arena.Duels.End(request.LoopUuid);
}

/// <summary>Sends the season before and then the running one, at which the game redraws.</summary>
internal sealed class GetSeasonsHandler : PlayerCommandHandler<LeaderboardGetSeasonalRequest, LeaderboardGetSeasonalResponse>
{
    protected override LeaderboardGetSeasonalResponse Handle(LeaderboardGetSeasonalRequest request, Player player)
    {
        // The served content must hold this option, as the leaderboard ids of both seasons come
        // from it.
        var ids = SerializationUtils.DeserializeFromObjectJson<OrvaneEnvironmentConfig>(player.World.Content.Served.GetOption(ServedContent.EnvironmentOption)!);
        var season = Season.At(player.Now);
        // Comes before the second command below, which carries the shop's state to the game.
        player.Shop.Arena.Restock();
        // Both seasons travel as commands of their own, and the answer stays empty. Only this one
        // names a season id, that of the season before; only the next one brings the shop.
        player.Tell(new LeaderboardGetSeasonalCommand { SeasonId = season.Previous.Number, SeasonData = Describe(season.Previous, ids.PreviousLeaderboardId) });
        player.Tell(new LeaderboardGetSeasonalCommand { SeasonData = Describe(season, ids.LeaderboardId), Shop = player.Game.ShopState });
        return new();

        // Describes either season; the ladder is made for the season told, so its top players
        // belong to that one and not to the running season.
        ArenaSeasonData Describe(Season told, int leaderboardId) => new()
        {
            SeasonStart = told.Start,
            SeasonDownTime = told.DownTime,
            SeasonEnd = told.End,
            LeaderboardId = leaderboardId,
            TopPlayers = new Ladder(player.World, told).GetTop(),
        };
    }
}

internal sealed class EndSeasonHandler : PlayerCommandHandler<ArenaEndSeasonRequest, ArenaEndSeasonResponse>
{
    protected override ArenaEndSeasonResponse Handle(ArenaEndSeasonRequest request, Player player)
    {
        // Only reports whether the season is over. EndSeason is called by the handler below, once
        // the game confirms.
        player.Tell(new ArenaEndSeasonConfirmCommand { Success = player.Arena.IsSeasonOver });
        return new();
    }
}

internal sealed class ConfirmSeasonEndHandler : PlayerCommandHandler<ArenaEndSeasonConfirmRequest, ArenaEndSeasonConfirmResponse>
{
    protected override ArenaEndSeasonConfirmResponse Handle(ArenaEndSeasonConfirmRequest request, Player player) => player.Arena.EndSeason();
}
