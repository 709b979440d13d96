using Kelvar.Core;
using Kelvar.Data;

namespace Kelvar;

/// <summary>Missions and their chests.</summary>
public sealed class MissionsEventBus : EventBus
{
    public readonly BusEvent Init = new();
    public readonly BusEvent InitDone = new();
    public readonly BusEvent<MissionDifficulty> ChooseDifficulty = new();
    public readonly BusEvent GetMissions = new();

    /// <summary>Payload: index.</summary>
    public readonly BusEvent<int> RerollMission = new();

    /// <summary>Payload: index.</summary>
    public readonly BusEvent<int> ClaimMission = new();

    public readonly BusEvent ForceShowTopBannerNotifications = new();
    public readonly BusEvent OpenChest = new();
    public readonly BusEvent ChestOpened = new();
    public readonly BusEvent<IReadOnlyList<GameMissionDataBase>> QueueCompletedMissions = new();

    /// <summary>Payload: index.</summary>
    public readonly BusEvent<int> MissionClaimed = new();

    /// <summary>Payload: index.</summary>
    public readonly BusEvent<int> MissionRerolled = new();

    /// <summary>The player has seen what an upgrade of the lodge has brought.</summary>
    public readonly BusEvent UpgradeSeen = new();

    public readonly BusEvent RestoreInteractions = new();
    public readonly BusEvent UpdateView = new();
}
