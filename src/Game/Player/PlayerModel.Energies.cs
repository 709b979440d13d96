/*
 * Makes an energy when its type is first asked for and keeps it by resource number until
 * ClearResources empties the store, so GetEnergyKeys lists just the types requested since then.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;

namespace Kelvar;

/// <content>Resources that refill with time.</content>
public sealed partial class PlayerModel
{
    private readonly Dictionary<int, IEnergy> _energies = [];

    /// <summary>
    /// A type that CreateEnergy rejects throws before anything is stored.
    /// </summary>
    public IEnergy GetEnergyData(ResourceType type) =>
        _energies.TryGetValue((int)type, out var energy) ? energy : _energies[(int)type] = CreateEnergy(type);

    public IEnergy GetEnergyData(int type) => GetEnergyData((ResourceType)type);

    public List<int> GetEnergyKeys() => [.. _energies.Keys];

    /// <summary>
    /// Puzzle energy is read from the level curve, because the object made for it calls back into
    /// this method for its capacity.
    /// </summary>
    public int GetEnergyCapacity(ResourceType type) =>
        type == ResourceType.PuzzleEnergy ? GetEnergyCapacityAtLevel(GetCurrentLevel()) : GetEnergyData(type).MaxValue;

    private IEnergy CreateEnergy(ResourceType type)
    {
        var config = OrvaneConfig.LoadedConfig?.EnergyConfig?.EnergyConfigForType?.GetValueOrDefault(type) ?? new EnergyConfigData();
        return type switch
        {
            ResourceType.PuzzleEnergy => new LeveledEnergyData(() => GetEnergyCapacity(type), config),
            ResourceType.GuildEnergy or ResourceType.PvPEnergy => new ConfiguredEnergyData(config),
            _ => throw new ArgumentException($"Invalid energy type: {type}"),
        };
    }
}
