/*
 * Carries the requests and replies for redeeming a code and for peeking at one. Both requests take
 * the code from RewardCampaign, and the peek reply inherits every field of the redeem reply, so
 * the same code can read either. Only the redeeming request is marked critical.
 */
using OmbrelNet.Framework;

namespace OmbrelNet.GameServer;

/// <summary>What became of a code that a player has entered.</summary>
public enum RewardResponse
{
    [WireName("S")]
    Success = 0,

    [WireName("N")]
    InvalidCode = 1,

    [WireName("R")]
    AlreadyRedeemedCode = 2,

    [WireName("D")]
    DisabledCode = 3,

    [WireName("E")]
    EarlyCodeRedemption = 4,

    [WireName("L")]
    LateCodeRedemption = 5,

    [WireName("B")]
    BlockRedemptionMaxedOut = 6,

    [WireName("C")]
    CodeRedemptionMaxedOut = 7,

    [WireName("A")]
    AccountRedemptionMaxedOut = 8,
}

public enum CampaignType
{
    [WireName("N")]
    ReferralLinkNoRewards = 0,

    [WireName("R")]
    ReferralLinkWithRewards = 1,

    [WireName("C")]
    RedeemableCode = 2,

    /// <summary>
    /// The null gives this value no letter on the wire, unlike the three above.
    /// </summary>
    [WireName(null)]
    InvalidCampaign = 3,
}

public abstract class RewardCampaign<T> : SfcRequest<T>
    where T : SfcResponse
{
    [SfcParameter("k")]
    public string? SecretCode { get; set; }
}

/// <summary>Redeems a code.</summary>
[SfcRequest("c.gc")]
[IsCritical(CriticalLevel.High)]
public sealed class GameRewardCampaignRequest : RewardCampaign<GameRewardCampaignResponse>;

/// <summary>
/// Left unsealed because the peek reply derives from it; a field added here appears in both.
/// </summary>
[SfcResponse("c.gc")]
public class GameRewardCampaignResponse : SfcResponse
{
    [SfcParameter("r")]
    public List<RewardRessource>? Resources { get; set; }

    [SfcParameter("g")]
    public List<string>? GameSpecificRewards { get; set; }

    [SfcParameter("m")]
    public GameServerMap? MetaData { get; set; }

    [SfcParameter("ct")]
    public CampaignType CodeType { get; set; }

    /// <summary>
    /// Starts as Success, the value 0, and IsValid does not look at it. Check that the reply is
    /// valid first, then read the reason here, such as AlreadyRedeemedCode.
    /// </summary>
    [SfcParameter("e")]
    public RewardResponse Response { get; set; }
}

public sealed class RewardRessource
{
    [SfcParameter("t")]
    public long Type { get; set; }

    [SfcParameter("a")]
    public long Amount { get; set; }
}

/// <summary>Looks what a code would give, without redeeming it.</summary>
[SfcRequest("c.gp")]
public sealed class GamePeekRewardCampaignRequest : RewardCampaign<GamePeekRewardCampaignResponse>;

[SfcResponse("c.gp")]
public sealed class GamePeekRewardCampaignResponse : GameRewardCampaignResponse;
