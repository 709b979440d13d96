/*
 * Holds one pool table for each kind of mission variable, where a text key leads to a set of
 * weighted choices. Field numbers run two ahead of the values of MissionVariableType, so
 * Resources, 0 there, is 2 here and Chest, 11 there, is 13.
 */
namespace Kelvar.Data;

/// <summary>The pools from which the variables of new missions are drawn. Keys are type, difficulty, variable and variation.</summary>
[Record]
public partial class MissionVariablesData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial OrderedDictionary<string, ResourceVariable>? Resources { get; set; }
    /// <summary>
    /// The inner key is a whole set of battle types: bits 0 and 2 together make 5, and the weight
    /// belongs to that combination.
    /// </summary>
    [Field(3)] public partial OrderedDictionary<string, BattleTypeVariable>? GameModes { get; set; }
    [Field(4)] public partial OrderedDictionary<string, AmountVariable>? Amounts { get; set; }
    [Field(5)] public partial OrderedDictionary<string, BuildingVariable>? Buildings { get; set; }
    [Field(6)] public partial OrderedDictionary<string, SpeciesVariable>? Species { get; set; }
    [Field(7)] public partial OrderedDictionary<string, SpeciesVariable>? SpeciesA { get; set; }
    [Field(8)] public partial OrderedDictionary<string, SpeciesVariable>? SpeciesB { get; set; }
    [Field(9)] public partial OrderedDictionary<string, RarityVariable>? Rarity { get; set; }
    [Field(10)] public partial OrderedDictionary<string, ColorVariable>? Color { get; set; }
    [Field(11)] public partial OrderedDictionary<string, ColorAVariable>? ColorA { get; set; }
    [Field(12)] public partial OrderedDictionary<string, ColorBVariable>? ColorB { get; set; }
    [Field(13)] public partial OrderedDictionary<string, ChestVariable>? Chest { get; set; }

    /// <summary>
    /// Replaces all pools with empty ones and leaves Guid alone, so calling it on a filled record
    /// discards its pools.
    /// </summary>
    public void SetupFields()
    {
        Resources = [];
        GameModes = [];
        Amounts = [];
        Buildings = [];
        Species = [];
        SpeciesA = [];
        SpeciesB = [];
        Rarity = [];
        Color = [];
        ColorA = [];
        ColorB = [];
        Chest = [];
    }
}
