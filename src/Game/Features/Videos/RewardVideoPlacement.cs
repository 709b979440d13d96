namespace Kelvar;

/// <summary>What the network of the videos reports of one that was watched to its end.</summary>
/// <param name="RewardName">-1 when the network's name for it is no number.</param>
public sealed record RewardVideoPlacement(string PlacementName, int RewardName, int RewardQuantity);
