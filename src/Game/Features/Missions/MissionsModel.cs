using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The missions as the server has last told them, their chest, and the two clocks. Times are Unix milliseconds.</summary>
public sealed class MissionsModel : IModel
{
    private readonly List<GameMissionDataBase?> _missions = [];

    /// <summary>One for each slot; none where the game can't read it.</summary>
    public IReadOnlyList<GameMissionDataBase?> CurrentMissions => _missions;

    /// <summary>How far each slot was when the screen last showed it.</summary>
    public List<int> OldProgressionValues { get; } = [];

    public bool HasDifferentOldValues { get; set; }

    public long LastRerollTimestamp { get; private set; }

    public long LastChestClaimTimestamp { get; private set; }

    public MissionDifficulty CurrentDifficulty { get; private set; }

    public int RequiredKeys { get; private set; }

    public long NextRerollTimestamp => LastRerollTimestamp + ((Config?.RerollMinuteDelay ?? 0) * TimeModel.MinutesToMsLong);

    public long NextChestClaimTimestamp => LastChestClaimTimestamp + ((Config?.ChestMinuteDelay ?? 0) * TimeModel.MinutesToMsLong);

    public bool CanReroll => Now >= NextRerollTimestamp;

    /// <summary>In milliseconds; not above 0 once the chest's clock has run out.</summary>
    public long ChestTimeLeft => NextChestClaimTimestamp - Now;

    public int Keys => ApplicationFacade.GetModel<PlayerModel>().GetResourceAmount(ResourceType.HallrimKeys);

    public bool IsChestFull => Keys >= RequiredKeys;

    public bool CanOpenChest => IsChestFull && ChestTimeLeft <= 0;

    /// <summary>The missions that are done and have yet to give their key.</summary>
    public int ClaimableCount => _missions.Count(static mission => mission is { Completed: true, Claimed: false });

    private static MissionsConfig? Config => OrvaneConfig.LoadedConfig?.MissionsConfig;

    private static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    public static MissionChestConfig? GetChest(MissionDifficulty difficulty) => Config?.ChestConfigs?.ElementAtOrDefault((int)difficulty);

    public static Entity? GetChestReward(MissionDifficulty difficulty, bool isVip) =>
        RewardsDatabase.Get().GetEntity(isVip ? GetChest(difficulty)?.VipRewardGuid : GetChest(difficulty)?.RewardGuid);

    /// <summary>Whether a resource can be in the chest that the player is working for.</summary>
    public bool Bring(ResourceType resource) =>
        resource == ResourceType.HallrimKeys || RewardsDatabase.Get().CanGive(RewardsDatabase.Get().GetEntity(GetChest(CurrentDifficulty)?.RewardGuid), resource);

    public void UpdateModel(GetPlayerMissionsResponse answer)
    {
        LastChestClaimTimestamp = answer.ChestClaimTime;
        CurrentDifficulty = answer.Difficulty;
        RequiredKeys = answer.RequiredKeys;
        LastRerollTimestamp = answer.LastRerollTimestamp;
        SetMissions(answer.Missions);
    }

    public void UpdateModel(ChooseMissionDifficultyResponse answer)
    {
        LastChestClaimTimestamp = answer.ChestClaimTime;
        CurrentDifficulty = answer.Difficulty;
        RequiredKeys = answer.RequiredKeys;
    }

    public void UpdateModel(RerollMissionResponse answer)
    {
        LastRerollTimestamp = answer.LastRerollTimestamp;
        SetMissions(answer.UpdatedMissions);
    }

    public void UpdateModel(MissionsUpdated push)
    {
        // It may overtake the content at the start of the game, which then asks for the missions anyway.
        if (!DatabaseManager.TryGetDatabase<MissionsDatabase>(out _))
        {
            return;
        }

        var before = _missions.ToList();
        SetMissions(push.Missions);
        var events = ApplicationFacade.GetEventBus<MissionsEventBus>();
        events.UpdateView.Invoke();
        events.QueueCompletedMissions.Invoke([.. before.Zip(_missions).Where(slot => slot is ({ Completed: false }, { Completed: true })).Select(slot => slot.Second!)]);
    }

    public void SetMissions(IEnumerable<ServerMissionData> records)
    {
        if (!HasDifferentOldValues)
        {
            OldProgressionValues.Clear();
            OldProgressionValues.AddRange(_missions.Select(static mission => mission?.CurrentCount ?? 0));
            HasDifferentOldValues = OldProgressionValues.Count > 0;
        }

        _missions.Clear();
        _missions.AddRange(records.Select(GameMissionDataBase.GetFromServerData));
    }

    /// <summary>The server counts strokes only when the player leaves the dragon, but he wants to see at once that they are counted.</summary>
    /// <param name="petted">How many dragons the server hasn't heard of yet.</param>
    public void TellOfPetted(int petted)
    {
        if (ApplicationFacade.GetModel<PlayerModel>().BuildingsState.GetBuildingUnlocked(BuildingType.Missions)
            && _missions.Find(static mission => mission is DragonPetMissionData { Completed: false }) is { } mission)
        {
            var count = mission.CurrentCount + petted;
            ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowBelowDragon(count >= mission.Amount
                ? Localization.Format("mission_complete_duty", mission.GetLocalizedTitle())
                : Localization.Format("mission_dragonpet_next", Numbers.OutOf(count, mission.Amount)));
        }
    }

    public void ResetOldValue(int index)
    {
        if (index >= 0 && index < OldProgressionValues.Count)
        {
            OldProgressionValues[index] = 0;
        }
    }

    public void Clear()
    {
        _missions.Clear();
        OldProgressionValues.Clear();
        CurrentDifficulty = MissionDifficulty.Easy;
    }
}
