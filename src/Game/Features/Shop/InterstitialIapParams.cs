namespace Kelvar;

/// <summary>The wish to buy the offer of an interstitial.</summary>
/// <param name="OfferId">What is bought.</param>
/// <param name="ParentOffer">The multi-offer that it belongs to, if any.</param>
/// <param name="IsHardcash">Whether it costs real money.</param>
/// <param name="Callback">Runs when it is paid.</param>
/// <param name="RewardSequenceCallback">Runs when the player has seen its rewards.</param>
public readonly record struct InterstitialIapParams(string OfferId, string? ParentOffer, bool IsHardcash, Action? Callback, Action? RewardSequenceCallback);
