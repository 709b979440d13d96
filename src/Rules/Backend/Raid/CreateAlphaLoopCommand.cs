using Kelvar.Core;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The loop of a raid is open.</summary>
[SfcServerEvent("n.guild.alpha_loop_created")]
public sealed class CreateAlphaLoopCommand : SfcServerEvent
{
    [SfcParameter("luuid")] public string LoopUuid { get; set; } = "";

    public static BusEvent<string> AlphaLoopCreated { get; } = new();
}
