using Kelvar.Core;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>An arena battle was lost without an end.</summary>
[SfcServerEvent("n.arena.lose_battle")]
public sealed class LoseArenaBattleCommmand : SfcServerEvent
{
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("arenaRemote")] public ArenaData.RemoteData Remote { get; set; } = new();
    [SfcParameter("arenaPrivate")] public ArenaData.PrivateData Private { get; set; } = new();

    /// <summary>The player did nothing for too long, rather than that the season is over.</summary>
    [SfcParameter("inactivity")] public bool Inactivity { get; set; }

    public static BusEvent<ArenaData.PrivateData, ArenaData.RemoteData, List<ResourceData>, bool> LoseArenaBattleEvent { get; } = new();
}
