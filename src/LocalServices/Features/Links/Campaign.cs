using Kelvar.Data;
using OmbrelNet.GameServer;

namespace Kelvar.LocalServices.Features;

/// <summary>A campaign of content/world/links.yaml, which tells what the fields mean.</summary>
public sealed class Campaign
{
    /// <summary>By code.</summary>
    public static IReadOnlyDictionary<string, Campaign> All => field ??= WorldFile.Read<Dictionary<string, Campaign>>();

    [Refers(To.Letter)] public string Letter { get; set; } = "";
    public DateTime? From { get; set; }
    public DateTime? Until { get; set; }
    public int? Limit { get; set; }
    public bool Disabled { get; set; }

    /// <param name="now">Unix milliseconds.</param>
    /// <param name="redemptions">How many accounts have had it.</param>
    public RewardResponse Judge(long now, int redemptions) => DateTime.UnixEpoch.AddMilliseconds(now) switch
    {
        _ when Disabled => RewardResponse.DisabledCode,
        var time when time < From => RewardResponse.EarlyCodeRedemption,
        var time when time >= Until => RewardResponse.LateCodeRedemption,
        _ when redemptions >= Limit => RewardResponse.CodeRedemptionMaxedOut,
        _ => RewardResponse.Success,
    };
}
