using OmbrelNet.Framework;

namespace OmbrelNet.GameServer.ThirdParty;

/// <summary>The player's identifier at the attribution service.</summary>
public sealed class Adjust
{
    [SfcParameter("aid")]
    public string? Id { get; set; }
}
