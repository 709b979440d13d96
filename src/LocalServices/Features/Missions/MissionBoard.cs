using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>What the player's missions count and give, and the chest that their keys open.</summary>
public sealed class MissionBoard(Player player)
{
    /// <summary>Milliseconds for which a claimed mission keeps its slot.</summary>
    public const long RenewalPause = 60_000;

    private MissionsUpdated? _news;

    public MissionSlots Slots { get; } = new(player.State.Missions, player.Content, player.Now, player.Random, new MissionChances(player).CanBeDone);

    private MissionsStorage State => player.State.Missions;

    /// <summary>Fills the slots that are empty, or whose mission was claimed a while ago.</summary>
    public void Renew()
    {
        Slots.Renew(player.Game.BuildingState.BuildingsLevels.GetValueOrDefault(BuildingType.Missions), RenewalPause);
        MissionRenewal.Plan(player);
    }

    public RewardPayload Claim(int slot)
    {
        player.Rewards.Source = RewardSource.Mission;
        var rewards = Slots.Claim(slot).RewardGuids.Select(reward => player.Rewards.Give(reward)).Aggregate(new RewardPayload(), RewardPayload.Add);
        Count(MissionType.CompleteMission);
        MissionRenewal.Plan(player);
        return rewards;
    }

    public RewardPayload OpenChest()
    {
        if (!Slots.IsChestReady)
        {
            throw new BackendException(ErrorType.MissionCollectChestNotReady, "The chest isn't ready yet.");
        }

        var chest = Slots.Chest;
        player.Wallet.Spend(ResourceType.HallrimKeys, chest.RequiredKeys, ErrorType.MissionCollectNotEnoughKeys);

        // Who never gets to choose keeps the difficulty, but for that of the very first chest.
        Slots.Choose(State.CurrentDifficulty == MissionDifficulty.Tutorial ? MissionDifficulty.Easy : State.CurrentDifficulty);
        State.AwaitsChoice = true;
        player.Rewards.Source = RewardSource.HallrimChest;
        return player.Rewards.Give(player.Game.SubscriptionData.IsSubscribed() ? chest.VipRewardGuid : chest.RewardGuid);
    }

    /// <summary>Once for each chest. A choice that comes again, because its answer was lost, changes nothing.</summary>
    public void Choose(MissionDifficulty difficulty)
    {
        var (easier, tougher) = MissionUtils.GetOfferedDifficulties(State.CurrentDifficulty);
        if (State.AwaitsChoice ? difficulty != easier && difficulty != tougher : difficulty != State.CurrentDifficulty)
        {
            throw new CommandException($"The difficulty {difficulty} is not on offer.", CommandException.ServerError);
        }

        (State.CurrentDifficulty, State.AwaitsChoice) = (difficulty, false);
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
            Announce();
        }
    }

    /// <summary>The player is told once, however much a command has changed.</summary>
    public void Announce()
    {
        if (_news == null)
        {
            player.Tell(_news = new MissionsUpdated());
        }

        _news.Missions = Slots.All;
    }
}
