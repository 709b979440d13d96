using Kelvar.Core;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The player needs another token to join the loop of a raid.</summary>
[SfcServerEvent("n.guild.alpha_token_expired")]
public sealed class JoinAlphaLoopTokenExpiredCommand : SfcServerEvent
{
    public static BusEvent LoopTokenExpired { get; } = new();
}
