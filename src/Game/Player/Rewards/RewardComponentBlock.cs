using Kelvar.Data;

namespace Kelvar;

/// <summary>The entries of a list of rewards, each of which is shown as one icon.</summary>
public static partial class RewardComponentBlock
{
    /// <summary>Stands for an amount that isn't told.</summary>
    public const int NoAmount = -1;

    public abstract record BaseReward(int Amount);

    /// <summary>A time in which nobody attacks the player in the arena.</summary>
    public sealed record Protection() : BaseReward(0);

    /// <param name="AvailableAmount">What the player has of it.</param>
    public sealed record ResourceReward(ResourceType Type, int Amount, int AvailableAmount = NoAmount) : BaseReward(Amount);

    /// <summary>Any scale of the same grade.</summary>
    public sealed record RandomScaleReward(ResourceType Type) : BaseReward(NoAmount);

    public sealed record RandomSheepReward(DragonRarity Rarity, int Amount) : BaseReward(Amount);

    public sealed record RandomDragonReward(int Amount) : BaseReward(Amount);

    public sealed record TrustReward(int Amount) : BaseReward(Amount);
}
