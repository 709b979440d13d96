namespace Kelvar.Data;

/// <summary>Questions about pairs of dragons, and the words by which content names groups of them.</summary>
public static class DragonUtils
{
    private const string ArenaDragonId = "quivo_laurelcrest";
    private const string GuildDragonId = "dussw_bannerwing";
    private const string MapDragonId = "mosfo_waymark";

    /// <summary>The one kind that the arena's shop sells.</summary>
    public static bool IsArenaDragon(DragonData kind) => kind.Id == ArenaDragonId;

    /// <summary>The one kind that the chest of a guild raid gives.</summary>
    public static bool IsGuildDragon(DragonData kind) => kind.Id == GuildDragonId;

    /// <summary>The one kind whose trust is won on the map.</summary>
    public static bool IsMapDragon(DragonData kind) => kind.Id == MapDragonId;

    /// <summary>Whether two kinds count as different dragons. Kinds without a meta name always do.</summary>
    public static bool IsDifferentDragonMetaName(DragonData originalDragon, DragonData doppleganger) =>
        string.IsNullOrEmpty(originalDragon.MetaName)
        || !originalDragon.MetaName.Equals(doppleganger.MetaName, StringComparison.OrdinalIgnoreCase);

    /// <summary>Where a kind lives, by the two letters in front of the first underscore of its id.</summary>
    public static string GetHabitat(string id) => id.IndexOf('_') is >= 2 and var end ? id[(end - 2)..end] : id;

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
