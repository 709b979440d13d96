using Kelvar.Core;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Whether the player is in the loop of a raid now.</summary>
[SfcServerEvent("n.guild.alpha_loop_joined")]
public sealed class JoinAlphaLoopCommand : SfcServerEvent
{
    [SfcParameter("js")] public bool Success { get; set; }

    public static BusEvent<bool> AlphaLoopJoined { get; } = new();
}
