using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <content>The village.</content>
public sealed partial class PlayerModel
{
    private BuildingsStateData _buildingsState = new();
    private CapacityStateData? _capacityState;

    /// <summary>What produces something, by the number of the resource.</summary>
    public Dictionary<int, ResourceBuildingData> Buildings { get; } = [];

    /// <summary>Levels and workers. A new state announces every upgrade that runs.</summary>
    public BuildingsStateData BuildingsState
    {
        get => _buildingsState;
        set
        {
            _buildingsState = value;
            UpdateBreedingCache();
            var upgrades = ApplicationFacade.GetEventBus<UpgradeBuildingEventBus>();
            foreach (var worker in value.WorkAssignments.Where(worker => worker.AssignedBuilding != (int)BuildingType.None))
            {
                upgrades.RegisterUpgradeInProgress.Invoke(worker);
            }
        }
    }

    /// <summary>None before the first full state.</summary>
    public CapacityStateData? CapacityState
    {
        get => _capacityState;
        set
        {
            _capacityState = value;
            ApplicationFacade.GetEventBus<AnalyticsEventBus>().RosterExpanded.Invoke();
        }
    }

    public bool IsCollectIconVisible(ResourceType type) => Buildings.GetValueOrDefault((int)type)?.ShouldAllowCollection() ?? false;

    public bool DoesWorkAssignmentExist(BuildingType building) =>
        BuildingsState.WorkAssignments.Exists(worker => worker.AssignedBuilding == (int)building);

    /// <summary>Takes the newest record of a producing building, if an answer carries one.</summary>
    public void UpdateProducer(ResourceBuildingServerData? producer)
    {
        if (producer == null)
        {
            return;
        }

        if (Buildings.TryGetValue(producer.ResourceIndex, out var known))
        {
            known.ServerData = producer;
        }
        else
        {
            Buildings[producer.ResourceIndex] = new ResourceBuildingData { ServerData = producer };
        }
    }
}
