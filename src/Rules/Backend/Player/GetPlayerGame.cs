using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Asks for everything that the server keeps of the player.</summary>
[SfcRequest("n.player.get")]
public sealed class GetPlayerGameRequest : BackendRequest<GetPlayerGameResponse>, IRepeatable
{
    /// <summary>The first time since the game started.</summary>
    [SfcParameter("firstGet")] public bool FirstGet { get; set; }
}

[SfcResponse("n.player.get")]
public sealed class GetPlayerGameResponse : BackendResponse
{
    [SfcParameter("content")] public PlayerGameData Data { get; set; } = new();
}
