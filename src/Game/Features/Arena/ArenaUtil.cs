using System.Globalization;
using Kelvar.Data;
using Kelvar.Engine;
using Social;
using Social.GamerId;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What everyone who shows the arena asks about it.</summary>
public static class ArenaUtil
{
    /// <summary>The first standing of a league. Those above the leagues wear the colours of the highest.</summary>
    public static ArenaStanding GetLeague(ArenaStanding standing) =>
        (ArenaStanding)Math.Min((int)ArenaDatabase.GetLowestTierForStanding(standing), (int)ArenaStanding.Crystal1);

    /// <summary>As the tables of icons and colours spell it; empty for no standing.</summary>
    public static string GetLeagueName(ArenaStanding standing) => ArenaModel.GetTier(standing) == 0 ? "" : GetLeague(standing).ToString()[..^1];

    public static Sprite? GetLeagueImage(ArenaStanding standing) => GetIcon($"{GetLeagueName(standing)}_League");

    public static Color GetBannerColor(ArenaStanding standing) => GetLeagueName(standing) is { Length: > 0 } name ? Swatches.Arena.GetLeagueColor(name) : Color.White;

    /// <summary>The chest that a step of the trophy road gives, if it gives one.</summary>
    public static RewardTypeData? GetChest(ArenaStandingData step) =>
        RewardsDatabase.GetRewardTypeData(RewardsDatabase.Get().GetEntity(step.RewardGuid)) is { IsChest: true } chest ? chest : null;

    /// <summary>Whether a step's reward rises from its place on the trophy road, and needs no show of its own.</summary>
    public static bool IsShownOnRoad(ArenaStandingData step, RewardPayload rewards) => GetChest(step) == null && rewards.IsSingleResource;

    public static Sprite? GetIcon(string id) => AssetDatabase.IconAsset.GetSprite(id)?.LoadSync();

    public static void SetStars(ArenaStanding standing, List<Picture> stars)
    {
        foreach (var (index, star) in stars.Index())
        {
            star.GameObject.Active = index < ArenaModel.GetTier(standing);
            DressStar(star, standing);
        }
    }

    public static void DressStar(Picture star, ArenaStanding standing) =>
        (star.Art, star.Material) = (GetIcon($"{GetLeagueName(standing)}_Star"), AssetDatabase.ArenaStarMaterial.GetMaterial(standing)?.LoadSync());

    /// <summary>The best of the season before, until the player has entered the new one.</summary>
    public static List<ArenaLeaderboardEntryData> GetCorrectLeaderboard()
    {
        var arena = ApplicationFacade.GetModel<ArenaModel>();
        var looksBack = arena.GetSeasonState() is ArenaSeasonState.Invalid or ArenaSeasonState.Unclaimed
            && ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp < arena.SeasonData.SeasonDownTime;
        return (looksBack ? arena.PreviousSeasonData : arena.SeasonData).TopPlayers;
    }

    /// <summary>The first rows, and while the season runs the player among them as he stands now. The model's list stays as it is.</summary>
    public static List<ArenaLeaderboardEntryData> GetLeaderboardToShow(int rows)
    {
        var top = GetCorrectLeaderboard().Take(rows).ToList();
        return ApplicationFacade.GetModel<ArenaModel>().GetSeasonState() == ArenaSeasonState.Active
            ? InsertPlayerIntoLeaderboard(top, SocialManager.Services.GetAccountId(), ArenaModel.Trophies)
            : top;
    }

    /// <summary>He goes before his equals. Who isn't on the list and has less than its last stays out.</summary>
    public static List<ArenaLeaderboardEntryData> InsertPlayerIntoLeaderboard(List<ArenaLeaderboardEntryData> entryList, long playerId, int trophies)
    {
        var isOut = entryList is [.., var last] && trophies < last.Score && !entryList.Exists(entry => entry.Id == playerId);
        return isOut ? entryList :
        [
            .. entryList.Where(entry => entry.Id != playerId).Prepend(new() { Id = playerId, Score = trophies }).OrderByDescending(static entry => entry.Score)
                .Select(static (entry, place) => new ArenaLeaderboardEntryData { Id = entry.Id, Score = entry.Score, Rank = place + 1 }),
        ];
    }

    /// <summary>The plain sum, as for an attacking team.</summary>
    public static int GetArenaTeamPower(IEnumerable<ArenaDragonData> team) =>
        team.Sum(static dragon => DragonDatabase.Get().GetDragonById(dragon.Id)?.GetPowerRating(dragon.Level, dragon.Tier, dragon.AbilityRank) ?? 0);

    public static void RequestMissingNames()
    {
        ArenaModel.UpdateGamerId();
        if (ArenaModel.GamerIdsToRequest())
        {
            SocialManager.Instance.GetManager<GamerIdManager>().RequestGamerIds();
        }
    }

    /// <summary>How long ago the battle ended.</summary>
    public static string GetAge(ArenaBattleData battle) =>
        ApplicationFacade.GetModel<TimeModel>().ToElapsedText(DateTimeOffset.FromUnixTimeMilliseconds(battle.EndTimestamp));

    public static string Number(long amount) => Numbers.Write(amount);

    /// <summary>A gain has its plus; nothing has no sign.</summary>
    public static string Signed(int change) => Numbers.Write($"{change:+#,0;-#,0;0}");

    /// <summary>Lets a timer say what it counts down to, with the time set off in gold.</summary>
    public static void CountDown(TimerComponent timer, string key, long until, Action atZero)
    {
        var left = until - ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;
        timer.SetTime(left * TimeModel.MsToSeconds, atZero, $"{Localization.Get(key)} <style=countdown>{{0}}");
    }

    public static void SetBars(ZazAvadadTopBar.Layout top, ButtonLayout bottom, EnergiesLayout energies = EnergiesLayout.None)
    {
        var bars = ApplicationFacade.GetEventBus<NavigationEventBus>();
        bars.SetTopBarLayout.Invoke(top);
        bars.SetBottomBarLayout.Invoke(bottom, energies, OthersLayout.None);
    }
}
