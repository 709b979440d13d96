using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Zodireru.Mvc;

namespace Kelvar;

/// <content>What a new level brings, put together before the popup shows it.</content>
public sealed partial class PlayerLevelUpPopupHandler
{
    /// <param name="newLevel">The level that the player has now.</param>
    /// <param name="oldLevel">The level before the gain; several can be gained at once.</param>
    public static Payload GetLevelUpPayload(int newLevel, int oldLevel)
    {
        var player = ApplicationFacade.GetModel<PlayerModel>();
        var payload = new Payload(newLevel)
        {
            EggCapacity = (player.GetEggCapacityAtLevel(oldLevel), player.GetEggCapacityAtLevel(newLevel)),
            RosterCapacity = (player.GetRosterCapacityAtLevel(oldLevel), player.GetRosterCapacityAtLevel(newLevel)),
            EnergyCapacity = (player.GetEnergyCapacityAtLevel(oldLevel), player.GetEnergyCapacityAtLevel(newLevel)),
        };
        foreach (var reward in RewardsDatabase.Get().GetRewardsForId(OrvaneConfig.LoadedConfig?.PlayerConfig?.LevelUpRewardGuid))
        {
            if (reward.GetComponent<ResourceRewardData>() is { } resource)
            {
                payload.AddedResources[resource.ResourceType] =
                    payload.AddedResources.GetValueOrDefault(resource.ResourceType) + GetAmount(reward.GetComponent<RewardTypeData>()?.Amount, newLevel, oldLevel);
            }
        }

        for (var level = oldLevel + 1; level <= newLevel; level++)
        {
            BuildingDatabase.Get().GetUpgradesForLevel(level).ForEach(payload.Add);
        }

        return payload;
    }

    /// <summary>An amount without a curve is granted once, however many levels were gained.</summary>
    private static int GetAmount(Amount? amount, int newLevel, int oldLevel) =>
        CurvesDatabase.Get().GetIntCurve(amount?.AmountCurveGuid)?.Curve is { } curve
            ? curve.Skip(oldLevel + 1).Take(newLevel - oldLevel).Sum()
            : amount?.MinAmount ?? 0;

    /// <summary>Capacities are pairs: at the old level, and at the new one.</summary>
    public sealed class Payload(int level)
    {
        public int Level { get; } = level;

        public (int Before, int Now) EggCapacity { get; init; }

        public (int Before, int Now) RosterCapacity { get; init; }

        public (int Before, int Now) EnergyCapacity { get; init; }

        public Dictionary<ResourceType, int> AddedResources { get; } = [];

        /// <summary>Buildings that open.</summary>
        public List<BuildingType> UnlockedBuildings { get; } = [];

        /// <summary>Buildings that can be upgraded further, each once.</summary>
        public List<BuildingType> UpgradeableBuildings { get; } = [];

        internal void Add(Upgrade upgrade)
        {
            if (upgrade.Level <= 1)
            {
                UnlockedBuildings.Add(upgrade.BuildingType);
            }
            else if (!UpgradeableBuildings.Contains(upgrade.BuildingType))
            {
                UpgradeableBuildings.Add(upgrade.BuildingType);
            }
        }
    }
}
