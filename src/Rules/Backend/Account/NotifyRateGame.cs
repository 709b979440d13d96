using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Notes whether the player chose to rate the game.</summary>
[SfcRequest("n.game.rate")]
public sealed class NotifyRateGameRequest : BackendRequest<NotifyRateGameResponse>, IRepeatable
{
    [SfcParameter("rated")] public bool Rated { get; set; }
}

[SfcResponse("n.game.rate")]
public sealed class NotifyRateGameResponse : BackendResponse
{
    [SfcParameter("account")] public AccountData Account { get; set; } = new();
}
