using System.Globalization;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>A player's missions: one for each level of the missions building.</summary>
/// <param name="canBeDone">Keeps missions from being drawn that the player has no way to complete.</param>
public sealed class MissionSlots(MissionsStorage storage, GameContent content, long now, Random random, Predicate<ServerMissionData>? canBeDone = null)
{
    private const long Minute = 60_000;

    private List<ServerMissionData?> Missions => storage.CurrentPlayerMissions;

    private MissionsConfig Config => content.Options.MissionsConfig!;

    public List<ServerMissionData> All => [.. Missions.OfType<ServerMissionData>()];

    public MissionChestConfig Chest => Config.ChestConfigs![(int)storage.CurrentDifficulty];

    public bool IsChestReady => now >= storage.LastChestClaimTime + (Config.ChestMinuteDelay * Minute);

    public static bool IsComplete(ServerMissionData mission) =>
        mission.CurrentCount >= int.Parse(mission.RawVariables[0], CultureInfo.InvariantCulture);

    /// <summary>Puts new missions where there is none yet, a claimed one, or one that nobody can complete any more.</summary>
    /// <param name="pause">Milliseconds for which a claimed mission stays.</param>
    public void Renew(int buildingLevel, long pause = 0)
    {
        while (Missions.Count < buildingLevel)
        {
            Missions.Add(null);
        }

        for (var slot = 0; slot < Missions.Count; slot++)
        {
            if (Missions[slot] is not { } mission || (mission.MissionClaimTime > 0 && now >= mission.MissionClaimTime + pause) || IsHopeless(mission))
            {
                Missions[slot] = Draw(slot, without: Missions[slot]?.MissionType);
            }
        }
    }

    public void Choose(MissionDifficulty difficulty) => (storage.CurrentDifficulty, storage.LastChestClaimTime) = (difficulty, now);

    public void Reroll(int slot)
    {
        if (now < storage.LastReroll + (Config.RerollMinuteDelay * Minute))
        {
            throw new BackendException(ErrorType.MissionRerollNotReady, "Can't reroll mission yet");
        }

        var mission = Find(slot);
        if (mission.MissionClaimTime > 0)
        {
            throw new BackendException(ErrorType.MissionRerollAlreadyClaimed, "Can't reroll a claimed mission");
        }

        if (IsComplete(mission))
        {
            throw new BackendException(ErrorType.MissionRerollAlreadyCompleted, "Can't reroll a completed mission, it should be claimed instead");
        }

        Missions[slot] = Draw(slot, mission.MissionType);
        storage.LastReroll = now;
    }

    /// <summary>Puts a new mission into a slot, whatever is there and however soon.</summary>
    /// <param name="type">None draws another type than the present one.</param>
    public void Replace(int slot, MissionType? type) => Missions[slot] = Draw(slot, without: Find(slot).MissionType, chosen: type);

    /// <summary>Marks a mission as claimed and gives it, so that its rewards can be given.</summary>
    public ServerMissionData Claim(int slot)
    {
        var mission = Find(slot);
        if (mission.MissionClaimTime > 0)
        {
            throw new BackendException(ErrorType.MissionClaimAlreadyClaimed, "Mission is already claimed");
        }

        if (!IsComplete(mission))
        {
            throw new BackendException(ErrorType.MissionClaimRequirementsNotMet, "Mission requirements haven't been met yet");
        }

        mission.MissionClaimTime = now;
        return mission;
    }

    /// <summary>Older games asked for children of species that never breed with each other.</summary>
    private bool IsHopeless(ServerMissionData mission) => !IsComplete(mission)
        && mission is { MissionType: MissionType.DragonBreedTwo, RawVariables: [_, var first, var second] }
        && !(Enum.TryParse<DragonSpecies>(first, out var one) && Enum.TryParse<DragonSpecies>(second, out var other) && BreedingPair.Exists(content, one, other));

    /// <summary>A reward by chance is drawn beforehand, so that the mission can show it.</summary>
    private string GuidOf(string reward) => content.Rewards.GetEntityByName(reward) is { } entity
        ? entity.GetComponent<WeightedRewardData>()?.RewardGuids is { } choice ? random.WeightedRandom(choice) : entity.Guid!
        : throw new InvalidDataException($"The content has no reward \"{reward}\".");

    private ServerMissionData Find(int slot) => Missions.ElementAtOrDefault(slot)
        ?? throw new BackendException(ErrorType.MissionClaimInvalidMission, "Mission index is out of range");

    /// <summary>No two slots get the same type, as long as there is another.</summary>
    private ServerMissionData Draw(int slot, MissionType? without, MissionType? chosen = null)
    {
        var building = content.Buildings.GetBuildingByLevel<MissionsBuildingData>(slot + 1);
        var types = chosen is { } only ? [new(only, 1)] : (building?.Slot?.MissionTypes ?? []).Where(type => type.Key != without).ToList();
        ServerMissionData mission;
        do
        {
            mission = MissionUtils.GenerateNewMission(content, types, storage.CurrentDifficulty, now, random);
            types.RemoveAll(type => type.Key == mission.MissionType);
        }
        while (types.Count > 0 && (canBeDone?.Invoke(mission) == false || All.Exists(other => other.MissionType == mission.MissionType)));

        mission.RewardGuids = [GuidOf("mission key"), GuidOf($"mission {storage.CurrentDifficulty}")];
        return mission;
    }
}
