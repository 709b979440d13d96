using System.Text;
using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What the player has at one moment, as far as only deeds change it. Two of them are equal when no deed lies between.</summary>
public sealed record Belongings
{
    private readonly string _summary;

    private Belongings(string summary) => _summary = summary;

    public static Belongings OfPlayer()
    {
        var player = ApplicationFacade.GetModel<PlayerModel>();
        var summary = new StringBuilder();
        summary.AppendJoin(' ', player.CaptureResources().Where(held => held.Value != 0 && !GrowsByItself(held.Key)).OrderBy(held => held.Key));
        summary.AppendJoin(' ', player.GetTrusts().Where(trust => trust.Value != 0).OrderBy(trust => trust.Key));
        summary.AppendJoin(' ', player.Dragons.PlayerDragons.Values.Select(own => $"{own.Uid} {own.Level} {own.Tier} {own.AbilityRank} {own.ExpPoints}").Order());
        return new Belongings(summary.ToString());
    }

    public override string ToString() => _summary;

    private static bool GrowsByItself(ResourceType type) =>
        type is ResourceType.PuzzleEnergy or ResourceType.GuildEnergy or ResourceType.PvPEnergy or ResourceType.ArenaReroll or ResourceType.Trophy;
}
