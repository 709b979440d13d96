using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Zodireru.Mvc;

namespace Kelvar;

/// <content>Amounts of resources. A type without a record counts as 0.</content>
public sealed partial class PlayerModel
{
    private readonly Dictionary<ResourceType, ResourceData> _resources = [];
    private readonly ResourcesEventBus _resourcesEventBus = ApplicationFacade.GetEventBus<ResourcesEventBus>();

    public int Exp => GetResourceAmount(ResourceType.Xp);

    public static ResourceType GetScaleResourceType(DragonClass dragonClass, ScaleQuality quality) =>
        dragonClass is >= DragonClass.Defender and <= DragonClass.Valorous
            ? ResourceType.ScaleDefenderStandard + (3 * (int)dragonClass) + (int)quality
            : ResourceType.Invalid;

    public ResourceData GetResource(ResourceType type) => _resources.GetValueOrDefault(type) ?? new ResourceData { Type = type };

    public int GetResourceAmount(ResourceType type) => _resources.GetValueOrDefault(type)?.Amount ?? 0;

    public ResourceData GetScaleResource(DragonClass dragonClass, ScaleQuality quality) => GetResource(GetScaleResourceType(dragonClass, quality));

    public int GetScaleAmount(DragonClass dragonClass, ScaleQuality quality) => GetScaleResource(dragonClass, quality).Amount;

    /// <summary>Stores an amount and tells everyone, if it is a new one.</summary>
    public void SetResource(ResourceData data)
    {
        if (GetResourceAmount(data.Type) != data.Amount)
        {
            _resources[data.Type] = data;
            _resourcesEventBus.OnResourceChanged.Invoke(data.Type);
        }
    }

    public void SetResources(IEnumerable<ResourceData>? resources)
    {
        foreach (var resource in resources ?? [])
        {
            SetResource(resource);
        }
    }

    public void ClearResources()
    {
        _resources.Clear();
        _energies.Clear();
    }

    /// <summary>A copy of all amounts, to show later what an action has changed.</summary>
    public Dictionary<ResourceType, int> CaptureResources() => _resources.ToDictionary(held => held.Key, held => held.Value.Amount);

    /// <summary>How many times the player can pay each of the costs.</summary>
    public List<ResourceData> GetAvailableResources(IEnumerable<CostData> costs) =>
        [.. costs.Select(cost => new ResourceData { Type = cost.ResourceType, Amount = CountPayable(cost) })];

    /// <summary>Whether runes can be paid in place of the resource.</summary>
    public bool IsResourceUpsellable(ResourceType type) => OrvaneConfig.HasCurrencyConversionRateForResource(type);

    private int CountPayable(CostData cost) => cost.Amount > 0 ? GetResourceAmount(cost.ResourceType) / cost.Amount : 0;
}
