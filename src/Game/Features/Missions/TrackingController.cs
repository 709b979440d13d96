/*
 * Turns game events into progress on the missions of the local save. The constructor subscribes to
 * the tracking bus, and each event ends in Count, which raises CurrentCount on the stored missions
 * that match. Count only sets a flag and Update does the writing, so many events between two
 * updates cost one write. Dispose cuts the connections before its last Update, so no event can add
 * a count after that write.
 */
using Kelvar.Core;
using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Counts for the missions in the save file, which the game plays when it has no server. Nothing leaves the device.</summary>
public sealed class TrackingController : IController
{
    private readonly BusConnections _connections = new();
    private readonly LocalSaveFile _saveFile = ApplicationFacade.GetResource<LocalSaveFile>();
    private bool _saveQueued;

    public TrackingController()
    {
        var events = ApplicationFacade.GetEventBus<TrackingEventBus>();
        _connections.Connect(events.BattleWon, () => Count(1, mission => mission is BattleWinMissionData));
        _connections.Connect(events.DragonLevelUp, () => Count(1, mission => mission is DragonLevelUpMissionData));
        _connections.Connect(events.DragonTrain, () => Count(1, mission => mission is DragonTrainMissionData));
        _connections.Connect(events.DragonBreed, () => Count(1, mission => mission is DragonBreedMissionData));
        _connections.Connect(events.DragonDefeated, OnDragonDefeated);
        _connections.Connect(events.BattleResourceEarned, OnBattleResourceEarned);
        _connections.Connect(events.HomeResourceEarned, OnHomeResourceEarned);
        _connections.Connect(events.SpendEnergy, OnSpendEnergy);
    }

    public void Update()
    {
        if (_saveQueued)
        {
            _saveQueued = false;
            _saveFile.Save();
        }
    }

    /// <summary>What the last frame has counted is kept too.</summary>
    public void Dispose()
    {
        _connections.Dispose();
        Update();
    }

    /// <summary>
    /// One defeat adds 1 both to the missions about any dragon and to those about this species. For
    /// other kinds the cast gives null, which equals no species.
    /// </summary>
    private void OnDragonDefeated(DragonSpecies species) =>
        Count(1, mission => mission is DragonDefeatMissionData || (mission as DragonDefeatSpeciesMissionData)?.Species == species);

    private void OnBattleResourceEarned(BattleType type, ResourceType resource, int amount) =>
        Count(amount, mission => mission is EarnResourcesBattleMissionData earning && earning.Resource == resource && earning.BattleTypes.Contains(type));

    private void OnHomeResourceEarned(ResourceType resource, int amount) => Count(amount, mission => (mission as EarnResourcesHomeMissionData)?.Resource == resource);

    private void OnSpendEnergy(ResourceType energy, int amount) => Count(amount, mission => (mission as SpendEnergyMissionData)?.Energy == energy);

    private void Count(int amount, Predicate<GameMissionDataBase?> isMeant)
    {
        foreach (var stored in _saveFile.MissionsStorage.CurrentPlayerMissions)
        {
            // The test needs the typed mission, but the count belongs to the stored record, so the
            // record is converted for the test alone. A conversion that gives null matches none of
            // the predicates.
            if (stored != null && isMeant(GameMissionDataBase.GetFromServerData(stored)))
            {
                stored.CurrentCount += amount;
                _saveQueued = true;
            }
        }
    }
}
