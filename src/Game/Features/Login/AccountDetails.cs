namespace Kelvar;

/// <summary>One of the accounts between which the player chooses.</summary>
public sealed record AccountDetails(long AccountId, long PlayerLevel, string CustomerKey, string GamerId);
