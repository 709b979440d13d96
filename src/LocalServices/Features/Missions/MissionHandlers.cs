/*
 * Answers the player's mission commands: listing, choosing a difficulty, rerolling, claiming and
 * opening the chest. Each handler hands the work to the mission board first and then builds its
 * answer from the board, the saved state and the game. That order has to stay, or the player would
 * be told what held before his command.
 */
namespace Kelvar.LocalServices.Features;

internal sealed class GetPlayerMissionsHandler : PlayerCommandHandler<GetPlayerMissionsRequest, GetPlayerMissionsResponse>
{
    protected override GetPlayerMissionsResponse Handle(GetPlayerMissionsRequest request, Player player)
    {
        // Puts new missions in the place of claimed ones before anything is read, so the list is
        // current even if the timed renewal has not reached this player.
        player.Missions.Renew();
        var storage = player.State.Missions;
        return new GetPlayerMissionsResponse
        {
            RawDifficulty = (int)storage.CurrentDifficulty,
            ChestClaimTime = storage.LastChestClaimTime,
            RequiredKeys = player.Missions.Slots.Chest.RequiredKeys,
            LastRerollTimestamp = storage.LastReroll,
            Missions = player.Missions.Slots.All,
        };
    }
}

internal sealed class ChooseMissionDifficultyHandler : PlayerCommandHandler<ChooseMissionDifficultyRequest, ChooseMissionDifficultyResponse>
{
    protected override ChooseMissionDifficultyResponse Handle(ChooseMissionDifficultyRequest request, Player player)
    {
        // The answer repeats the difficulty asked for, but the required keys are read from the
        // slots only after the choice.
        player.Missions.Choose(request.NewDifficulty);
        return new ChooseMissionDifficultyResponse
        {
            RawDifficulty = (int)request.NewDifficulty,
            ChestClaimTime = player.State.Missions.LastChestClaimTime,
            RequiredKeys = player.Missions.Slots.Chest.RequiredKeys,
        };
    }
}

internal sealed class RerollMissionHandler : PlayerCommandHandler<RerollMissionRequest, RerollMissionResponse>
{
    protected override RerollMissionResponse Handle(RerollMissionRequest request, Player player)
    {
        player.Missions.Slots.Reroll(request.Index);
        return new RerollMissionResponse { LastRerollTimestamp = player.State.Missions.LastReroll, UpdatedMissions = player.Missions.Slots.All };
    }
}

internal sealed class ClaimMissionHandler : PlayerCommandHandler<ClaimMissionRequest, ClaimMissionResponse>
{
    /// <summary>
    /// An initializer runs its lines as written, so the claim is done before the missions and
    /// resources are read. Moving Rewards down would send the old ones.
    /// </summary>
    protected override ClaimMissionResponse Handle(ClaimMissionRequest request, Player player) => new()
    {
        Rewards = player.Missions.Claim(request.Index),
        UpdatedMissions = player.Missions.Slots.All,
        UpdatedResources = player.Game.Resources,
    };
}

internal sealed class OpenMissionsChestHandler : PlayerCommandHandler<OpenMissionsChestRequest, OpenMissionsChestResponse>
{
    protected override OpenMissionsChestResponse Handle(OpenMissionsChestRequest request, Player player) => new()
    {
        Rewards = player.Missions.OpenChest(),
        UpdatedResource = player.Game.Resources,
        TrustState = player.Game.TrustPoints,
    };
}
