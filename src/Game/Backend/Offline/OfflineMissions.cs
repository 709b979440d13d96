/*
 * Answers the mission commands from the local save file. Play is the way in: the constructor is
 * private, so each command runs on a new instance, with the server time read as that instance is
 * built, and the save file is written once the command has returned. The command methods change
 * the missions through MissionSlots, then build the answer from the slots and from the storage
 * that both share, so the change has to come before the reading.
 */
using Kelvar.Data;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar.Net;

/// <summary>The missions of the save file, played by the server's rules.</summary>
internal sealed class OfflineMissions
{
    private readonly MissionsStorage _storage = ApplicationFacade.GetResource<LocalSaveFile>().MissionsStorage;
    private readonly PlayerModel _player = ApplicationFacade.GetModel<PlayerModel>();
    private readonly MissionSlots _slots;

    private OfflineMissions() => _slots = new MissionSlots(
        _storage, DatabaseManager.Content, ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp, Random.Shared);

    /// <summary>Carries out a command and keeps what it has changed. One that is refused changes nothing.</summary>
    public static SfcResponse Play(Func<OfflineMissions, SfcResponse> command)
    {
        // An exception from the command goes on to the caller and skips the Save below.
        var response = command(new OfflineMissions());
        ApplicationFacade.GetResource<LocalSaveFile>().Save();
        return response;
    }

    public SfcResponse Get()
    {
        // Renewing comes first, as the answer below reads the slots and the storage. A missions
        // building without an entry counts with the default level instead of throwing.
        _slots.Renew(_player.BuildingsState.BuildingsLevels.GetValueOrDefault(BuildingType.Missions));
        return new GetPlayerMissionsResponse
        {
            RawDifficulty = (int)_storage.CurrentDifficulty,
            RequiredKeys = _slots.Chest.RequiredKeys,
            ChestClaimTime = _storage.LastChestClaimTime,
            Missions = _slots.All,
            LastRerollTimestamp = _storage.LastReroll,
        };
    }

    public SfcResponse Choose(MissionDifficulty difficulty)
    {
        _slots.Choose(difficulty);
        return new ChooseMissionDifficultyResponse
        {
            ChestClaimTime = _storage.LastChestClaimTime,
            RequiredKeys = _slots.Chest.RequiredKeys,
            RawDifficulty = (int)difficulty,
        };
    }

    public SfcResponse Reroll(int slot)
    {
        _slots.Reroll(slot);
        return new RerollMissionResponse { LastRerollTimestamp = _storage.LastReroll, UpdatedMissions = _slots.All };
    }

    public SfcResponse Claim(int slot)
    {
        // The claim yields the mission, whose reward ids are split into amounts per resource. The
        // totals below are what the player model holds plus the reward: 100 held and 20 won are
        // reported as 120.
        var rewards = DatabaseManager.Content.Rewards.SplitFlattenReward(_slots.Claim(slot).RewardGuids).Resources;
        return new ClaimMissionResponse
        {
            UpdatedMissions = _slots.All,
            Rewards = new RewardPayload { RawResourcesGiven = rewards.ToDictionary(reward => (int)reward.Key, reward => reward.Value) },
            UpdatedResources =
            [
                .. rewards.Select(reward => new ResourceData { Type = reward.Key, Amount = _player.GetResourceAmount(reward.Key) + reward.Value }),
            ],
        };
    }
}
