/*
 * Holds the breeding limits and boost settings as plain data with no logic of its own.
 * OrvaneConfig.BreedingConfig carries this record and can be null.
 */
namespace Kelvar.Data.OnlineOptions;

/// <summary>Who may breed, and the breeding boost.</summary>
[Record]
public partial class BreedingConfig
{
    [Field(1)] public partial int MinBreedTier { get; set; }
    [Field(2)] public partial DragonRarity MinBreedRarity { get; set; }
    [Field(3), Usual(0.5)] public partial double BreedBoostIncrement { get; set; }
    [Field(4), Usual(24)] public partial int BreedBoostMaxHours { get; set; }
    [Field(5), Usual(2)] public partial double BreedBoostNotificationHours { get; set; }
}
