using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>What the player's missions count and give, and the chest that their keys open.</summary>
public sealed class MissionBoard(Player player)
{
    public MissionSlots Slots { get; } = new(player.State.Missions, player.Content, player.Now, player.Random);

    public void Renew() => Slots.Renew(player.Game.BuildingState.BuildingsLevels.GetValueOrDefault(BuildingType.Missions));

    public RewardPayload Claim(int slot) =>
        Slots.Claim(slot).RewardGuids.Select(reward => player.Rewards.Give(reward)).Aggregate(new RewardPayload(), RewardGiver.Add);

    public RewardPayload OpenChest()
    {
        if (!Slots.IsChestReady)
        {
            throw new BackendException(ErrorType.MissionCollectChestNotReady, "The chest isn't ready yet.");
        }

        player.Wallet.Spend(ResourceType.HallrimKeys, Slots.Chest.RequiredKeys, ErrorType.MissionCollectNotEnoughKeys);
        player.State.Missions.LastChestClaimTime = player.Now;
        return player.Rewards.Give(player.Game.SubscriptionData.IsSubscribed() ? Slots.Chest.VipRewardGuid : Slots.Chest.RewardGuid);
    }

    /// <summary>Counts something that the player has done for the missions that ask for it.</summary>
    /// <param name="isMeant">Whether a mission's variables after its amount fit.</param>
    public void Count(MissionType type, int amount = 1, Func<IReadOnlyList<string>, bool>? isMeant = null)
    {
        var changed = Slots.All.FindAll(mission => mission.MissionType == type && mission.MissionClaimTime == 0
            && !MissionSlots.IsComplete(mission) && (isMeant?.Invoke(mission.RawVariables[1..]) ?? true));
        if (amount > 0 && changed.Count > 0)
        {
            changed.ForEach(mission => mission.CurrentCount += amount);
            player.Tell(new MissionsUpdated { Missions = Slots.All });
        }
    }
}
