using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>A place of the hatchery with the eggs that wait in it.</summary>
public sealed class PlayerHatcherySlotData
{
    /// <summary>The guid of the slot in the content.</summary>
    [SfcParameter("slot_id")] public string Id { get; set; } = "";

    [SfcParameter("start_time")] public long StartTime { get; set; }
    [SfcParameter("rewards")] public List<PlayerSlotRewardData> Rewards { get; set; } = [];

    public void UpdateHatcherySlot(PlayerHatcherySlotData other) => (Id, StartTime, Rewards) = (other.Id, other.StartTime, other.Rewards);

    /// <summary>The egg that is ready last; null in an empty slot.</summary>
    public PlayerSlotRewardData? GetLastAddedReward() => Rewards.MaxBy(reward => reward.EndTime);

    public long GetEndTime() => GetLastAddedReward()?.EndTime ?? StartTime;

    public long GetTotalTime() => GetEndTime() - StartTime;
}
