namespace Kelvar.Data;

/// <summary>What a coin or fish building makes and holds at one level.</summary>
[Record]
public partial class Generator
{
    [Field(1), Positive] public partial int ProductionPerHour { get; set; }
    [Field(2), Positive] public partial int BuildingStorage { get; set; }

    /// <summary>The most that the player can own of the resource at this level.</summary>
    [Field(3), Positive] public partial int PlayerStorage { get; set; }

    /// <summary>Minutes until collecting is possible.</summary>
    [Field(4)] public partial double IconThreshold { get; set; }
    [Field(5)] public partial ResourceType ResourceType { get; set; }

    private const float HoursPerMillisecond = 2.7777778e-7f;

    /// <summary>What has gathered in the building after some time; it stops when the building is full.</summary>
    public long GetProduction(long milliseconds) =>
        Math.Min((long)(milliseconds * HoursPerMillisecond * ProductionPerHour), BuildingStorage);
}
