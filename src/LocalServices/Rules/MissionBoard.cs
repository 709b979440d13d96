/*
 * Runs the mission slots kept in the player's MissionsStorage, where the index in the list is the
 * slot and a MissionClaimTime of 0 means not yet claimed. Renew fills slots through Draw, Count
 * raises progress until IsComplete holds, and Claim then gives the rewards but leaves the mission
 * in its slot until the next Renew replaces it. Reroll swaps an unfinished mission, and OpenChest
 * takes keys for the chest of the current difficulty; both have a wait, reckoned in milliseconds.
 */
using System.Globalization;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.LocalServices.GameServer;

namespace Kelvar.LocalServices.Rules;

/// <summary>The player's missions: one for each level of the missions building, and the chest that their keys open.</summary>
public sealed class MissionBoard(Player player)
{
    private const long Minute = 60_000;

    private MissionsStorage Storage => player.State.Missions;

    private List<ServerMissionData?> Missions => Storage.CurrentPlayerMissions;

    private MissionsConfig Config => player.Content.Options.MissionsConfig!;

    public List<ServerMissionData> All => [.. Missions.OfType<ServerMissionData>()];

    public int RequiredKeys => Config.ChestConfigs![(int)Storage.CurrentDifficulty].RequiredKeys;

    /// <summary>Puts new missions where there is none yet or a claimed one.</summary>
    public void Renew()
    {
        // Without the building this is 0 and no slot is added. The list only grows here, so a slot
        // once made stays.
        var slots = player.Game.BuildingState.BuildingsLevels.GetValueOrDefault(BuildingType.Missions);
        while (Missions.Count < slots)
        {
            Missions.Add(null);
        }

        for (var slot = 0; slot < Missions.Count; slot++)
        {
            // The pattern fails for null as well as for a claim time other than 0, so empty and
            // claimed slots are drawn anew while open missions keep their progress.
            if (Missions[slot] is not { MissionClaimTime: 0 })
            {
                Missions[slot] = Draw(slot, without: null);
            }
        }
    }

    /// <summary>
    /// Setting the claim time starts the chest's whole wait anew with each choice. Missions already
    /// drawn keep their goals and rewards; the new difficulty counts from the next draw.
    /// </summary>
    public void Choose(MissionDifficulty difficulty) =>
        (Storage.CurrentDifficulty, Storage.LastChestClaimTime) = (difficulty, player.Now);

    public void Reroll(int slot)
    {
        // One wait holds for all slots together: with a delay of 5, the next reroll is allowed
        // from 300,000 ms after the last one.
        if (player.Now < Storage.LastReroll + (Config.RerollMinuteDelay * Minute))
        {
            throw new CommandException("Can't reroll mission yet", ErrorType.MissionRerollNotReady);
        }

        var mission = Find(slot);
        if (mission.MissionClaimTime > 0)
        {
            throw new CommandException("Can't reroll a claimed mission", ErrorType.MissionRerollAlreadyClaimed);
        }

        if (IsComplete(mission))
        {
            throw new CommandException("Can't reroll a completed mission, it should be claimed instead", ErrorType.MissionRerollAlreadyCompleted);
        }

        // Leaving out the old type keeps the same kind from coming straight back. The wait starts
        // after the draw, so a draw that throws doesn't use up the reroll.
        Missions[slot] = Draw(slot, mission.MissionType);
        Storage.LastReroll = player.Now;
    }

    public RewardPayload Claim(int slot)
    {
        var mission = Find(slot);
        if (mission.MissionClaimTime > 0)
        {
            throw new CommandException("Mission is already claimed", ErrorType.MissionClaimAlreadyClaimed);
        }

        if (!IsComplete(mission))
        {
            throw new CommandException("Mission requirements haven't been met yet", ErrorType.MissionClaimRequirementsNotMet);
        }

        mission.MissionClaimTime = player.Now;
        return mission.RewardGuids.Select(reward => player.Rewards.Give(reward)).Aggregate(new RewardPayload(), RewardGiver.Add);
    }

    public RewardPayload OpenChest()
    {
        if (player.Now < Storage.LastChestClaimTime + (Config.ChestMinuteDelay * Minute))
        {
            throw new CommandException("The chest isn't ready yet.", ErrorType.MissionCollectChestNotReady);
        }

        // Comes before the claim time and the reward: when the wallet throws, the wait doesn't
        // start anew and no chest is given.
        player.Wallet.Spend(ResourceType.HallrimKeys, RequiredKeys, ErrorType.MissionCollectNotEnoughKeys);
        Storage.LastChestClaimTime = player.Now;
        var chest = Config.ChestConfigs![(int)Storage.CurrentDifficulty];
        return player.Rewards.Give(player.Game.SubscriptionData.IsSubscribed() ? chest.VipRewardGuid : chest.RewardGuid);
    }

    /// <summary>Counts something that the player has done for the missions that ask for it.</summary>
    /// <param name="isMeant">Whether a mission's variables after its amount fit.</param>
    public void Count(MissionType type, int amount = 1, Func<IReadOnlyList<string>, bool>? isMeant = null)
    {
        // The variable at index 0 is the goal, so isMeant sees those from index 1 on. The whole
        // amount is added even past the goal: 9 of 10 plus 5 makes 14, and later calls pass that
        // mission over.
        var changed = All.FindAll(mission => mission.MissionType == type && mission.MissionClaimTime == 0 && !IsComplete(mission)
            && (isMeant?.Invoke(mission.RawVariables[1..]) ?? true));
        if (amount > 0 && changed.Count > 0)
        {
            changed.ForEach(mission => mission.CurrentCount += amount);
            player.Tell(new MissionsUpdated { Missions = All });
        }
    }

    private static bool IsComplete(ServerMissionData mission) =>
        mission.CurrentCount >= int.Parse(mission.RawVariables[0], CultureInfo.InvariantCulture);

    /// <summary>
    /// A negative slot, one past the end and one that is still empty all end in this same error.
    /// </summary>
    private ServerMissionData Find(int slot) => Missions.ElementAtOrDefault(slot)
        ?? throw new CommandException("Mission index is out of range", ErrorType.MissionClaimInvalidMission);

    private string GuidOf(string reward) => player.Content.Rewards.GetEntityByName(reward)?.Guid
        ?? throw new InvalidDataException($"The content has no reward \"{reward}\".");

    private ServerMissionData Draw(int slot, MissionType? without)
    {
        // Slots count from 0 but levels from 1, so slot 0 takes its mission types from level 1.
        var building = player.Content.Buildings.GetBuildingByLevel<MissionsBuildingData>(slot + 1);
        var types = (building?.Slot?.MissionTypes ?? []).Where(type => type.Key != without).ToList();
        var mission = MissionUtils.GenerateNewMission(player.Content, types, Storage.CurrentDifficulty, player.Now, player.Random);
        // The rewards are settled at the draw, so a name that the content lacks throws here and
        // not when the player claims.
        mission.RewardGuids = [GuidOf($"mission {Storage.CurrentDifficulty}"), GuidOf("mission key")];
        return mission;
    }
}
