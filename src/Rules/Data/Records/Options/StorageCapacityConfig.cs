/*
 * Sets the terms of buying extra room, for dragons and eggs apart: a cost, the room added and a
 * maximum. At the usual values, steps of 5 reach 50 extra places after ten purchases.
 */
namespace Kelvar.Data.OnlineOptions;

/// <summary>What extra room for dragons and eggs costs.</summary>
[Record]
public partial class StorageCapacityConfig
{
    [Field(1), Positive, Usual(5)] public partial int RosterCost { get; set; }
    [Field(2), Positive, Usual(5)] public partial int EggCost { get; set; }
    [Field(3), Positive, Usual(5)] public partial int IncreaseRosterAmount { get; set; }
    [Field(4), Positive, Usual(5)] public partial int IncreaseEggAmount { get; set; }
    [Field(5), Positive, Usual(50)] public partial int MaxExtraRoster { get; set; }
    [Field(6), Positive, Usual(50)] public partial int MaxExtraEgg { get; set; }
}
