using Kelvar.Data;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Answers a profile's questions alike for the player and for anybody else.</summary>
public sealed class PlayerProfileModelFacade
{
    public bool IsPlayer { get; set; } = true;

    /// <summary>None until it has been fetched; until then everything about another player is 0.</summary>
    public PublicPlayerProfileModel? PublicPlayerModel { get; set; }

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    public List<PlayerTeamData> GetTeams() => IsPlayer ? Player.GetTeams() : PublicPlayerModel?.Teams ?? [];

    public PlayerDragonData? GetDragons(string dragonUid) =>
        IsPlayer ? Player.Dragons.PlayerDragons.GetValueOrDefault(dragonUid) : PublicPlayerModel?.Dragons.Find(dragon => dragon.Uid == dragonUid);

    public int GetCurrentLevel() => IsPlayer ? Player.GetCurrentLevel() : PublicPlayerModel == null ? 0 : PlayerModel.GetLevel((int)PublicPlayerModel.Xp);

    public long GetXp() => IsPlayer ? Player.Exp : PublicPlayerModel?.Xp ?? 0;

    public int GetCurrentlySelectedTeamIndex() => IsPlayer ? Player.CurrentlySelectedTeamIndex : 0;

    public bool IsVip() => IsPlayer ? Player.SubscriptionData?.IsSubscribed() == true : PublicPlayerModel is { } other && PlayerInfo.GetPlayer(other.AccountId).IsVip;

    public int GetTrophies() => IsPlayer ? Player.GetResourceAmount(ResourceType.Trophy) : PublicPlayerModel?.ArenaTrophies ?? 0;

    public int GetDefensivePower() => IsPlayer
        ? ArenaModel.GetArenaTeamPower([.. (Player.ArenaData.Private?.DefensiveTeam ?? []).Select(member => GetDragons(member.Uid))])
        : PublicPlayerModel?.DefensivePower ?? 0;

    /// <summary>Only of the player is it known which league they can't fall out of.</summary>
    public ArenaStanding GetStanding() => IsPlayer
        ? ArenaDatabase.Get().GetArenaStandingDataForSeason(GetTrophies(), Player.ArenaData.Remote?.HighScoreSeason ?? 0)?.Standing ?? ArenaStanding.None
        : ArenaDatabase.Get().GetStandingByTrophyCount(GetTrophies());
}
