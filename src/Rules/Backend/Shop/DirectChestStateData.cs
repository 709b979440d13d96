using Kelvar.Data.OnlineOptions;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The chests that are on sale now.</summary>
public sealed class DirectChestStateData
{
    [SfcParameter("chests")] public List<DirectChestOfferData> Chests { get; set; } = [];
    [SfcParameter("refreshTime")] public long RefreshTime { get; set; }

    /// <summary>When others come by themselves, in Unix milliseconds.</summary>
    public long GetNextRefresh(ShopConfig? options) => RefreshTime + ((options?.DirectChestsRefreshTimeInHours ?? 0) * TimeSpan.MillisecondsPerHour);
}

public sealed class DirectChestOfferData
{
    [SfcParameter("directChestId")] public string OfferID { get; set; } = "";
    [SfcParameter("buyCount")] public int BuyCount { get; set; }
    [SfcParameter("seen")] public bool Seen { get; set; }
}
