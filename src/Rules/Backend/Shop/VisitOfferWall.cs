using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Asks what the offer wall has for the player.</summary>
[SfcRequest("n.offerwall.visit")]
public sealed class VisitOfferWallRequest : BackendRequest<VisitOfferWallResponse>, IRepeatable
{
    /// <summary>Whether to take it, if it is there.</summary>
    [SfcParameter("collect")] public bool Collect { get; set; }
}

[SfcResponse("n.offerwall.visit")]
public sealed class VisitOfferWallResponse : BackendResponse
{
    [SfcParameter("runes")] public int Runes { get; set; }

    /// <summary>In Unix milliseconds; past while a gift is waiting.</summary>
    [SfcParameter("next")] public long NextGiftTime { get; set; }
}
