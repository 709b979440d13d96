namespace Kelvar.Data;

/// <summary>Questions about pairs of dragons, and the words by which content names groups of them.</summary>
public static class DragonUtils
{
    /// <summary>Whether two kinds count as different dragons. Kinds without a meta name always do.</summary>
    public static bool IsDifferentDragonMetaName(DragonData originalDragon, DragonData doppleganger) =>
        string.IsNullOrEmpty(originalDragon.MetaName)
        || !originalDragon.MetaName.Equals(doppleganger.MetaName, StringComparison.OrdinalIgnoreCase);

    public static DragonClass GetDragonClassForColorString(string color) => color.ToLowerInvariant() switch
    {
        "red" => DragonClass.Savage,
        "blue" => DragonClass.Defender,
        "green" => DragonClass.Tactical,
        "yellow" => DragonClass.Valorous,
        "purple" => DragonClass.Cunning,
        _ => DragonClass.Invalid,
    };

    public static DragonRarity GetDragonRarityFromString(string name) => Enum.GetValues<DragonRarity>()
        .Where(rarity => rarity.ToString().Equals(name, StringComparison.OrdinalIgnoreCase))
        .FirstOrDefault(DragonRarity.Invalid);
}
