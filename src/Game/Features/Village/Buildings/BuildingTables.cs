using System.Globalization;

namespace Kelvar;

/// <summary>One level of a producing building, as the server's tables list it.</summary>
public sealed class ResourceBuildingLevelData(IReadOnlyDictionary<string, object> data)
{
    public long HourlyProduction { get; } = Convert.ToInt64(data["hourlyProduction"], CultureInfo.InvariantCulture);

    public long GenerationLimit { get; } = Convert.ToInt64(data["generationLimit"], CultureInfo.InvariantCulture);

    public long MaxStorage { get; } = Convert.ToInt64(data["maxStorage"], CultureInfo.InvariantCulture);

    public long UpgradeCost { get; } = Convert.ToInt64(data["upgradeCost"], CultureInfo.InvariantCulture);

    public int IconThreshold { get; } = Convert.ToInt32(data["iconThreshold"], CultureInfo.InvariantCulture);

    public int UpgradeTime { get; } = Convert.ToInt32(data["upgradeTime"], CultureInfo.InvariantCulture);
}

/// <summary>What ending a wait costs, as the server's tables list it.</summary>
public sealed class SpeedUpData(IReadOnlyDictionary<string, object> data)
{
    public int RemainingTime { get; } = Convert.ToInt32(data["remainingTime"], CultureInfo.InvariantCulture);

    public int RuneCost { get; } = Convert.ToInt32(data["runeCost"], CultureInfo.InvariantCulture);
}

/// <summary>A horn, as the server's tables list it.</summary>
public sealed class HornData(IReadOnlyDictionary<string, object> data)
{
    public string Id { get; } = (string)data["id"];
}
