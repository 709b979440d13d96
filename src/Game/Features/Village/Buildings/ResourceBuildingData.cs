using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>A building that produces a resource, and what waits in it.</summary>
public sealed class ResourceBuildingData
{
    private const long Hour = TimeModel.HoursToMsLong;

    /// <summary>The server's last word on it.</summary>
    public required ResourceBuildingServerData ServerData { get; set; }

    private static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <summary>What the building does at the player's level of it; none while the content isn't loaded.</summary>
    private Generator? Generator =>
        DatabaseManager.TryGetDatabase<BuildingDatabase>(out _) ? BuildingUtil.GetGenerator((ResourceType)ServerData.ResourceIndex) : null;

    public BuildingType GetBuildingType() => BuildingUtil.GetGeneratorBuildingTypeForResource((ResourceType)ServerData.ResourceIndex);

    public bool IsUpgrading() => BuildingUtil.IsBuildingUpgrading(GetBuildingType());

    /// <summary>What was produced and not yet collected. Nothing while the building is upgraded.</summary>
    public long GetResourceProduction() => IsUpgrading() ? 0 : Generator?.GetProduction(Now - ServerData.ZeroTimestamp) ?? 0;

    /// <summary>What lay in the building before it was upgraded. It is there again when the work is done.</summary>
    public long GetKeptProduction() =>
        BuildingUtil.FindWorker(GetBuildingType()) is { } worker ? Generator?.GetProduction(worker.StartTime - ServerData.ZeroTimestamp) ?? 0 : 0;

    /// <summary>Whether enough has gathered to offer it.</summary>
    public bool ShouldAllowCollection() =>
        !IsUpgrading() && Generator is { } generator && ServerData.ZeroTimestamp + (generator.IconThreshold * TimeModel.MinutesToMsLong) <= Now;

    /// <summary>Whether the building can hold no more while the player still could.</summary>
    public bool IsAtMaxCollection() =>
        !IsUpgrading()
        && Generator is { } generator
        && GetResourceProduction() >= generator.BuildingStorage
        && Player.GetResourceAmount((ResourceType)ServerData.ResourceIndex) < generator.PlayerStorage;

    /// <summary>What will have gathered by the time when collecting becomes possible.</summary>
    public long GetNextCollection() => Generator is { } generator ? generator.GetProduction((long)(generator.IconThreshold * TimeModel.MinutesToMsLong)) : 0;

    /// <summary>Milliseconds, zero or less once collecting is possible.</summary>
    public long GetTimeUntilCollection() => Generator is { } generator
        ? ServerData.ZeroTimestamp + (long)(generator.IconThreshold * TimeModel.MinutesToMsLong) - Now
        : Hour;

    /// <summary>Milliseconds.</summary>
    public long GetTimeUntilMaxProduction()
    {
        if (Generator is not { ProductionPerHour: > 0, BuildingStorage: > 0 } generator)
        {
            return 0;
        }

        var full = generator.BuildingStorage * Hour / generator.ProductionPerHour;
        return full - (long)((float)GetResourceProduction() / generator.BuildingStorage * full);
    }
}
