using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The chests that are on sale now.</summary>
public sealed class DirectChestStateData
{
    [SfcParameter("chests")] public List<DirectChestOfferData> Chests { get; set; } = [];
    [SfcParameter("refreshTime")] public long RefreshTime { get; set; }
}

public sealed class DirectChestOfferData
{
    [SfcParameter("directChestId")] public string OfferID { get; set; } = "";
    [SfcParameter("buyCount")] public int BuyCount { get; set; }
    [SfcParameter("seen")] public bool Seen { get; set; }
}
