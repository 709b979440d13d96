using Kelvar.Data.OnlineOptions;

namespace Kelvar;

/// <summary>How a kind of energy refills.</summary>
public interface IEnergy
{
    int MaxValue { get; }

    /// <summary>Seconds for one unit.</summary>
    int FillingRate { get; }

    /// <summary>When the last unit came, in Unix milliseconds.</summary>
    long Timestamp { get; set; }
}

/// <summary>Energy with a fixed maximum.</summary>
public sealed class ConfiguredEnergyData(EnergyConfigData config) : IEnergy
{
    public int MaxValue => config.BaseMaxValue;

    public int FillingRate => config.FillRate;

    public long Timestamp { get; set; }
}

/// <summary>Energy whose maximum grows with the player.</summary>
public sealed class LeveledEnergyData(Func<int> maxValue, EnergyConfigData config) : IEnergy
{
    public int MaxValue => maxValue();

    public int FillingRate => config.FillRate;

    public long Timestamp { get; set; }
}
