using System.Text;
using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What the player has at one moment, as far as only deeds change it. Two of them are equal when no deed lies between.</summary>
public sealed record Belongings
{
    private readonly string _summary;
    private readonly Dictionary<ResourceType, int> _resources;
    private readonly Dictionary<string, int> _trusts;
    private readonly HashSet<string> _dragons;
    private readonly HashSet<string> _kinds;

    private Belongings(string summary, PlayerModel player)
    {
        _summary = summary;
        (_resources, _trusts) = (player.CaptureResources(), player.CaptureTrust());
        (_dragons, _kinds) = ([.. player.Dragons.AllDragonUids], [.. player.Dragons.OwnedDragons]);
    }

    public static Belongings OfPlayer()
    {
        var player = ApplicationFacade.GetModel<PlayerModel>();
        var summary = new StringBuilder();
        summary.AppendJoin(' ', player.CaptureResources().Where(held => held.Value != 0 && !GrowsByItself(held.Key)).OrderBy(held => held.Key));
        summary.AppendJoin(' ', player.GetTrusts().Where(trust => trust.Value != 0).OrderBy(trust => trust.Key));
        summary.AppendJoin(' ', player.Dragons.PlayerDragons.Values.Select(own => $"{own.Uid} {own.Level} {own.Tier} {own.AbilityRank} {own.ExpPoints}").Order());

        // With full stores, all that such a step has brought is a letter.
        summary.Append(' ').Append(player.CountClaimedSteps());
        return new Belongings(summary.ToString(), player);
    }

    public bool Equals(Belongings? other) => other?._summary == _summary;

    public override int GetHashCode() => _summary.GetHashCode(StringComparison.Ordinal);

    public override string ToString() => _summary;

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

    private void CelebrateLevel()
    {
        var (before, level) = (PlayerModel.GetLevel(_resources.GetValueOrDefault(ResourceType.Xp)), ApplicationFacade.GetModel<PlayerModel>().GetCurrentLevel());
        if (level > before)
        {
            ScreenGate.Report(() => PlayerLevelUpPopupHandler.ShowPopup(PlayerLevelUpPopupHandler.GetLevelUpPayload(level, before), fromBattle: false), otherwise: static () => { });
        }
    }

    private static bool GrowsByItself(ResourceType type) =>
        type is ResourceType.PuzzleEnergy or ResourceType.GuildEnergy or ResourceType.PvPEnergy or ResourceType.ArenaReroll or ResourceType.Trophy;
}
