using Kelvar.Core;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The server found out whether the player cheats.</summary>
[SfcServerEvent("n.session.cheater")]
public sealed class CheaterCommand : SfcServerEvent
{
    [SfcParameter("isCheater")] public bool IsCheater { get; set; }

    public static BusEvent<bool> CheaterReceived { get; } = new();
}
