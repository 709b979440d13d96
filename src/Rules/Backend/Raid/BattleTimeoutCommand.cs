using Kelvar.Core;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The time of a raid battle is up.</summary>
[SfcServerEvent("n.guild.alpha_battle_timeout")]
public sealed class BattleTimeoutCommand : SfcServerEvent
{
    public static BusEvent AlphaBattleTimeout { get; } = new();
}
