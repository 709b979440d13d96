namespace Kelvar.Data;

/// <summary>Questions about pairs of dragons.</summary>
public static class DragonUtils
{
    /// <summary>Whether two kinds count as different dragons. Kinds without a meta name always do.</summary>
    public static bool IsDifferentDragonMetaName(DragonData originalDragon, DragonData doppleganger) =>
        string.IsNullOrEmpty(originalDragon.MetaName)
        || !originalDragon.MetaName.Equals(doppleganger.MetaName, StringComparison.OrdinalIgnoreCase);
}
