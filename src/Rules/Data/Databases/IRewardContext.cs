namespace Kelvar.Data;

/// <summary>What a reward depends on besides the content: the player's level and the events that are running.</summary>
public interface IRewardContext
{
    int PlayerLevel { get; }

    /// <summary>Pairs of a reward and the extra reward that a running event gives with it, both by guid.</summary>
    IEnumerable<(string Trigger, string Bonus)> BonusRewards => [];
}

/// <summary>A player who has just reached a level. The amounts of what that gives are counted from level 0, so each stands at its own level.</summary>
public sealed record LevelReached(int Level) : IRewardContext
{
    public int PlayerLevel => Level + 1;
}

/// <summary>A player at the start of the game, without events.</summary>
public sealed class FirstLevelRewards : IRewardContext
{
    public int PlayerLevel => 1;
}
