using Kelvar.Core;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The server has ended the session because the player did nothing for too long.</summary>
[SfcServerEvent("n.session.disconnected")]
public sealed class SessionDisconnectedCommand : SfcServerEvent
{
    public static BusEvent SessionDisconnected { get; } = new();
}
