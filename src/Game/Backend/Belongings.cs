using System.Text;
using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What the player has at one moment, as far as only deeds change it. Two of them are equal when no deed lies between.</summary>
public sealed record Belongings
{
    private readonly string _summary;

    private readonly HashSet<string> _dragons;
    private readonly HashSet<string> _kinds;

    private Belongings(string summary, PlayerModel player)
    {
        _summary = summary;
        (_dragons, _kinds) = ([.. player.Dragons.AllDragonUids], [.. player.Dragons.OwnedDragons]);
    }

    public static Belongings OfPlayer()
    {
        var player = ApplicationFacade.GetModel<PlayerModel>();
        var summary = new StringBuilder();
        summary.AppendJoin(' ', player.CaptureResources().Where(held => held.Value != 0 && !GrowsByItself(held.Key)).OrderBy(held => held.Key));
        summary.AppendJoin(' ', player.GetTrusts().Where(trust => trust.Value != 0).OrderBy(trust => trust.Key));
        summary.AppendJoin(' ', player.Dragons.PlayerDragons.Values.Select(own => $"{own.Uid} {own.Level} {own.Tier} {own.AbilityRank} {own.ExpPoints}").Order());
        return new Belongings(summary.ToString(), player);
    }

    public bool Equals(Belongings? other) => other?._summary == _summary;

    public override int GetHashCode() => _summary.GetHashCode(StringComparison.Ordinal);

    public override string ToString() => _summary;

    /// <summary>Introduces the dragons that have come since, where nothing else has.</summary>
    public void ShowNewDragons()
    {
        var player = ApplicationFacade.GetModel<PlayerModel>();
        var dragons = player.Dragons.AllDragons.Where(dragon => !_dragons.Contains(dragon.Uid)).ToList();
        if (dragons.Count > 0)
        {
            var payload = new RewardSequencePayload(
                new RewardPayload(null, dragons, null, null), dragons.Select(static dragon => dragon.Id).Where(kind => !_kinds.Contains(kind)), player.CaptureTrust());
            ScreenGate.Offer(() => ApplicationFacade.GetEventBus<RewardSequenceEventBus>().Play.Invoke(payload, RewardSequenceStep.PlayAllSteps));
        }
    }

    private static bool GrowsByItself(ResourceType type) =>
        type is ResourceType.PuzzleEnergy or ResourceType.GuildEnergy or ResourceType.PvPEnergy or ResourceType.ArenaReroll or ResourceType.Trophy;
}
