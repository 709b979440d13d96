using Kelvar.Core;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>A service that raids depend on did not work.</summary>
[SfcServerEvent("n.guild.alpha_outside_service_error")]
public sealed class GuildOutsideServiceFailedCommand : SfcServerEvent
{
    [SfcParameter("error", optional: true)] public BackendError? Error { get; set; }

    public static BusEvent<BackendError?> OutsideServiceFailed { get; } = new();
}
