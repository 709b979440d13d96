using System.Text;
using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What the player has at one moment, as far as only deeds change it.</summary>
public sealed class Belongings
{
    private readonly string _summary;
    private readonly long[] _traces;
    private readonly Dictionary<ResourceType, int> _resources;
    private readonly Dictionary<string, int> _trusts;
    private readonly HashSet<string> _dragons;
    private readonly HashSet<string> _kinds;
    private readonly HashSet<ResourceType> _comingIn;

    private Belongings(string summary, PlayerModel player, IEnumerable<ResourceType> comingIn)
    {
        _comingIn = [.. comingIn];
        (_summary, _traces) = (summary, [.. ListTraces(player)]);
        (_resources, _trusts) = (player.CaptureResources(), player.CaptureTrust());
        (_dragons, _kinds) = ([.. player.Dragons.AllDragonUids], [.. player.Dragons.OwnedDragons]);
    }

    /// <param name="comingIn">What his buildings were just handing over. To have more of that is no sign of anything else.</param>
    public static Belongings OfPlayer(params IEnumerable<ResourceType> comingIn)
    {
        var player = ApplicationFacade.GetModel<PlayerModel>();
        var summary = new StringBuilder();
        summary.AppendJoin(' ', player.GetTrusts().Where(trust => trust.Value != 0).OrderBy(trust => trust.Key));
        summary.AppendJoin(' ', player.Dragons.PlayerDragons.Values.Select(own => $"{own.Uid} {own.Level} {own.Tier} {own.AbilityRank} {own.ExpPoints}").Order());
        return new Belongings(summary.ToString(), player, comingIn);
    }

    /// <summary>Whether the player has done something since that moment.</summary>
    public bool ShowsDeedSince(Belongings before) =>
        _summary != before._summary
        || _traces.Zip(before._traces).Any(static trace => trace.First > trace.Second)
        || _resources.Keys.Union(before._resources.Keys).Any(type => ShowsDeedSince(before, type));

    /// <summary>Shows what has come since, where nothing else has.</summary>
    /// <param name="withGoods">Whether that is more than dragons.</param>
    public void ShowGains(bool withGoods)
    {
        var player = ApplicationFacade.GetModel<PlayerModel>();
        var dragons = player.Dragons.AllDragons.Where(dragon => !_dragons.Contains(dragon.Uid)).ToList();
        var resources = player.CaptureResources().Where(held => !GrowsByItself(held.Key)).ToDictionary(held => held.Key, held => held.Value - _resources.GetValueOrDefault(held.Key));
        var trusts = player.CaptureTrust().Where(trust => trust.Value > _trusts.GetValueOrDefault(trust.Key));
        var gains = withGoods
            ? new RewardPayload(resources.Where(static gain => gain.Value > 0).ToDictionary(), dragons, trusts.ToDictionary(), null)
            : new RewardPayload(null, dragons, null, null);
        if (gains.HasRewards)
        {
            ApplicationFacade.GetEventBus<RewardSequenceEventBus>().PlayLate(
                new(gains, dragons.Select(static dragon => dragon.Id).Where(kind => !_kinds.Contains(kind)), _trusts), whenSeen: withGoods ? CelebrateLevel : null);
        }
    }

    /// <summary>
    /// All that is left of what cost nothing and has only brought energy, or a letter because the stores were full. Time takes some of these
    /// back, but never adds to them.
    /// </summary>
    private static IEnumerable<long> ListTraces(PlayerModel player)
    {
        yield return player.CountClaimedSteps();

        // Attackers who fail leave the player medals. Only a new season and what he buys are his own doing.
        yield return player.ArenaData.Private is { PreviousChampion: not 0 } mine ? mine.ClaimedSeasonEnd : 0;
        yield return -player.GetResourceAmount(ResourceType.Medal);
        yield return player.ShopState is { } shop
            ? shop.Offers.Concat(shop.DynamicOffers).SelectMany(static offer => offer.SubOffers.Prepend(offer)).Select(static offer => offer.LastBuyTime).DefaultIfEmpty().Max()
            : 0;
        yield return ApplicationFacade.GetModel<DraftsModel>().DraftsStateData?.DraftBoxes.Values.Sum(static box => box.TotalPulls - box.PullsLeft) ?? 0;
    }

    private bool ShowsDeedSince(Belongings before, ResourceType type)
    {
        var change = _resources.GetValueOrDefault(type) - before._resources.GetValueOrDefault(type);
        return type != ResourceType.Medal && !GrowsByItself(type) && (change < 0 || (change > 0 && !before._comingIn.Contains(type)));
    }

    private void CelebrateLevel()
    {
        var (before, level) = (PlayerModel.GetLevel(_resources.GetValueOrDefault(ResourceType.Xp)), ApplicationFacade.GetModel<PlayerModel>().GetCurrentLevel());
        if (level > before)
        {
            var energy = _resources.GetValueOrDefault(ResourceType.PuzzleEnergy);
            ScreenGate.Report(() => PlayerLevelUpPopupHandler.ShowPopup(PlayerLevelUpPopupHandler.GetLevelUpPayload(level, before, energy), fromBattle: false), otherwise: LevelUp.CountGifts);
        }
    }

    private static bool GrowsByItself(ResourceType type) =>
        type is ResourceType.PuzzleEnergy or ResourceType.GuildEnergy or ResourceType.PvPEnergy or ResourceType.ArenaReroll or ResourceType.Trophy;
}
