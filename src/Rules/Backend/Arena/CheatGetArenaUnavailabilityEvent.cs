using Kelvar.Core;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Until when the player cannot be attacked in the arena, in Unix milliseconds.</summary>
[SfcServerEvent("n.arena.unavailability")]
public sealed class CheatGetArenaUnavailabilityEvent : SfcServerEvent
{
    [SfcParameter("unavailability")] public long Time { get; set; }

    public static BusEvent<long> CheatGetArenaUnavailabilityCommand { get; } = new();
}
