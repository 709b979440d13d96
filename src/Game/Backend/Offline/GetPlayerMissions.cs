/*
 * Answers offline with the player's missions: the slots are renewed first, then the response is
 * put together from Slots and Storage.
 */
using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar.Net.Mock;

/// <summary>Fills the slots that the missions building has opened.</summary>
internal sealed class GetPlayerMissions : MockedCallBase<GetPlayerMissionsRequest, GetPlayerMissionsResponse>
{
    protected override GetPlayerMissionsResponse Process(GetPlayerMissionsRequest request)
    {
        // Has to run before Slots.All is read, or newly opened slots would be missing. A missions
        // building without an entry counts as the default level, zero.
        Slots.Renew(ApplicationFacade.GetModel<PlayerModel>().BuildingsState.BuildingsLevels.GetValueOrDefault(BuildingType.Missions));
        return new GetPlayerMissionsResponse
        {
            RawDifficulty = (int)Storage.CurrentDifficulty,
            RequiredKeys = Slots.Chest.RequiredKeys,
            ChestClaimTime = Storage.LastChestClaimTime,
            Missions = Slots.All,
            LastRerollTimestamp = Storage.LastReroll,
        };
    }
}
