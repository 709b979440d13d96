using Kelvar.Core;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Whether the player's season can be ended now.</summary>
[SfcServerEvent("n.arena.end_season_validate")]
public sealed class ArenaEndSeasonConfirmCommand : SfcServerEvent
{
    [SfcParameter("success")] public bool Success { get; set; }

    public static BusEvent<bool> ArenaEndSeasonReceived { get; } = new();
}
