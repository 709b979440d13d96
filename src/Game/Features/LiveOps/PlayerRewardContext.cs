using Kelvar.Data;

namespace Kelvar;

/// <summary>Lets rewards be shown as the server would give them now: by the player's level, and with the extras of running events.</summary>
public sealed class PlayerRewardContext(PlayerModel player, BrimloModel events) : IRewardContext
{
    public int PlayerLevel => player.GetCurrentLevel();

    public IEnumerable<(string Trigger, string Bonus)> BonusRewards =>
        from live in events.RewardEvents
        where live.Actual.IsActive()
        from pair in live.Rewards
        where pair is { TriggerRewardGuid: not null, BonusRewardGuid: not null }
        select (pair.TriggerRewardGuid!, pair.BonusRewardGuid!);
}
