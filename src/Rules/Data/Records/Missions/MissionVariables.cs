namespace Kelvar.Data;

/// <summary>Weighted resources for a mission.</summary>
[Record]
public partial class ResourceVariable
{
    [Field(1)] public partial OrderedDictionary<ResourceType, double>? Values { get; set; }
}

/// <summary>Weighted sets of battle types, one bit for each type for a mission.</summary>
[Record]
public partial class BattleTypeVariable
{
    [Field(1)] public partial OrderedDictionary<int, double>? Values { get; set; }
}

/// <summary>Weighted target amounts for a mission.</summary>
[Record]
public partial class AmountVariable
{
    [Field(1)] public partial OrderedDictionary<int, double>? Values { get; set; }
}

/// <summary>Weighted buildings for a mission.</summary>
[Record]
public partial class BuildingVariable
{
    [Field(1)] public partial OrderedDictionary<BuildingType, double>? Values { get; set; }
}

/// <summary>Weighted species for a mission.</summary>
[Record]
public partial class SpeciesVariable
{
    [Field(1)] public partial OrderedDictionary<DragonSpecies, double>? Values { get; set; }
}

/// <summary>Weighted first species for a mission.</summary>
[Record]
public partial class SpeciesAVariable
{
    [Field(1)] public partial OrderedDictionary<DragonSpecies, double>? Values { get; set; }
}

/// <summary>Weighted second species for a mission.</summary>
[Record]
public partial class SpeciesBVariable
{
    [Field(1)] public partial OrderedDictionary<DragonSpecies, double>? Values { get; set; }
}

/// <summary>Weighted rarities for a mission.</summary>
[Record]
public partial class RarityVariable
{
    [Field(1)] public partial OrderedDictionary<DragonRarity, double>? Values { get; set; }
}

/// <summary>Weighted colours for a mission.</summary>
[Record]
public partial class ColorVariable
{
    [Field(1)] public partial OrderedDictionary<TileColor, double>? Values { get; set; }
}

/// <summary>Weighted first colours for a mission.</summary>
[Record]
public partial class ColorAVariable
{
    [Field(1)] public partial OrderedDictionary<TileColor, double>? Values { get; set; }
}

/// <summary>Weighted second colours for a mission.</summary>
[Record]
public partial class ColorBVariable
{
    [Field(1)] public partial OrderedDictionary<TileColor, double>? Values { get; set; }
}

/// <summary>Weighted chests for a mission.</summary>
[Record]
public partial class ChestVariable
{
    [Field(1)] public partial OrderedDictionary<ChestType, double>? Values { get; set; }
}
